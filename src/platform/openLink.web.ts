/** A web page opens beside the app. Another app's address would leave an empty page there. */
export async function openLink(url: string): Promise<void> {
  if (/^https?:/i.test(url)) window.open(url, '_blank', 'noopener');
  else window.location.href = url;
}
