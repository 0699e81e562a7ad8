import { useEffect, useState } from 'react';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { hasOwnKeyboard, isFieldFocused } from '@/platform/keyboard';

/** How much room there is beside the talk. */
export type TalkRoom = 'enough' | 'little' | 'none';

/** On a small phone, and where a desk's page is enlarged, other things give way to the talk. */
export function useTalkRoom(): TalkRoom {
  const { height } = useLayoutBreakpoint();
  const [room, setRoom] = useState(() => roomFor(height));
  useEffect(() => {
    // In a phone's browser the window shrinks for the keyboard, and the field that is typed in has to stay.
    if (hasOwnKeyboard() || !isFieldFocused()) setRoom(roomFor(height));
  }, [height]);
  return room;
}

function roomFor(height: number): TalkRoom {
  if (height < 600) return 'none';
  return height < 700 ? 'little' : 'enough';
}
