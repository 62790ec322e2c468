/** The kind of a recorded file by its name. */
export function voiceMime(uri: string): string {
  const [, extension] = /\.(wav|aac)(?:\?|$)/i.exec(uri) ?? [];
  return extension ? `audio/${extension.toLowerCase()}` : 'audio/mp4';
}
