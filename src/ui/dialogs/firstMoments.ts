import { createContext, useEffect, useEffectEvent, useState } from 'react';

import { onlyMeantKeys } from '@/platform/meantKeys';

/** The second tap of a double tap, and a key that is pressed twice, were meant for what stood there before. */
const FIRST_MOMENTS_MS = 500;

/** True in a window that has just opened: its buttons take no press yet. */
export const FirstMomentsContext = createContext(false);

/** `keys` answer only when they are pressed after that, and not when they are held down. */
export function useFirstMoments(keys: readonly string[]): boolean {
  const [isNew, setNew] = useState(true);
  const isNewNow = useEffectEvent(() => isNew);
  useEffect(() => {
    const timer = setTimeout(() => setNew(false), FIRST_MOMENTS_MS);
    const stopJudging = onlyMeantKeys(keys, () => isNewNow());
    return () => {
      clearTimeout(timer);
      stopJudging();
    };
  }, [keys]);
  return isNew;
}
