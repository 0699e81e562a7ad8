import { createContext, useEffect, useEffectEvent, useState } from 'react';

import { onlyMeantKeys } from '@/platform/meantKeys';

import { furtherTaps } from './secondTaps';

/** The second tap of a double tap, and a key that is pressed twice, were meant for what stood there before. */
const FIRST_MOMENTS_MS = 500;

/** True around buttons that have just appeared: they take no press yet. */
export const FirstMomentsContext = createContext(false);

/** A notice has nothing to decide: unlike a question, it doesn't wait longer for somebody who goes on tapping. */
export function useFirstMoments(isNotice = false): boolean {
  const [isNew, setNew] = useState(true);
  useEffect(() => {
    if (!isNew) return;
    const begin = () => setTimeout(() => setNew(false), FIRST_MOMENTS_MS);
    let timer = begin();
    if (isNotice) return () => clearTimeout(timer);
    const stop = furtherTaps.add(() => {
      clearTimeout(timer);
      timer = begin();
    });
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [isNew, isNotice]);
  return isNew;
}

const PRESSES = ['Enter', ' '];
const ANSWERS = [...PRESSES, 'Escape'];

/** The keys that press a button, or answer a question, do so only after the first moments, not when held down. */
export function useMeantKeys(isQuestion: boolean, isNew: boolean): void {
  const isNewNow = useEffectEvent(() => isNew);
  useEffect(() => onlyMeantKeys(isQuestion ? ANSWERS : PRESSES, () => isNewNow()), [isQuestion]);
}
