import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';

import { createTurns } from '@/core/actions/turns';
import { keyValueStore } from '@/platform/keyValueStore';

const TYPED = 'qim_assistant_typed';
const inTurn = createTurns();

/** What is typed and not sent yet, also after the page was loaded anew. */
export function useTypedText(owner: string): readonly [string, Dispatch<SetStateAction<string>>] {
  const key = `${TYPED}:${owner}`;
  const [typed, setTyped] = useState('');
  const [readKey, setReadKey] = useState('');
  useEffect(() => {
    let isHere = true;
    const read = async () => {
      const stored = await inTurn(() => keyValueStore.get(key)).catch(() => null);
      if (!isHere) return;
      setTyped((now) => now || (stored ?? ''));
      setReadKey(key);
    };
    void read();
    return () => {
      isHere = false;
    };
  }, [key]);
  useEffect(() => {
    if (readKey === key) inTurn(() => keyValueStore.set(key, typed)).catch(() => {});
  }, [readKey, key, typed]);
  return [typed, setTyped];
}
