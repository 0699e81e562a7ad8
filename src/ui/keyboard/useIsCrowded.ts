import { useWindowDimensions } from 'react-native';

import { isFieldFocused } from '@/platform/keyboard';

import { useKeyboardOverlap } from './overlapStore';

/** Below it, the frame around a form leaves no room for the suggestions of a picker. */
const ROOM_FOR_A_FORM = 440;

/** True while the keyboard leaves so little of a small phone that frames give way to the field. */
export function useIsCrowded(): boolean {
  const overlap = useKeyboardOverlap();
  const { height } = useWindowDimensions();
  // A browser's window ends above the keyboard.
  return height - overlap < ROOM_FOR_A_FORM && (overlap > 0 || isFieldFocused());
}
