import { type RefObject, useEffect } from 'react';
import type { ViewInstance } from 'react-native';

import { subscribeKeyboardOverlap } from '@/ui/keyboard/overlapStore';
import { ensureFieldVisible } from '@/ui/keyboard/reveal';

/** Keeps a picker and the space below it above the keyboard. Pass null while the picker isn't in use. */
export function useKeepAboveKeyboard(block: RefObject<ViewInstance | null>, reserveBelow: number | null): void {
  useEffect(() => {
    if (reserveBelow === null) return;
    const reveal = () => {
      ensureFieldVisible(block.current, reserveBelow);
    };
    reveal();
    return subscribeKeyboardOverlap(reveal);
  }, [block, reserveBelow]);
}
