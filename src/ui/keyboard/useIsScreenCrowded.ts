import { useWindowDimensions } from 'react-native';

import { isFieldFocused } from '@/platform/keyboard';

import { useKeyboardOverlap } from './overlapStore';

/** With less height than this, a picker's suggestions only fit if everything around the form is hidden. */
const ROOM_FOR_A_FORM = 440;

/** True if the keyboard leaves little room on a small phone. Screens then hide what is around the form. */
export function useIsScreenCrowded(): boolean {
  const overlap = useKeyboardOverlap();
  const { height } = useWindowDimensions();
  // Browsers report no overlap. There, a focused field means that the keyboard is open.
  return height - overlap < ROOM_FOR_A_FORM && (overlap > 0 || isFieldFocused());
}
