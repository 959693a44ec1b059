// The native half of a phone, as far as the app's scripts can tell: React Native's own renderer and Expo's own modules
// run on it in plain Node.js. It knows what the app reads; anything else may be called and does nothing.

import http from 'node:http';
import { createContext, Script } from 'node:vm';
import { openDatabase } from '../../src/platform/database.node.ts';
import { LETTERS } from './layout.mjs';
import { phoneViews } from './views.mjs';

export const WIDTH = 360;
export const HEIGHT = 720;
const KEYBOARD = 336;

const anything = (known = {}) =>
  new Proxy(() => {}, {
    get(target, key) {
      if (key in known) return known[key];
      if (typeof key === 'symbol' || ['then', 'toJSON', '$$typeof'].includes(key)) return undefined;
      if (key === 'prototype') return target.prototype;
      if (key === 'getConstants') return () => ({});
      known[key] = async () => null;
      return known[key];
    },
    has: () => true,
    set(_, key, value) {
      known[key] = value;
      return true;
    },
  });

class Emitter {
  heard = new Map();
  addListener(event, listener) {
    this.heard.set(event, (this.heard.get(event) ?? new Set()).add(listener));
    return { remove: () => this.removeListener(event, listener) };
  }
  removeListener(event, listener) {
    this.heard.get(event)?.delete(listener);
  }
  removeAllListeners(event) {
    this.heard.delete(event);
  }
  emit(event, ...news) {
    for (const one of [...(this.heard.get(event) ?? [])]) one(...news);
  }
}

/** What stays on the phone when the app ends. */
const newDisk = () => ({
  storage: new Map([['login_privacy_approve_key', '{"data":true,"time":0,"expire":0,"stamp":"0"}']]),
  secrets: new Map(),
  database: openDatabase('phone.db'),
});

/** `say(kind, text)` hears the console and every error; `port` is the tenant's. */
export function startPhone({ code, os, port, say, disk = newDisk() }) {
  const { storage, secrets, database } = disk;
  const callable = new Map();
  const isAndroid = os === 'android';
  const views = phoneViews({ width: WIDTH, height: HEIGHT, say });

  // ---- React Native's modules
  const window = { width: WIDTH, height: HEIGHT, scale: 3, fontScale: LETTERS };
  const insets = isAndroid ? { top: 24, bottom: 48, left: 0, right: 0 } : { top: 59, bottom: 34, left: 0, right: 0 };
  const constants = {
    PlatformConstants: {
      reactNativeVersion: { major: 0, minor: 86, patch: 3 },
      Version: 36,
      osVersion: '26.0',
      interfaceIdiom: 'phone',
      // No developers' messages over the pages, yet the real animations.
      isTesting: true,
      isDisableAnimations: false,
    },
    DeviceInfo: { Dimensions: { window, screen: window }, isEdgeToEdge: isAndroid },
    SourceCode: { scriptURL: 'http://localhost:8081/index.bundle' },
    StatusBarManager: { HEIGHT: insets.top },
    AppState: { initialAppState: 'active' },
    SettingsManager: { settings: {} },
    RNCSafeAreaContext: { initialWindowMetrics: { insets, frame: { x: 0, y: 0, ...window } } },
  };
  /** What other apps were opened with. */
  const opened = [];
  const linking = { openURL: async (url) => void opened.push(url), getInitialURL: async () => null };
  /** Light or dark signs in the status bar. */
  const look = { signs: '' };
  /** "left": Android has moved the app aside. "anew": its scripts are to start again. */
  const endings = [];
  const animations = {
    startAnimatingNode: (_id, _node, { toValue: value }, done) => void setTimeout(done, 20, { finished: true, value }),
  };
  const known = {
    AppState: { getCurrentAppState() {} },
    Appearance: { getColorScheme: () => 'light' },
    ExceptionsManager: {
      reportException: ({ message, stack = [] }) =>
        say('error', [message, ...stack.slice(0, 5).map((one) => `  ${one.methodName}`)].join('\n')),
    },
    LinkingManager: linking,
    IntentAndroid: linking,
    DeviceEventManager: { invokeDefaultBackPressHandler: () => void endings.push('left') },
    StatusBarManager: {
      setStyle(style) {
        look.signs = style;
      },
    },
    NativeMicrotasksCxx: { queueMicrotask },
    NativeDOMCxx: views.dom,
    NativeAnimatedModule: animations,
    NativeAnimatedTurboModule: animations,
    RNCNetInfo: { getCurrentState: async () => ({ type: 'wifi', isConnected: true }) },
    RNCAsyncStorage: {
      multiGet: (keys, done) =>
        done(
          null,
          keys.map((key) => [key, storage.get(key) ?? null]),
        ),
      multiSet(pairs, done) {
        for (const [key, text] of pairs) storage.set(key, text);
        done(null);
      },
      multiRemove(keys, done) {
        for (const key of keys) storage.delete(key);
        done(null);
      },
      getAllKeys: (done) => done(null, [...storage.keys()]),
    },
  };
  // Modules that no build has, or only the host of an outside SDK.
  const absent =
    /^(WeChat|Alipay|UnionPay|Tencent|QiYu|KuaiShang|BlePrinter|PushModule|AMapSdk|PlatformLocalStorage|RNC_AsyncSQLite|Expo(Go|Observe|AppMetrics)|EXDev|.*(Fantom|DevTools|FeatureFlags|Performance|ViewTransition|UnimoduleProxy|Unimodule).*|FrameRateLogger|HeadlessJs)/;
  const made = {};
  const nativeModuleProxy = new Proxy(
    {},
    {
      get(_, name) {
        if (typeof name !== 'string' || absent.test(name)) return undefined;
        made[name] ??= anything({ ...(constants[name] && { getConstants: () => constants[name] }), ...known[name] });
        return made[name];
      },
    },
  );

  // ---- Expo's modules
  class NativeResponse extends Emitter {
    text = () => this.reply.text;
  }
  for (const name of ['_rawHeaders', 'status', 'statusText', 'url', 'redirected'])
    Object.defineProperty(NativeResponse.prototype, name, {
      get() {
        return this.reply[name];
      },
    });
  class NativeRequest extends Emitter {
    constructor(response) {
      super();
      this.response = response;
    }
    start(url, { headers, method }, body) {
      return new Promise((resolve, reject) => {
        const sent = http.request(
          url.replace(':8300', `:${port}`),
          { method, headers: { ...Object.fromEntries(headers), 'content-length': body?.length ?? 0 } },
          (reply) => {
            const text = new Promise((done) => {
              const parts = [];
              reply.on('data', (part) => parts.push(part)).on('end', () => done(Buffer.concat(parts).toString()));
            });
            this.response.reply = {
              text,
              status: reply.statusCode,
              url,
              _rawHeaders: Object.entries(reply.headers).map(([name, value]) => [name, String(value)]),
            };
            resolve();
          },
        );
        sent.on('error', reject).end(body);
      });
    }
    cancel() {}
  }
  class NativeStatement extends Emitter {
    async runAsync(_database, values) {
      const rows = await (await database).all(this.sql, Object.values(values));
      this.names = Object.keys(rows[0] ?? {});
      this.rows = rows.map(Object.values);
      return { lastInsertRowId: 1, changes: 1, firstRowValues: this.rows.shift() ?? [] };
    }
    getAllAsync = async () => this.rows;
    getColumnNamesAsync = async () => this.names;
    async finalizeAsync() {}
  }
  class NativeDatabase extends Emitter {
    async initAsync() {}
    async prepareAsync(statement, sql) {
      statement.sql = sql;
    }
  }
  let refuses = false;
  const allowed = async () => ({ granted: !refuses, canAskAgain: true, status: refuses ? 'denied' : 'granted' });
  /** What stood on the screen each time that the system asked. */
  const questions = [];
  const ask = () => {
    questions.push(views.shown().map(({ text }) => text));
    return allowed();
  };
  const permissions = {
    getPermissionsAsync: allowed,
    requestPermissionsAsync: ask,
    getForegroundPermissionsAsync: allowed,
    requestForegroundPermissionsAsync: ask,
    getCameraPermissionsAsync: allowed,
    requestCameraPermissionsAsync: ask,
  };
  const album = [];
  class AlbumPicture extends Emitter {
    static create = async (uri) => void album.push(uri);
  }
  const notices = new Emitter();
  const expoKnown = {
    ExpoFetchModule: { NativeRequest, NativeResponse },
    ExpoSQLite: { NativeDatabase, NativeStatement, NativeSession: Emitter, defaultDatabaseDirectory: '/data' },
    ExpoSecureStore: {
      getValueWithKeyAsync: async (key) => secrets.get(key) ?? null,
      setValueWithKeyAsync: async (text, key) => void secrets.set(key, text),
    },
    ExpoApplication: {
      androidId: 'phone',
      getIosIdForVendorAsync: async () => 'phone',
      applicationName: 'Tessaly',
      applicationId: process.env.EXPO_PUBLIC_BUNDLE_ID || 'app.tessaly.mall',
      nativeApplicationVersion: '1.2.3',
      nativeBuildVersion: '45',
    },
    ExpoUpdates: {
      isEnabled: false,
      manifest: undefined,
      manifestString: undefined,
      shouldDeferToNativeForAPIMethodAvailabilityInDevelopment: true,
      reload: async () => void endings.push('anew'),
    },
    ExponentConstants: { manifest: '{"name":"Tessaly"}', executionEnvironment: 'bare' },
    ExpoLocation: {
      getCurrentPositionAsync: async () => ({ coords: { latitude: 31.23, longitude: 121.47 } }),
      reverseGeocodeAsync: async () => [],
    },
    ExpoNotificationsEmitter: {
      getLastNotificationResponse: () => null,
      addListener: notices.addListener.bind(notices),
    },
    FileSystem: {
      FileSystemFile: Emitter,
      cacheDirectory: 'file:///cache/',
      FileSystemDirectory: class extends Emitter {
        validatePath() {}
      },
      FileSystemDownloadTask: Emitter,
      FileSystemUploadTask: Emitter,
    },
    ExpoMediaLibraryNext: { Asset: AlbumPicture, Album: Emitter, Query: Emitter },
    ExponentImagePicker: { getPendingResultAsync: async () => ({ assets: [{ uri: 'file:///photo.jpg' }] }) },
    ExpoVideo: {
      VideoPlayer: class extends Emitter {
        play() {}
        pause() {}
        replace() {}
      },
      VideoThumbnail: Emitter,
    },
    ExpoImage: { Image: Emitter },
    ExpoCrypto: { getRandomValues: (numbers) => crypto.getRandomValues(numbers) },
    ExpoCryptoAES: { EncryptionKey: Emitter, SealedData: Emitter },
  };
  const expoMade = {};
  const modules = new Proxy(
    {},
    {
      get(_, name) {
        if (typeof name !== 'string' || absent.test(name)) return undefined;
        const events = new Emitter();
        expoMade[name] ??= anything({
          ...permissions,
          addListener: events.addListener.bind(events),
          removeListener() {},
          ...expoKnown[name],
        });
        return expoMade[name];
      },
    },
  );

  // ---- the script engine: what Hermes has, and no page
  const guarded =
    (run) =>
    (...given) => {
      try {
        run(...given);
      } catch (error) {
        say('error', error?.stack ?? String(error));
      }
    };
  const start = performance.now();
  const text = (part) => (typeof part === 'string' ? part : (part?.stack ?? JSON.stringify(part)));
  const print =
    (kind) =>
    (...parts) =>
      say(kind, parts.map(text).join(' '));
  const timer =
    (make) =>
    (run, ms, ...given) =>
      make(guarded(run), ms, ...given)[Symbol.toPrimitive]();
  const context = createContext({});
  Object.assign(context, {
    global: context,
    console: {
      log() {},
      info() {},
      debug() {},
      trace() {},
      assert() {},
      group() {},
      groupEnd() {},
      warn: print('warning'),
      error: print('error'),
    },
    setTimeout: timer(setTimeout),
    clearTimeout,
    setInterval: timer(setInterval),
    clearInterval,
    requestAnimationFrame: (run) => timer(setTimeout)(() => run(performance.now() - start), 16),
    cancelAnimationFrame: clearTimeout,
    atob,
    btoa,
    TextEncoder,
    nativePerformanceNow: () => performance.now() - start,
    nativeModuleProxy,
    nativeFabricUIManager: views.manager,
    RN$Bridgeless: true,
    RN$registerCallableModule: (name, make) => callable.set(name, make),
    RN$LegacyInterop_UIManager_getConstants: () => ({ RNSScreen: {} }),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({}),
    __nativeComponentRegistry__hasComponent: (name) => !name.startsWith('AMap'),
    expo: {
      EventEmitter: Emitter,
      NativeModule: Emitter,
      SharedObject: Emitter,
      SharedRef: Emitter,
      modules,
      uuidv4: () => crypto.randomUUID(),
      getViewConfig: () => ({ validAttributes: { source: true, player: true }, directEventTypes: {} }),
    },
  });
  new Script(code, { filename: 'app.js' }).runInContext(context);

  const { find, isOff, shown, dispatch } = views;
  const emit = (event, news) => callable.get('RCTDeviceEventEmitter')().emit(event, news);
  return {
    album,
    disk,
    insets,
    opened,
    questions,
    endings,
    look,
    /** The user taps a notification. */
    tap: (data) =>
      notices.emit('onDidReceiveNotificationResponse', { notification: { request: { content: { data } } } }),
    /** Android's back key. */
    back: () => emit('hardwareBackPress', {}),
    /** The app comes to the front again. */
    comeBack: () => emit('appStateDidChange', { app_state: 'active' }),
    /** From now on the user lets the app use nothing. */
    refuse() {
      refuses = true;
    },
    /** What a page in a web view does: it says something, or wants to go elsewhere. */
    web(event, news) {
      dispatch(views.webView(), event, news);
    },
    webPage: () => views.webView()?.props.newSource?.html,
    webTag: () => views.webView()?.tag,
    webAddress: () => views.webView()?.props.newSource?.uri,
    /** Another one only where something is to be loaded. */
    webSource: () => views.webView()?.props.newSource,
    run: () => callable.get('AppRegistry')().runApplication('main', { rootTag: 1, initialProps: {}, fabric: true }),
    find,
    isOff,
    shown,
    type: (node, typed) => dispatch(node, 'topChange', { text: typed, eventCount: 1 }),
    press(node) {
      const [pageX, pageY] = views.dom.getBoundingClientRect(node);
      const touch = { identifier: 0, pageX, pageY, timestamp: Date.now(), target: node.tag };
      dispatch(node, 'topTouchStart', { touches: [touch], changedTouches: [touch], timestamp: Date.now() });
      dispatch(node, 'topTouchEnd', { touches: [], changedTouches: [touch], timestamp: Date.now() });
    },
    /** The user swipes back. An iPhone leaves the page by itself and tells the app afterwards, unless the page is held. */
    swipe() {
      const screen = views.topScreen();
      const { gestureEnabled, preventNativeDismiss } = screen.props;
      if (gestureEnabled === false) return;
      dispatch(screen, preventNativeDismiss ? 'topNativeDismissCancelled' : 'topDismissed', { dismissCount: 1 });
    },
    /** The user touches a field, or leaves it: the keyboard comes or goes. The result is its upper edge. */
    typeIn(node, isTyping = true) {
      dispatch(node, isTyping ? 'topFocus' : 'topBlur', { target: node.tag });
      const height = isTyping ? KEYBOARD : 0;
      const screenY = HEIGHT - height;
      const news = { duration: 0, endCoordinates: { screenX: 0, screenY, width: WIDTH, height } };
      for (const when of isAndroid ? ['Did'] : ['Will', 'Did'])
        emit(`keyboard${when}${isTyping ? 'Show' : 'Hide'}`, news);
      return screenY;
    },
    /** What a module of the app exports under that name, once it has been loaded. */
    exported(name) {
      for (const { isInitialized, publicModule } of context.__r.getModules().values())
        if (isInitialized && Object.hasOwn(publicModule.exports ?? {}, name)) return publicModule.exports[name];
    },
  };
}
