import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';

import { scheduleDroppedTextMessage } from '@/ui/keyboard/droppedTexts';

import { droppedTextMessage } from './listTexts';
import type { TypeaheadOption } from './types';
import type { DroppedText } from './useSelectedOptionText';

export function useDroppedTextMessage(chosen: TypeaheadOption | null | undefined, isInFront: () => boolean) {
  const [message, setMessage] = useState('');
  const cancel = useRef<() => void>(undefined);
  /** Id of the option that the form has instead of the dropped text. */
  const leftId = useRef('');
  const chosenId = idOf(chosen);

  const forget = () => {
    cancel.current?.();
    setMessage('');
  };
  const forgetReplaced = useEffectEvent(forget);
  useLayoutEffect(() => {
    if (chosenId !== leftId.current) forgetReplaced();
  }, [chosenId]);
  useEffect(() => () => cancel.current?.(), []);

  return {
    /** Empty if nothing was dropped, or if the form has chosen another option since. */
    message,
    forget,
    tell({ text, left }: DroppedText, isUnknown: boolean) {
      forget();
      leftId.current = idOf(left);
      const show = () => setMessage(droppedTextMessage(text, isUnknown));
      cancel.current = scheduleDroppedTextMessage({ isInFront, show, hide: forget });
    },
  };
}

function idOf(option: TypeaheadOption | null | undefined): string {
  return String(option?.id ?? '');
}
