import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useRef } from 'react';
import { AppState } from 'react-native';
import { onCommander } from '@/core/events';
import type { ItemModel } from '@/models/goods/itemModel';
import { keepUp, takeProductNumber, takeSending } from '@/services/cart/listCart';

interface FollowCartProps {
  rows: () => readonly ItemModel[];
  /** Draws the list again. */
  changed: () => void;
}

/** Stands in a list of goods: its rows show what the cart holds, also what another device has put there meanwhile. */
export function FollowCart(props: FollowCartProps): null {
  const list = useRef(props);
  list.current = props;
  const navigation = useContext(NavigationContext);

  useEffect(
    () =>
      onCommander(([name, told]) => {
        const { rows, changed } = list.current;
        if (name === 'refresh_product_number' && takeProductNumber(rows(), told)) changed();
      }),
    [],
  );

  useEffect(() => {
    let isAway = false;
    const look = (isSeen: boolean) => {
      const { rows, changed } = list.current;
      if (isSeen && isAway) {
        // Of these it would hear once the server has taken them.
        if (takeSending(rows())) changed();
        keepUp();
      }
      isAway = !isSeen;
    };
    const app = AppState.addEventListener('change', (now) =>
      look(now === 'active' && navigation?.isFocused() !== false),
    );
    const ends = [
      navigation?.addListener('focus', () => look(true)),
      navigation?.addListener('blur', () => look(false)),
      () => app.remove(),
    ];
    return () => {
      for (const end of ends) end?.();
    };
  }, [navigation]);
  return null;
}
