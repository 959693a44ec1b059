import { StyleSheet } from 'react-native';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { ListRow } from '@/kit/lists/ListRow';
import { openSheet } from '@/kit/overlays/Sheet';

interface OrderFootProps<A extends string> {
  /** In the order in which they stand; the main one comes last. */
  buttons: readonly { action: A; text: string; isMain?: boolean }[];
  isBusy: boolean;
  run: (action: A) => void;
  /** The last load failed: what the buttons would do depends on the order as it is now. */
  reload?: () => void;
}

const MOST = 3;

/** What can be done with an order, at the foot of its page. What has no room there stands behind "更多". */
export function OrderFoot<A extends string>({ buttons, isBusy, run, reload }: OrderFootProps<A>) {
  if (reload) {
    return (
      <FootBar>
        <Button size="lg" title="加载失败，点击重新加载" onPress={reload} />
      </FootBar>
    );
  }
  if (!buttons.length) return null;
  const sorted = [...buttons].sort((a, b) => Number(a.isMain ?? 0) - Number(b.isMain ?? 0));
  const hidden = sorted.length > MOST ? sorted.slice(0, 1 - MOST) : [];
  const more = () =>
    openSheet({
      title: '更多操作',
      render: (close) =>
        hidden.map(({ action, text }) => (
          <ListRow
            key={action}
            title={text}
            onPress={() => {
              close();
              run(action);
            }}
          />
        )),
    });
  return (
    <FootBar>
      {hidden.length ? <Button size="lg" title="更多" disabled={isBusy} onPress={more} /> : null}
      {sorted.slice(hidden.length).map(({ action, text, isMain }) => (
        <Button
          key={action}
          size="lg"
          type={isMain ? 'primary' : 'default'}
          title={text}
          disabled={isBusy}
          style={styles.button}
          onPress={() => run(action)}
        />
      ))}
    </FootBar>
  );
}

// Three buttons of five characters fit on a small phone.
const styles = StyleSheet.create({ button: { paddingHorizontal: 4 } });
