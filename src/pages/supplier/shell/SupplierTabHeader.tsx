import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { onCommander } from '@/core/events';
import { GlobalContext } from '@/core/GlobalContext';
import { statusBarHeight } from '@/core/utils/device';
import { thumbImage } from '@/core/utils/images';
import { HeadIcon, MessagesIcon } from '@/kit/bars/HeadIcon';
import { Label } from '@/kit/Label';
import { Logo } from '@/kit/Logo';
import { Imager } from '@/kit/pictures/Imager';
import { sheetOnUse, theme } from '@/kit/theme';
import { AuthorizeService } from '@/services/account/authorize';
import { SupplierService } from '@/services/site/supplier';

const FACE = 40;

const ofLogin = () => {
  const { ManagerName = '', Face = '' } = AuthorizeService.getEntity().manager ?? {};
  return { name: ManagerName, face: String(Face ?? '') };
};

/** Who is logged in, the settings and the messages, above the tabs of the supplier's home. */
export function SupplierTabHeader() {
  const [person, setPerson] = useState(ofLogin);
  const [hasNew, setHasNew] = useState(false);

  useEffect(() => {
    let asked = 0;
    const load = () => {
      asked += 1;
      const mine = asked;
      SupplierService.getManagerInfo((ok, info) => {
        if (ok && mine === asked) setPerson({ name: info.Name || info.UserName || '', face: info.Face || '' });
      });
    };
    const end = onCommander(([command, told]) => {
      if (command === 'app_has_newmessage') setHasNew(told.hasMessage);
      else if (command === 'supplier_account_update') load();
      else if (command === 'account_login_refresh') {
        setPerson(ofLogin());
        load();
      }
    });
    load();
    GlobalContext.getHasNewMessage();
    return () => {
      asked = 0;
      end();
    };
  }, []);

  return (
    <View style={styles.header}>
      {person.face ? <Imager source={thumbImage(person.face)} style={styles.face} /> : <Logo size={FACE} />}
      <Label size="lg" bold style={styles.name} text={person.name} />
      <HeadIcon onWhite icon="icon_set" name="设置" link={['SupplierSetting']} />
      <MessagesIcon onWhite hasNew={hasNew} />
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 20,
      paddingHorizontal: theme.cardPadding,
      paddingTop: 8 + statusBarHeight(),
      paddingBottom: 8,
      backgroundColor: theme.cardColor,
    },
    name: { flex: 1, marginLeft: -10 },
    face: { width: FACE, height: FACE, borderRadius: FACE / 2, overflow: 'hidden' },
  }),
);
