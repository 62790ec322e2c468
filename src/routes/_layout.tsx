// The app's texts and formats come before anything that uses them.
import '@/i18n';
import '../global.css';

export { RootLayout as default } from '@/shell';
