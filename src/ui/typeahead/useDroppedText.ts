import { useEffect, useRef, useState } from 'react';

import { scheduleDroppedTextMessage } from '@/ui/keyboard/droppedTexts';

import { droppedTextMessage } from './listTexts';
import type { TypeaheadOption } from './types';
import type { DroppedText } from './useChosenText';

interface Told {
  readonly message: string;
  readonly left: TypeaheadOption | null;
}

export function useDroppedText(chosen: TypeaheadOption | null | undefined) {
  const [told, setTold] = useState<Told | null>(null);
  const cancel = useRef<() => void>(undefined);
  useEffect(() => () => cancel.current?.(), []);

  const forget = () => {
    cancel.current?.();
    setTold(null);
  };
  return {
    /** Empty if nothing was dropped, or if the form has chosen another option since. */
    message: told && idOf(told.left) === idOf(chosen) ? told.message : '',
    forget,
    tell({ text, left }: DroppedText, isUnknown: boolean) {
      forget();
      const message = droppedTextMessage(text, isUnknown);
      cancel.current = scheduleDroppedTextMessage(() => setTold({ message, left }), forget);
    },
  };
}

function idOf(option: TypeaheadOption | null | undefined): string {
  return String(option?.id ?? '');
}
