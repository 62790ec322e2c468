// The app's texts and formats come before anything that uses them.
import '@/i18n';
// They hear the browser's back button before the router does.
import '@/platform/backKey';
import '@/platform/browserBack';
import '../global.css';

export { RootLayout as default } from '@/shell';
