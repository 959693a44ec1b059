import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

export interface StarProps {
  /** Stars lit. */
  score?: number;
  /** One star an entry. */
  starArray?: readonly unknown[];
  clickable?: boolean;
  /** Shows the score as text, too. */
  hasScore?: boolean;
  onChangeScore?: (score: number) => void;
}

/** A score as a row of stars; the user gives one when they are clickable. */
export function Star({ score = 0, starArray = [1, 2, 3, 4, 5], clickable, hasScore, onChangeScore }: StarProps) {
  const highest = starArray.length;
  const given = score < 0 || score > highest ? highest : score;
  const [known, setKnown] = useState(given);
  const [shown, setShown] = useState(given);
  // Only a new value from the owner takes the place of what the user has tapped.
  if (given !== known) {
    setKnown(given);
    setShown(given);
  }
  const text = shown ? `${shown}分` : '请打分';
  const choose = (value: number) => {
    setShown(value);
    onChangeScore?.(value);
  };
  const icon = (i: number) => (
    <Icon icon="star" iconActive="star_on" checked={shown > i} size="20" color={theme.textDisabled} />
  );

  return (
    <View
      style={styles.row}
      accessible={!clickable}
      accessibilityRole={clickable ? 'radiogroup' : 'image'}
      accessibilityLabel={clickable ? '评分' : `${shown}分，共${highest}分`}
    >
      {starArray.map((_, i) =>
        clickable ? (
          <Touch
            key={i}
            role="radio"
            accessibilityLabel={`${i + 1}分`}
            aria-checked={shown === i + 1}
            style={[styles.star, styles.touch]}
            onPress={() => choose(i + 1)}
          >
            {icon(i)}
          </Touch>
        ) : (
          <View key={i} style={styles.star}>
            {icon(i)}
          </View>
        ),
      )}
      {hasScore && <Label type="warning" style={styles.text} text={text} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  star: { marginRight: 3 },
  touch: { paddingVertical: (theme.touchSize - 20) / 2 },
  text: { marginLeft: 7 },
});
