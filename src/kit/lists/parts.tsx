import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { ListStatus } from '@/core/flow/pagedList';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { CUSTOM_FOOT } from './loads';
import { EmptyPicture } from './NoData';

function Waiting({ text }: { text: string }) {
  return (
    <View style={pageStyles.loadingView} role="status">
      <ActivityIndicator size="small" color={theme.primaryColor} />
      <Text style={pageStyles.refreshingText}>{text}</Text>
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

export const Empty = () => (
  <View style={styles.empty}>
    <EmptyPicture />
  </View>
);

const texts: Record<number, string> = {
  [ListStatus.more]: '上拉加载更多',
  [ListStatus.end]: '已加载全部',
  [ListStatus.failed]: '点击重新加载',
};

export function Foot({ status, more, custom }: { status: number; more: () => void; custom?: ReactNode }) {
  if (status === CUSTOM_FOOT) return custom;
  if (status === ListStatus.loading) return <Waiting text="努力加载中" />;
  if (status === ListStatus.empty) return <Text style={[pageStyles.emptyText, styles.none]}>暂无数据</Text>;
  const text = texts[status];
  if (!text) return null;
  const line = <Text style={pageStyles.footerText}>{text}</Text>;
  if (status === ListStatus.end) return <View style={pageStyles.loadingView}>{line}</View>;
  return (
    <Touch style={pageStyles.loadingView} onPress={more}>
      {line}
    </Touch>
  );
}

const styles = StyleSheet.create({
  empty: { alignItems: 'center', paddingTop: 20 },
  none: { paddingVertical: 12, fontSize: 12 },
});
