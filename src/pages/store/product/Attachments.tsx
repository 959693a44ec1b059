import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { toldBy } from '@/core/feedback';
import { FileUtils } from '@/core/utils/fileUtils';
import { parseImageDomain } from '@/core/utils/images';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { Annex } from '@/models/goods/productDetail';
import { keepFile, openFile } from '@/platform/files';
import Svg, { Circle } from '@/platform/svg';
import { PermissionManager } from '@/services/account/permission';
import { Section } from './parts';

const GLYPHS: Record<string, IconName> = {
  gif: 'icon_gif',
  txt: 'icon_txt',
  pdf: 'icon_pdf',
  doc: 'icon_word',
  docx: 'icon_word',
  xls: 'icon_excel',
  xlsx: 'icon_excel',
  rar: 'icon_rar',
  zip: 'icon_zip',
};

const RADIUS = 9;
const ROUND = 2 * Math.PI * RADIUS;

/** How much of a file has come. */
function Ring({ progress }: { progress: number }) {
  const circle = { cx: 11, cy: 11, r: RADIUS, fill: 'none', strokeWidth: 2.5 };
  return (
    <View role="progressbar" aria-valuemin={0} aria-valuemax={100} aria-valuenow={Math.round(progress * 100)}>
      <Svg width={22} height={22} style={styles.ring}>
        <Circle {...circle} stroke={theme.hairlineColor} />
        <Circle {...circle} stroke={theme.primaryColor} strokeDasharray={`${ROUND * progress} ${ROUND}`} />
      </Svg>
    </View>
  );
}

/** A file of the product, which can be saved. */
function Attachment({ annex }: { annex: Annex }) {
  const { FileName = '', Postfix = '', FilePath } = annex;
  /** Of a download: 1 when it is done. */
  const [progress, setProgress] = useState<number>();
  const [saved, setSaved] = useState('');

  const downloadFile = async () => {
    try {
      const result = await FileUtils.downloadFile(String(parseImageDomain(FilePath)), (_, done) =>
        setProgress(Math.min(done, 0.99)),
      );
      const isLoaded = result?.statusCode === 200;
      const isSaved = isLoaded && (await keepFile(result.uri));
      setProgress(isSaved ? 1 : undefined);
      setSaved(isSaved ? result.uri : '');
      if (isSaved) Toast.success('附件保存成功!');
      else if (!isLoaded) Toast.message('附件保存失败');
    } catch (error) {
      setProgress(undefined);
      Toast.error(`附件保存失败!${toldBy(error)}`);
    }
  };
  const open = () => openFile(saved).catch(() => Toast.message('没有应用能打开此附件'));
  const onClickDownload = () => {
    if (FilePath) PermissionManager.checkWrite(downloadFile);
    else Toast.error('很抱歉，此附件无法下载!');
  };

  const name = `${FileName}.${Postfix}`;
  return (
    <View style={styles.row}>
      <Icon icon={GLYPHS[Postfix.toLowerCase()] ?? 'icon_png'} size={24} />
      <Label size="sm" numberOfLines={2} style={styles.name} text={name} />
      {progress === undefined ? (
        <Touch aria-label={`下载${name}`} reach={4} onPress={onClickDownload} style={styles.button}>
          <Icon icon="icon_download" size={22} color={theme.linkColor} />
        </Touch>
      ) : (
        <View style={styles.button}>
          {progress < 1 ? (
            <Ring progress={progress} />
          ) : (
            <Touch aria-label={`已保存，打开${name}`} reach={4} onPress={open} style={styles.button}>
              <Icon icon="icon_success" size={22} />
            </Touch>
          )}
        </View>
      )}
    </View>
  );
}

export function Attachments({ annexs }: { annexs: readonly Annex[] }) {
  if (!annexs.length) return null;
  return (
    <Section title="商品附件">
      {annexs.map((annex, at) => (
        <Attachment key={`${annex.FilePath} ${at}`} annex={annex} />
      ))}
    </Section>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
  },
  name: { flex: 1 },
  button: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center' },
  ring: { transform: [{ rotate: '-90deg' }] },
});
