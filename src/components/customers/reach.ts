import { callPhone } from '@/components/site/openLink';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Toast } from '@/kit/overlays/Toast';

export const callCustomer = (phone?: string): void =>
  void (phone ? callPhone(phone) : Toast.message('该客户暂无电话号码！'));

/** Shows a customer on the map, and the way there. */
export function showCustomerPlace(title: string, longitude = 0, latitude = 0, address = ''): void {
  if (!(latitude > 0 && longitude > 0)) return void Toast.message('该客户暂无定位位置！');
  NavigateHelper.navigate('AMap', { pageType: 2, title, latitude, longitude, address });
}
