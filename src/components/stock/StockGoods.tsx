import type { ReactNode } from 'react';
import { View } from 'react-native';
import { askToRemove } from '@/components/goods/askToRemove';
import { GoodsRow, Note, TrashButton } from '@/components/goods/parts';
import type { ImageSource } from '@/core/utils/images';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';

interface StockGoodsCardProps {
  /** "入库商品". */
  title: string;
  /** "＋添加商品". */
  add: string;
  onAdd: () => void;
  children?: ReactNode;
}

/** The goods of a document that is being written, and the way to more. */
export const StockGoodsCard = ({ title, add, onAdd, children }: StockGoodsCardProps) => (
  <Card title={title} side={<Button size="sm" type="secondary" title={add} onPress={onAdd} />}>
    {children}
  </Card>
);

interface StockGoodsRowProps {
  pic?: ImageSource;
  name: string;
  spec?: string;
  code?: string;
  /** Without it the goods stay. */
  onRemove?: () => void;
  children?: ReactNode;
}

/** One goods of a document; what is counted and what it costs stands below its name. */
export function StockGoodsRow({ pic, name, spec = '', code = '', onRemove, children }: StockGoodsRowProps) {
  const facts = [spec.trim(), code && `编号：${code}`].filter(Boolean).join('　');
  return (
    <GoodsRow
      source={pic}
      size={100}
      corner={onRemove ? <TrashButton onPress={() => askToRemove(name, spec, onRemove)} /> : null}
      body={
        <View>
          {/* Whole: what tells one size from another stands at its end. */}
          <Label text={name} />
          <Note text={facts} />
        </View>
      }
    >
      {children}
    </GoodsRow>
  );
}
