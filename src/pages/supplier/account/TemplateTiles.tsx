import { StyleSheet, View } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { Label } from '@/kit/Label';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

interface TilesProps {
  entries: readonly { Id: number; Name: string; picture?: string }[];
  chosenId?: number;
  /** How wide a picture is for its height. */
  aspectRatio: number;
  choose: (id: number) => void;
}

/** What a new mall can be made from, as pictures of which one is chosen. */
export const TemplateTiles = ({ entries, chosenId, aspectRatio, choose }: TilesProps) => (
  <View style={styles.tiles} role="radiogroup">
    {entries.map(({ Id, Name, picture }) => (
      <Touch
        key={Id}
        role="radio"
        aria-checked={Id === chosenId}
        aria-label={Name}
        onPress={() => choose(Id)}
        style={styles.tile}
      >
        <ChosenFrame chosen={Id === chosenId} style={styles.frame}>
          <Imager
            resizeMode="cover"
            source={{ uri: picture ? ApiConfig.dtsDomain + picture : '' }}
            style={[styles.picture, { aspectRatio }]}
          />
          <Label size="sm" align="center" style={styles.name} text={Name} />
        </ChosenFrame>
      </Touch>
    ))}
  </View>
);

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', rowGap: theme.cardGap, justifyContent: 'space-between' },
  tile: { width: '48.5%' },
  frame: { backgroundColor: theme.cardColor },
  picture: { width: '100%', backgroundColor: theme.fieldColor },
  name: { paddingVertical: 8, paddingHorizontal: 24 },
});
