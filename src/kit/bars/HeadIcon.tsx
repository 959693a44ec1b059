import { StyleSheet } from 'react-native';
import { NavigateHelper, withLogin } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { Badge } from '@/kit/Badge';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

interface HeadIconProps {
  icon: IconName;
  name: string;
  link: PageLink;
  /** Behind it something is new. */
  hasDot?: boolean;
  /** The head is white, not red. */
  onWhite?: boolean;
}

/** An icon in the head of a home page that opens a page of the user's own. */
export const HeadIcon = ({ icon, name, link, hasDot, onWhite }: HeadIconProps) => (
  <Touch aria-label={name} reach={10} onPress={() => withLogin(() => NavigateHelper.follow(link))}>
    <Icon icon={icon} size={24} color={onWhite ? theme.textColor : theme.textInverse} />
    {hasDot ? <Badge type="dot" style={onWhite ? styles.place : [styles.place, styles.dot]} /> : null}
  </Touch>
);

/** The way to the messages; it says when there are new ones. */
export const MessagesIcon = ({ hasNew, onWhite }: { hasNew: boolean; onWhite?: boolean }) => (
  <HeadIcon
    icon="icon_news"
    name={hasNew ? '消息，有未读' : '消息'}
    link={['MessageList']}
    hasDot={hasNew}
    onWhite={onWhite}
  />
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    place: { position: 'absolute', top: -3, right: -3 },
    dot: {
      width: 11,
      height: 11,
      borderRadius: 6,
      borderWidth: 2,
      borderColor: theme.primaryColor,
      backgroundColor: theme.textInverse,
    },
  }),
);
