import { StyleSheet, View } from 'react-native';
import { isAndroid, statusBarHeight } from '@/core/utils/device';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import type { Permission } from '@/platform/permissions';
import { removeLayer, showLayer } from './layers';

const saving = ['存储权限使用说明', '用于把图片、海报和附件保存到您的手机'];
const purposes: Record<Permission, string[]> = {
  location: ['位置权限使用说明', '用于填写收货地址，查找附近的自提点、经销商和客户，以及打卡和拜访时定位'],
  camera: ['相机权限使用说明', '用于扫描条码，拍摄商品、单据、头像和打卡的照片与视频'],
  notifications: ['通知权限使用说明', '用于提醒您订单、退货和审批的新进展'],
  bluetooth: ['蓝牙权限使用说明', '用于查找和连接蓝牙打印机，不会记录您的位置'],
  photo: saving,
  write: saving,
  album: saving,
};

/** Once the system asks, the app draws nothing more. */
const DRAWN = 100;

/** Stands above the system's question. An iPhone's holds the reason itself. */
export async function showPurpose(permission: Permission): Promise<() => void> {
  if (!isAndroid) return () => {};
  const [title, text] = purposes[permission];
  const key = showLayer(
    <View style={[styles.card, { marginTop: statusBarHeight() + theme.cardGap }]}>
      <Label bold text={title} />
      <Label type="gray" size="sm" text={text} />
    </View>,
    true,
  );
  await new Promise((drawn) => setTimeout(drawn, DRAWN));
  return () => removeLayer(key);
}

const styles = StyleSheet.create({
  card: {
    gap: 6,
    margin: theme.cardGap,
    padding: theme.cardPadding,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
    borderWidth: 1,
    borderColor: theme.hairlineColor,
  },
});
