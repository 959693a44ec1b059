import { openWebsite } from '@/components/site/openLink';
import { flags } from '@/core/context/flags';
import { loadConfig } from '@/core/site/appConfig';
import { isIos } from '@/core/utils/device';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { showWaiting } from '@/kit/overlays/waiting';
import { hasUpdate, restartApp, syncUpdate } from '@/platform/updates';

const failed = () => void Toast.error('获取数据失败，请稍后重试！');

async function install(): Promise<void> {
  const end = showWaiting();
  try {
    await syncUpdate();
    await restartApp();
  } catch {
    failed();
  } finally {
    end();
  }
}

/** Newer scripts of the app: the update service checks and installs them. */
async function checkScripts(): Promise<void> {
  if (flags.isDebugger || !(await hasUpdate())) return void Toast.smile('当前已是最新版本!');
  ask({
    title: '更新提示',
    text: '发现新版本了，是否更新？',
    buttons: [{ text: '稍后再说' }, { text: '立即更新', main: true, press: install }],
  });
}

/** Looks for a newer app in the store, then for newer scripts of this one. */
export function checkVersion(): void {
  const end = showWaiting('版本检查中……');
  loadConfig((ok, config) => {
    if (!ok || config.isKept) {
      end();
      return failed();
    }
    if (Number(config.upgradeStatus) > 0) {
      end();
      return void openWebsite((isIos ? config.iosUrl : config.androidUrl) ?? '');
    }
    checkScripts().catch(failed).finally(end);
  });
}
