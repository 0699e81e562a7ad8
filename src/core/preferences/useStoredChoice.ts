import { useCallback, useEffect, useState } from 'react';

import { keyValueStore } from '@/platform/keyValueStore';

/**
 * A choice that is saved on the device for all its users. Define `read` at module level. For null, it returns the
 * default.
 */
export function useStoredChoice<Choice extends string>(
  key: string,
  read: (stored: string | null) => Choice,
): readonly [choice: Choice, choose: (next: Choice) => void] {
  const [stored, setStored] = useState(() => read(null));
  const [chosen, setChosen] = useState<Choice | null>(null);

  useEffect(() => {
    keyValueStore.get(key).then(
      (text) => setStored(read(text)),
      () => {},
    );
  }, [key, read]);

  // `choose` is part of context values, which may change only with the choice.
  const choose = useCallback(
    (next: Choice) => {
      setChosen(next);
      keyValueStore.set(key, next).catch(() => {});
    },
    [key],
  );
  // If the user chooses before the saved choice is loaded, the user's choice counts.
  return [chosen ?? stored, choose];
}
