// Makes the native projects of both systems, in a folder of their own, and reads what the stores and users will see.
import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { cpSync, existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { EXPO, root, run, stop } from '../../scripts/lib.mjs';

const all = (text, pattern) => [...text.matchAll(pattern)].map(([, found]) => found);
const permissions = (text, rest = '') =>
  all(text, new RegExp(`<uses-permission\\s+android:name="([^"]+)"${rest}`, 'g'));

async function make(settings) {
  const folder = mkdtempSync(join(tmpdir(), 'native-'));
  for (const name of ['app.config.js', 'package.json', 'src/assets'])
    cpSync(join(root, name), join(folder, name), { recursive: true });
  symlinkSync(join(root, 'node_modules'), join(folder, 'node_modules'));
  const env = { ...EXPO, EXPO_NO_GIT_STATUS: '1', ...settings };
  const made = await run('npx', ['expo', 'prebuild', folder, '--no-install'], env);
  if (made.code) stop(made.text.slice(-2000));
  const read = (path) => (existsSync(join(folder, path)) ? readFileSync(join(folder, path), 'utf8') : '');
  const projects = {
    manifest: read('android/app/src/main/AndroidManifest.xml'),
    security: read('android/app/src/main/res/xml/network_security_config.xml'),
    gradle: read('android/gradle.properties'),
    plist: read('ios/Tessaly/Info.plist'),
    start: read('ios/Tessaly/AppDelegate.swift'),
    entitlements: read('ios/Tessaly/Tessaly.entitlements'),
    icons: [
      'android/app/src/main/res/mipmap-anydpi-v26/ic_launcher.xml',
      'android/app/src/main/res/drawable-xxhdpi/splashscreen_logo.png',
      'ios/Tessaly/Images.xcassets/AppIcon.appiconset/App-Icon-1024x1024@1x.png',
      'ios/Tessaly/Images.xcassets/SplashScreenLogo.imageset/image@3x.png',
    ].filter((path) => !read(path)),
  };
  rmSync(folder, { recursive: true });
  return projects;
}

const live = {
  EXPO_PUBLIC_API: 'https://api.example.com',
  EXPO_PUBLIC_UPDATES: 'https://updates.example.com',
  EXPO_PUBLIC_UNIVERSAL_LINK: 'https://link.example.com/app/',
};
const [own, plain] = await Promise.all([
  make({ ...live, EXPO_PUBLIC_TEST_API: '' }),
  make({ EXPO_PUBLIC_API: 'http://shop.example.com:8300', EXPO_PUBLIC_IMAGES: 'http://img.example.com' }),
]);

// Packages add theirs when the app is built.
const packages = readdirSync(join(root, 'node_modules')).flatMap((name) =>
  name.startsWith('@') ? readdirSync(join(root, 'node_modules', name)).map((one) => join(name, one)) : name,
);
const manifests = packages
  .map((name) => join(root, 'node_modules', name, 'android/src/main/AndroidManifest.xml'))
  .filter((path) => existsSync(path))
  .map((path) => readFileSync(path, 'utf8'));
const wanted = new Set([own.manifest, ...manifests].flatMap((text) => permissions(text)));
for (const name of permissions(own.manifest, ' tools:node="remove"')) wanted.delete(name);
assert.deepEqual([...wanted].map((name) => name.replace('android.permission.', '')).sort(), [
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'ACCESS_NETWORK_STATE',
  'BLUETOOTH_CONNECT',
  'BLUETOOTH_SCAN',
  'CAMERA',
  'INTERNET',
  'POST_NOTIFICATIONS',
  'VIBRATE',
  'WRITE_EXTERNAL_STORAGE',
]);

const reasons = [...own.plist.matchAll(/<key>NS(\w+)UsageDescription<\/key>\s*<string>([^<]*)/g)];
assert.deepEqual(reasons.map(([, what]) => what).sort(), [
  'BluetoothAlways',
  'Camera',
  'LocationWhenInUse',
  'Microphone',
  'Motion',
  'PhotoLibrary',
  'PhotoLibraryAdd',
]);
for (const [, what, why] of reasons) assert.match(why, /^用于[\u4e00-\u9fff，、]+$/, what);
assert.match(own.plist, /<key>CFBundleDevelopmentRegion<\/key>\s*<string>zh-Hans/);

for (const scheme of ['weixin', 'alipays', 'mqqapi', 'uppaywallet', 'baidumap', 'tel']) {
  assert.ok(own.manifest.includes(`<data android:scheme="${scheme}"/>`), scheme);
  assert.ok(own.plist.includes(`<string>${scheme}</string>`), scheme);
}
assert.match(own.manifest, /BROWSABLE"\/>\s*<data android:scheme="tessaly"\/>/);
assert.match(own.plist, /<key>CFBundleURLSchemes<\/key>\s*<array>\s*<string>tessaly/);

// Without scenes iPhones end what Xcode 27 has built; with a window of its own beside them the app stays black.
assert.match(own.plist, /<key>UISceneDelegateClassName<\/key>\s*<string>EXExpoAppSceneDelegate</);
assert.doesNotMatch(own.start, /UIWindow\(/);

assert.match(own.entitlements, /<string>applinks:link\.example\.com</);

assert.deepEqual(own.icons, []);

assert.deepEqual(all(own.gradle, /^reactNativeArchitectures=(.*)/gm), ['armeabi-v7a,arm64-v8a']);
assert.match(own.gradle, /^android\.enableMinifyInReleaseBuilds=true$/m);
assert.match(own.gradle, /^android\.enableShrinkResourcesInReleaseBuilds=true$/m);
assert.match(own.plist, /<key>ITSAppUsesNonExemptEncryption<\/key>\s*<false\/>/);

// Only a server that the settings name with "http://" is reached without encryption.
assert.equal(own.security, '');
assert.doesNotMatch(own.manifest, /networkSecurityConfig|usesCleartextTraffic/);
assert.doesNotMatch(own.plist, /InsecureHTTPLoads/);
assert.deepEqual(all(plain.security, /<domain>([^<]+)/g).sort(), ['img.example.com', 'shop.example.com']);
assert.match(plain.plist, /<key>shop\.example\.com<\/key>\s*<dict>\s*<key>NSExceptionAllowsInsecureHTTPLoads/);

// New scripts come encrypted or not at all.
const open = { cwd: root, env: { ...process.env, EXPO_PUBLIC_UPDATES: 'http://updates.example.com' }, stdio: 'pipe' };
assert.throws(() => execFileSync(process.execPath, ['app.config.js'], open), /has to begin with "https/);
assert.match(own.manifest, /EXPO_UPDATE_URL" android:value="https:\/\/updates\.example\.com"/);
assert.match(own.manifest, /EXPO_UPDATES_CHECK_ON_LAUNCH" android:value="NEVER"/);
assert.match(plain.manifest, /updates\.ENABLED" android:value="false"/);
console.log('The native projects are as they should be.');
