// What Expo makes the native projects of. `npm run phones` looks at the result.
const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

/** Apps that ours opens or asks for: wallets, messengers and maps. Phones keep silent about any other. */
const SCHEMES = [
  ...['weixin', 'weixinULAPI', 'weixinURLParamsAPI', 'mqq', 'mqqapi'],
  ...['alipay', 'alipays', 'uppaysdk', 'uppaywallet'],
  ...['androidamap', 'iosamap', 'baidumap', 'qqmap', 'tel'],
];
const PACKAGES = ['com.tencent.mm', 'com.tencent.mobileqq', 'com.eg.android.AlipayGphone', 'com.unionpay'];

/** The servers that the build's settings name with "http://"; without a server it is the stand-in tenant's. */
const settings = Object.entries(process.env).map(([name, value]) => (name.startsWith('EXPO_PUBLIC_') ? value : ''));
if (!process.env.EXPO_PUBLIC_API && !process.env.EXPO_PUBLIC_TEST_API) settings.push('http://127.0.0.1');
const plainHosts = [...new Set(settings.filter((url) => url.startsWith('http:')).map((url) => new URL(url).hostname))];
const { EXPO_PUBLIC_UPDATES: updates, EXPO_PUBLIC_UNIVERSAL_LINK: universalLink } = process.env;
// Whoever shares a network with the phone could have the app run scripts of his own.
if (updates && !updates.startsWith('https://')) throw new Error('EXPO_PUBLIC_UPDATES has to begin with "https://".');
/** The app's id in the stores. Some ids stand for an edition of its own: see `editions` in `src/core/GlobalContext.ts`. */
const id = process.env.EXPO_PUBLIC_BUNDLE_ID || 'app.tessaly.mall';
/** The stores take each build once: every one gets a higher number. */
const build = Number(process.env.BUILD_NUMBER) || 1;

/** Printers are searched for, never places. */
const withPrinters = (config) =>
  withAndroidManifest(config, (changed) => {
    const wanted = changed.modResults.manifest['uses-permission'];
    const scan = wanted.find(({ $ }) => $['android:name'] === 'android.permission.BLUETOOTH_SCAN');
    scan.$['android:usesPermissionFlags'] = 'neverForLocation';
    return changed;
  });

const security = (rule) => `<?xml version="1.0" encoding="utf-8"?>
<network-security-config>${rule}</network-security-config>
`;
const domains = plainHosts.map((host) => `<domain>${host}</domain>`).join('');

/** Release builds talk to these servers without encryption and to no other; debug builds also to the bundler. */
function withPlainHosts(config) {
  if (!plainHosts.length) return config;
  const named = withAndroidManifest(config, (changed) => {
    const { $ } = AndroidConfig.Manifest.getMainApplicationOrThrow(changed.modResults);
    $['android:networkSecurityConfig'] = '@xml/network_security_config';
    return changed;
  });
  const write = (changed) => {
    for (const [kind, rule] of [
      ['main', `<domain-config cleartextTrafficPermitted="true">${domains}</domain-config>`],
      ['debug', '<base-config cleartextTrafficPermitted="true"/>'],
    ]) {
      const folder = join(changed.modRequest.platformProjectRoot, 'app/src', kind, 'res/xml');
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, 'network_security_config.xml'), security(rule));
    }
    return changed;
  };
  return withDangerousMod(named, ['android', write]);
}

const image = (name) => `./src/assets/app/${name}.png`;
const RED = '#D93A25';
const photos = '用于选择商品、凭证和评论的图片';
const camera = '用于扫描商品条码，拍摄商品、凭证和打卡照片';

module.exports = {
  name: 'Tessaly',
  slug: 'tessaly',
  version: '1.0.0',
  // Outside apps lead back by it.
  scheme: 'tessaly',
  orientation: 'portrait',
  userInterfaceStyle: 'light',
  platforms: ['ios', 'android', 'web'],
  icon: image('icon'),
  runtimeVersion: { policy: 'appVersion' },
  // Before the user's consent nothing may leave the phone: the app itself asks for updates afterwards.
  updates: updates ? { url: updates, checkAutomatically: 'NEVER' } : { enabled: false },
  ios: {
    bundleIdentifier: id,
    buildNumber: String(build),
    supportsTablet: false,
    // HTTPS and the sealed login alone: the store asks for no papers.
    config: { usesNonExemptEncryption: false },
    // By this address WeChat leads back.
    associatedDomains: universalLink ? [`applinks:${new URL(universalLink).hostname}`] : undefined,
    infoPlist: {
      CFBundleDevelopmentRegion: 'zh-Hans',
      CFBundleLocalizations: ['zh-Hans'],
      LSApplicationQueriesSchemes: SCHEMES,
      NSBluetoothAlwaysUsageDescription: '用于连接小票打印机',
      NSAppTransportSecurity: {
        NSAllowsArbitraryLoads: false,
        NSAllowsLocalNetworking: true,
        NSExceptionDomains: Object.fromEntries(
          plainHosts.map((host) => [host, { NSExceptionAllowsInsecureHTTPLoads: true }]),
        ),
      },
    },
  },
  android: {
    package: id,
    versionCode: build,
    adaptiveIcon: { foregroundImage: image('mark'), monochromeImage: image('mark'), backgroundColor: RED },
    permissions: ['BLUETOOTH_SCAN', 'BLUETOOTH_CONNECT', 'VIBRATE'].map((name) => `android.permission.${name}`),
    // Packages ask for these in case; the system's own picker and camera need none.
    blockedPermissions: [
      'READ_EXTERNAL_STORAGE',
      'READ_MEDIA_AUDIO',
      'READ_MEDIA_IMAGES',
      'READ_MEDIA_VIDEO',
      'READ_MEDIA_VISUAL_USER_SELECTED',
      'RECORD_AUDIO',
      'RECEIVE_BOOT_COMPLETED',
      'SYSTEM_ALERT_WINDOW',
      'ACCESS_WIFI_STATE',
    ].map((name) => `android.permission.${name}`),
  },
  web: { bundler: 'metro', output: 'single' },
  plugins: [
    'expo-sqlite',
    ['expo-secure-store', { faceIDPermission: false }],
    ['expo-splash-screen', { image: image('splash'), imageWidth: 88, backgroundColor: '#FFFFFF' }],
    [
      'expo-image-picker',
      { photosPermission: photos, cameraPermission: camera, microphonePermission: '用于录制视频的声音' },
    ],
    ['expo-media-library', { photosPermission: photos, savePhotosPermission: '用于把海报和图片保存到相册' }],
    ['expo-camera', { cameraPermission: camera, recordAudioAndroid: false }],
    [
      'expo-location',
      {
        locationWhenInUsePermission:
          '用于填写地址，查找附近的自提点和经销商，显示所在地区的商品，以及打卡、拜访和工作圈的位置',
        locationAlwaysPermission: false,
        locationAlwaysAndWhenInUsePermission: false,
        // The package can tell walking from driving. The app never asks, but the store wants a reason.
        motionUsagePermission: '用于提高定位的准确度',
      },
    ],
    ['expo-notifications', { icon: image('notice'), color: RED }],
    [
      'expo-build-properties',
      {
        android: {
          manifestQueries: {
            package: PACKAGES,
            intent: SCHEMES.map((scheme) => ({ action: 'VIEW', data: { scheme } })),
          },
          // What users download holds no code for processors that no phone has, and none that the app never calls.
          buildArchs: ['armeabi-v7a', 'arm64-v8a'],
          enableMinifyInReleaseBuilds: true,
          enableShrinkResourcesInReleaseBuilds: true,
        },
        // Built with Xcode 27 or later, an app that doesn't draw in scenes ends at its start.
        ios: { enableSceneSupport: true },
      },
    ],
    withPrinters,
    withPlainHosts,
  ],
};
