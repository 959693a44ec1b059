import { type ReactNode, useEffect, useState } from 'react';
import { ScrollView } from 'react-native';
import { configState } from '@/core/config/state';
import { flags } from '@/core/context/flags';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { isAndroid } from '@/core/utils/device';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { ListRow } from '@/kit/lists/ListRow';
import { openSheet } from '@/kit/overlays/Sheet';
import { pageStyles } from '@/kit/pageStyles';
import { imageCacheSize, networkCacheSize } from '@/platform/caches';
import { isPushStopped, setPushStopped } from '@/platform/notices';
import { CacheClearOptions, type CacheKind } from './CacheClearOptions';
import { checkVersion } from './checkVersion';
import { clearCaches } from './clearCaches';
import { askAccountEnd, askLogout } from './logout';
import { PrivacyService } from './privacy';

/** A row of one side's own that leads to a page. */
export const LinkRow = ({ title, link }: { title: string; link: PageLink }) => (
  <ListRow title={title} onPress={() => NavigateHelper.follow(link)} />
);

const open =
  (...link: PageLink) =>
  () =>
    NavigateHelper.follow(link);
const megabytes = (bytes: number) => (bytes / 1_048_576).toFixed(2);

function PushRow() {
  const [on, setOn] = useState(false);
  useEffect(() => {
    void isPushStopped().then((stopped) => setOn(!stopped));
  }, []);
  const change = (next: boolean) => {
    setPushStopped(!next);
    setOn(next);
  };
  return <ListRow title="消息推送" detail={<SwitchBar value={on} aria-label="消息推送" onValueChange={change} />} />;
}

function CacheRow() {
  const [sizes, setSizes] = useState<{ image: number | string; http: number | string }>({ image: 0, http: 0 });
  const [cleared, setCleared] = useState(false);
  useEffect(() => {
    const read = (size: Promise<number>, name: keyof typeof sizes) =>
      size.then((bytes) => setSizes((now) => ({ ...now, [name]: megabytes(bytes) }))).catch(() => {});
    void read(imageCacheSize(), 'image');
    void read(networkCacheSize(), 'http');
  }, []);

  const clear = async (kind: CacheKind) => {
    if (!(await clearCaches(kind))) return;
    setCleared(true);
    setSizes(({ image, http }) => ({
      image: kind === 0 || kind === 1 ? 0 : image,
      http: kind === 0 || kind === 2 ? 0 : http,
    }));
  };
  const choose = () => {
    let kind: CacheKind = 0;
    const checked = (next: CacheKind) => {
      kind = next;
    };
    openSheet({
      title: '清除选项',
      render: () => <CacheClearOptions imageSize={sizes.image} httpSize={sizes.http} onChecked={checked} />,
      buttons: [
        { text: '取消' },
        {
          text: '确定',
          main: true,
          press: (close) => {
            close();
            void clear(kind);
          },
        },
      ],
    });
  };
  return <ListRow title="清除缓存" detail={cleared ? '已清理' : '可清理'} onPress={choose} />;
}

/** The body of both sides' settings pages: the page's own rows, then those that every user has. */
export function SettingView({ children }: { children?: ReactNode }) {
  const [isDeveloper, setDeveloper] = useState(false);
  const initialize = () => setDeveloper(Number(flags.isDeveloper) === 1);
  return (
    <ScrollView contentContainerStyle={pageStyles.cards}>
      <Card>{children}</Card>
      <Card>
        {isAndroid ? <PushRow /> : null}
        <CacheRow />
        <ListRow title="版本更新" detail={configState.appConfig.app_version} onPress={checkVersion} />
        {isDeveloper ? <ListRow title="开发者模式" onPress={open('Psd')} /> : null}
      </Card>
      <Card>
        <ListRow title="服务协议" onPress={PrivacyService.showServiceOverlay} />
        <ListRow title="隐私政策" onPress={PrivacyService.showPrivacyOverlay} />
        <ListRow title="关于我们" onPress={open('AboutUs', { refresh: initialize })} />
      </Card>
      <Card>
        <ListRow title="切换账户" onPress={open('Accounts')} />
        <ListRow title="退出登录" onPress={askLogout} />
        <ListRow title="注销账号" onPress={askAccountEnd} />
      </Card>
    </ScrollView>
  );
}
