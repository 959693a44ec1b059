import type { ReactNode } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { ListStatus } from '@/core/flow/pagedList';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { CUSTOM_FOOT } from './loads';
import { Placeholder } from './Placeholder';

function Waiting({ text }: { text: string }) {
  return (
    <View style={pageStyles.loadingView} role="status">
      <ActivityIndicator size="small" color={theme.primaryColor} />
      <Label type="gray" size="xs" text={text} />
    </View>
  );
}

export function Head({ reloading, children }: { reloading: boolean; children?: ReactNode }) {
  return (
    <>
      {reloading ? <Waiting text="下拉刷新数据" /> : null}
      {children}
    </>
  );
}

const texts: Record<number, string> = {
  [ListStatus.more]: '上拉加载更多',
  [ListStatus.end]: '已加载全部',
  [ListStatus.failed]: '点击重新加载',
};

interface FootProps {
  status: number;
  /** Why the last load failed. */
  message?: string;
  more: () => void;
  emptyText?: string;
  custom?: ReactNode;
}

export function Foot({ status, message, more, emptyText, custom }: FootProps) {
  if (status === CUSTOM_FOOT) return custom;
  // Under a heading that stands there without rows.
  if (status === ListStatus.empty) return <Placeholder text={emptyText} />;
  if (status === ListStatus.loading) return <Waiting text="努力加载中" />;
  const text = texts[status];
  if (!text) return null;
  const line = <Label type="gray" size="xs" text={text} />;
  if (status === ListStatus.end) return <View style={pageStyles.loadingView}>{line}</View>;
  return (
    <>
      {status === ListStatus.failed && message ? <Label type="gray" size="xs" align="center" text={message} /> : null}
      <Touch style={pageStyles.loadingView} onPress={more}>
        {line}
      </Touch>
    </>
  );
}
