export { ThemeSurface, useSizeClass, useTextRole, useWideLayout } from './ThemeSurface';
