import config from '../../app.config';
import { silent } from './silent';

const screen = { width: 390, height: 844, scale: 3, fontScale: 1 };

type Answer<T> = (error: null, value?: T) => void;

/** What the app's start asks the phone for; the rest may be silent. */
const modules: Record<string, object | null> = {
  DeviceInfo: silent({ getConstants: () => ({ Dimensions: { window: screen, screen } }) }),
  ExpoFontLoader: silent({ getLoadedFonts: () => [] }),
  ExponentConstants: silent({ manifest: JSON.stringify(config), executionEnvironment: 'bare' }),
  NativeIdleCallbacksCxx: silent({ requestIdleCallback: setImmediate }),
  NativeMicrotasksCxx: silent({ queueMicrotask }),
  PlatformLocalStorage: silent({
    multiGet: (keys: string[], answer: Answer<[string, null][]>) =>
      answer(
        null,
        keys.map((key) => [key, null]),
      ),
    multiSet: (_pairs: [string, string][], answer: Answer<void>) => answer(null),
  }),
  RNCNetInfo: silent({ getCurrentState: async () => ({ type: 'none', isConnected: false }) }),
  SourceCode: silent({ getConstants: () => ({ scriptURL: 'assets://index.android.bundle' }) }),
  // An installed app has none of these.
  ExpoGo: null,
  ExpoUpdates: null,
  ZolviReminders: null,
};

export const nativeModule = (name: string): object | null =>
  name in modules ? (modules[name] ?? null) : silent();
