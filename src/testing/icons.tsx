/** Stands in for the icon fonts: an icon is the name of its glyph. */
const GlyphIcon = ({ name }: { name: string }) => <span aria-hidden="true" data-icon={name} />;

export const Feather = GlyphIcon;
export const Ionicons = GlyphIcon;
export default GlyphIcon;
