import { useEffect, useRef, useState } from 'react';
import { NavigateHelper } from '@/core/navigation/navigate';
import { type AreaNode, loadAreas } from '@/core/site/loaders';
import { WheelSheet } from '@/kit/fields/WheelSheet';
import { Overlay, type OverlayHandle } from '@/kit/overlays/Overlay';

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

  const turn = (column: number, name = '') =>
    setNames(chosen.map((former, at) => (at < column ? former : at > column ? '' : name)) as Region);
  return (
    <WheelSheet
      title="省市区"
      columns={(tree.length ? columns : []).map((nodes, column) => ({
        // A column starts anew when the one before it names another region.
        key: `${column}${chosen.slice(0, column).join()}`,
        label: ['省', '市', '区/县'][column],
        items: nodes.map((node) => node.name),
        index: indexes[column],
        onChange: (index) => turn(column, nodes[index]?.name),
      }))}
      empty="地区数据加载失败，请稍后重试"
      onCancel={() => confirm(['', '', ''])}
      onConfirm={() => confirm(chosen)}
    />
  );
}

/** Hears the region, and of what it was chosen: a form may have lacked that. */
type Chosen = (region: Region, tree: AreaNode[]) => void;

function Sheet({ start, tree, chosen }: { start: Region; tree: AreaNode[]; chosen: Chosen }) {
  const sheet = useRef<OverlayHandle>(null);
  return (
    <Overlay.PullView ref={sheet} side="bottom" modal={false} overlayOpacity={0.5}>
      <Columns
        tree={tree}
        start={start}
        confirm={(region) => {
          sheet.current?.close();
          if (region[0]) chosen(region, tree);
        }}
      />
    </Overlay.PullView>
  );
}

let closeLast = () => {};

/**
 * Asks for a province, city and area; `chosen` hears nothing when the user leaves. The returned function closes it.
 */
export function pickRegion(start: Region, chosen: Chosen): () => void {
  // While the regions load, people press again: that opens no second picker.
  closeLast();
  let key: number | null = null;
  let closed = false;
  const screen = NavigateHelper.screen();
  loadAreas((ok, areas) => {
    // The user may have opened another page meanwhile.
    if (closed || screen !== NavigateHelper.screen()) return;
    key = Overlay.show(<Sheet start={start} tree={ok ? areas.layers : []} chosen={chosen} />);
  });
  closeLast = () => {
    closed = true;
    if (key !== null) Overlay.hide(key);
  };
  return closeLast;
}

/** The same for a row or a button: whoever leaves the page while the regions load finds no picker on the next one. */
export function useRegionPicker() {
  const close = useRef(() => {});
  useEffect(() => () => close.current(), []);
  return (start: Region, chosen: Chosen): void => {
    close.current = pickRegion(start, chosen);
  };
}
