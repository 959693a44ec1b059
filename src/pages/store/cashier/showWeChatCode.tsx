import { View } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { dns } from '@/core/context/site';
import { Label } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { Imager } from '@/kit/pictures/Imager';

const PICTURE = '/WebSupplier/Template/Default/css/skin/default/images/wx-ewm.jpg';

/** Shows the site's WeChat QR code, to pay in WeChat instead. Call the returned function to close it. */
export function showWeChatCode(): () => void {
  const key = Overlay.show(
    <Overlay.View overlayOpacity={0.5}>
      <View style={overlayStyles.codeShadow}>
        <Imager
          aria-label="微信二维码"
          source={{ uri: (dns.h5Domain || ApiConfig.h5Domain) + PICTURE }}
          style={overlayStyles.codeShadowImage}
        />
        <View style={overlayStyles.codeShadowText}>
          <Label type="gray" size="sm" align="center" text="1、请使用微信扫码识别二维码，进行支付" />
          <Label type="gray" size="sm" align="center" text="2、支付完成后，请自行回到App" />
        </View>
      </View>
    </Overlay.View>,
  );
  return () => Overlay.hide(key);
}
