import { useCallback, useEffect, useState } from 'react';

import { keyValueStore } from '@/platform/keyValueStore';

/**
 * A choice that the device keeps, whoever signs in. `read` stands at module level and also says what holds
 * while nothing was chosen.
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

  // Goes into contexts, whose value may change only with the choice.
  const choose = useCallback(
    (next: Choice) => {
      setChosen(next);
      keyValueStore.set(key, next).catch(() => {});
    },
    [key],
  );
  // A choice made before the stored one has been read is the newer one.
  return [chosen ?? stored, choose];
}
