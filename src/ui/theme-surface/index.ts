export { coverLastPress } from './lastPress';
export { ThemeSurface, useSizeClass, useTextRole, useWideLayout } from './ThemeSurface';
