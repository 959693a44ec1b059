import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type AreaNode, loadAreas } from '@/core/site/loaders';
import { Wheel } from '@/kit/fields/Wheel';
import { Label } from '@/kit/Label';
import { Overlay, type OverlayHandle } from '@/kit/overlays/Overlay';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

/** Province, city and area by name. */
export type Region = [province: string, city: string, area: string];

export interface RegionNames {
  province?: string;
  city?: string;
  area?: string;
}

export const toRegion = ({ province = '', city = '', area = '' }: RegionNames = {}): Region => [province, city, area];

/** The region that stands for "none chosen yet"; without the list of regions there is none. */
export function firstRegion(done: (region: Region) => void): void {
  loadAreas((ok, areas) => {
    if (ok && areas.province) done([areas.province, areas.city, areas.area]);
  });
}

function Columns({ tree, start, confirm }: { tree: AreaNode[]; start: Region; confirm: (region: Region) => void }) {
  const [names, setNames] = useState<Region>(start);
  // The map names regions without their kind: 浙江 for 浙江省.
  const at = (nodes: AreaNode[], name: string) =>
    Math.max(
      0,
      nodes.findIndex((node) => node.name.startsWith(name)),
    );

  const provinces = tree;
  const province = at(provinces, names[0]);
  const cities = provinces[province]?.children ?? [];
  const city = at(cities, names[1]);
  const areas = cities[city]?.children ?? [];
  const area = at(areas, names[2]);
  const columns = [provinces, cities, areas];
  const indexes = [province, city, area];
  const chosen = columns.map((nodes, column) => nodes[indexes[column]]?.name ?? '') as Region;

  return (
    <View style={styles.sheet}>
      <View style={styles.head}>
        <Touch style={styles.button} onPress={() => confirm(['', '', ''])}>
          <Label type="gray" text="取消" />
        </Touch>
        <Label size="lg" bold text="省市区" />
        <Touch style={styles.button} onPress={() => confirm(chosen)}>
          <Label type="accent" bold text="确定" />
        </Touch>
      </View>
      {tree.length ? (
        <View style={styles.wheels}>
          {columns.map((nodes, column) => (
            <Wheel
              // A column starts anew when the one before it names another region.
              key={`${column}${chosen.slice(0, column).join()}`}
              label={['省', '市', '区/县'][column]}
              items={nodes.map((node) => node.name)}
              index={indexes[column]}
              onChange={(index) => {
                const next = [...chosen] as Region;
                next[column] = nodes[index]?.name ?? '';
                for (let below = column + 1; below < 3; below += 1) next[below] = '';
                setNames(next);
              }}
            />
          ))}
        </View>
      ) : (
        <Label type="lightgray" align="center" style={styles.empty} text="地区数据加载失败，请稍后重试" />
      )}
    </View>
  );
}

function Sheet({ start, tree, chosen }: { start: Region; tree: AreaNode[]; chosen: (region: Region) => void }) {
  const sheet = useRef<OverlayHandle>(null);
  return (
    <Overlay.PullView ref={sheet} side="bottom" modal={false} overlayOpacity={0.5}>
      <Columns
        tree={tree}
        start={start}
        confirm={(region) => {
          sheet.current?.close();
          if (region[0]) chosen(region);
        }}
      />
    </Overlay.PullView>
  );
}

let closeLast = () => {};

/** Asks for a province, city and area; `chosen` hears nothing when the user leaves. The result closes it. */
export function pickRegion(start: Region, chosen: (region: Region) => void): () => void {
  // While the regions load, people press again: that opens no second picker.
  closeLast();
  let key: number | null = null;
  let closed = false;
  loadAreas((ok, areas) => {
    if (!closed) key = Overlay.show(<Sheet start={start} tree={ok ? areas.layers : []} chosen={chosen} />);
  });
  closeLast = () => {
    closed = true;
    if (key !== null) Overlay.hide(key);
  };
  return closeLast;
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    sheet: { backgroundColor: theme.cardColor },
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      height: 50,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
    },
    button: { height: 50, paddingHorizontal: 16, justifyContent: 'center' },
    wheels: { flexDirection: 'row', paddingHorizontal: 8 },
    empty: { paddingVertical: 60 },
  }),
);
