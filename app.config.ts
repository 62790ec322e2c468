import type { ExpoConfig } from 'expo/config';

/** Rises with every release. */
const versionCode = 1;

const ground = '#FFF8F3';
const ink = '#24211F';

const config: ExpoConfig = {
  name: 'Zolvi',
  slug: 'wrenfold',
  scheme: 'zolvi',
  version: '1.0.0',
  orientation: 'portrait',
  // Android heeds it through expo-system-ui, which nothing else uses.
  userInterfaceStyle: 'light',
  platforms: ['android', 'web'],
  android: {
    package: 'com.wrenfold.app',
    versionCode,
    icon: './assets/brand/zolvi-icon.png',
    adaptiveIcon: {
      foregroundImage: './assets/brand/android-launcher.png',
      monochromeImage: './assets/brand/android-launcher.png',
      backgroundColor: ink,
    },
    // The cloud sync brings everything back, and a copied phone would take itself for the first one.
    allowBackup: false,
    permissions: [
      'android.permission.CAMERA',
      'android.permission.INTERNET',
      'android.permission.POST_NOTIFICATIONS',
      'android.permission.RECEIVE_BOOT_COMPLETED',
      'android.permission.RECORD_AUDIO',
      'android.permission.SCHEDULE_EXACT_ALARM',
      'android.permission.USE_EXACT_ALARM',
      'android.permission.VIBRATE',
    ],
    // Libraries ask for more than the app uses.
    blockedPermissions: [
      'android.permission.READ_MEDIA_AUDIO',
      'android.permission.READ_MEDIA_IMAGES',
      'android.permission.READ_MEDIA_VIDEO',
      'android.permission.READ_MEDIA_VISUAL_USER_SELECTED',
      'android.permission.SYSTEM_ALERT_WINDOW',
    ],
  },
  web: { output: 'single', bundler: 'metro', lang: 'zh-CN' },
  plugins: [
    ['expo-router', { root: 'src/routes', sitemap: false }],
    'expo-sqlite',
    // As the app's own first screen, which takes its place.
    [
      'expo-splash-screen',
      { image: './assets/brand/zolvi-mark.png', imageWidth: 80, backgroundColor: ground },
    ],
    ['expo-notifications', { icon: './assets/brand/android-status-bar.png', color: ink }],
    './scripts/withoutBackup',
    './scripts/withReleaseKey',
    './modules/zolvi-reminders/withRingProcess',
  ],
  // The browser's build leaves the Android section out.
  extra: { versionCode },
  experiments: { typedRoutes: true, reactCompiler: true },
};

export default config;
