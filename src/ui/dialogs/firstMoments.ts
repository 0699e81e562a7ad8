import { createContext, useEffect, useEffectEvent, useState } from 'react';

import { onlyMeantKeys } from '@/platform/meantKeys';

const PRESSES = ['Enter', ' '];

/**
 * The second tap of a double tap, and a key that is pressed twice, were meant for what stood there before. A question
 * has to be read first; on a form or a calculator quick hands are at work sooner, and must not lose a digit.
 */
const FIRST_MOMENTS = {
  question: { ms: 500, keys: [...PRESSES, 'Escape'] },
  sheet: { ms: 300, keys: PRESSES },
} as const;

/** True in a window that has just opened: its buttons take no press yet. */
export const FirstMomentsContext = createContext(false);

/** The keys that press a button, or answer a question, do so only after that, and not when they are held down. */
export function useFirstMoments(of: keyof typeof FIRST_MOMENTS): boolean {
  const { ms, keys } = FIRST_MOMENTS[of];
  const [isNew, setNew] = useState(true);
  const isNewNow = useEffectEvent(() => isNew);
  useEffect(() => {
    const timer = setTimeout(() => setNew(false), ms);
    const stopJudging = onlyMeantKeys(keys, () => isNewNow());
    return () => {
      clearTimeout(timer);
      stopJudging();
    };
  }, [ms, keys]);
  return isNew;
}
