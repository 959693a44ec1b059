import { useRef } from 'react';
import { ScrollView, useWindowDimensions, View } from 'react-native';
import type { HtmlProps } from '@/components/site/Html';
import { configState } from '@/core/config/state';
import { decodeHtml, encodeHtml } from '@/core/utils/text';
import { onDemand } from '@/kit/onDemand';
import { Overlay, type OverlayHandle } from '@/kit/overlays/Overlay';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { SheetHead } from '@/kit/overlays/Sheet';

// Few read the agreements, and what shows them is large.
const { Part: Html } = onDemand(() => import('@/components/site/laterHtml'));

const SERVICE = '服务协议';
const PRIVACY = '隐私政策';

function Sheet({ title, ...content }: Pick<HtmlProps, 'type' | 'source'> & { title: string }) {
  const sheet = useRef<OverlayHandle>(null);
  const { width, height } = useWindowDimensions();
  return (
    <Overlay.PullView ref={sheet} side="right" modal={false} style={{ width, height }}>
      <SheetHead title={title} close={() => sheet.current?.close()} />
      <View style={[overlayStyles.cont, { overflow: 'hidden' }]}>
        <ScrollView>
          <Html {...content} />
        </ScrollView>
      </View>
    </Overlay.PullView>
  );
}

function showText(title: string, text?: string): void {
  const source = text ? decodeHtml(text, true) : encodeHtml(`平台尚未设置<${title}>`);
  Overlay.show(<Sheet title={title} source={source} />);
}

function showPage(title: string, page: string): void {
  const { app_domain, app_terminalId } = configState.appConfig;
  const source = `${app_domain}/join/${page}.aspx?terminalId=${encodeURIComponent(app_terminalId)}`;
  Overlay.show(<Sheet title={title} type="url" source={source} />);
}

/** The agreements in a sheet: as texts of the app's configuration, or before that is loaded as pages of the site. */
export const PrivacyService = {
  showServiceOverlay: (): void => showText(SERVICE, configState.apiConfig.serviceText),
  showPrivacyOverlay: (): void => showText(PRIVACY, configState.apiConfig.agreement),
  showServiceBrowser: (): void => showPage(SERVICE, 'ServiceAgreement'),
  showPrivacyBrowser: (): void => showPage(PRIVACY, 'PrivacyAgreement'),
};
