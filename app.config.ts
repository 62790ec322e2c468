import type { ExpoConfig } from 'expo/config';

/** Rises with every release. */
const versionCode = 1;

const config: ExpoConfig = {
  name: 'Zolvi',
  slug: 'wrenfold',
  scheme: 'zolvi',
  version: '1.0.0',
  orientation: 'portrait',
  platforms: ['android', 'web'],
  android: {
    package: 'com.wrenfold.app',
    versionCode,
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
  plugins: [['expo-router', { root: 'src/routes', sitemap: false }], 'expo-sqlite'],
  // The browser's build leaves the Android section out.
  extra: { versionCode },
  experiments: { typedRoutes: true, reactCompiler: true },
};

export default config;
