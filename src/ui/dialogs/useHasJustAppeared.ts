import { createContext, useEffect, useEffectEvent, useState } from 'react';

import { ignoreEarlyKeys } from '@/platform/ignoreEarlyKeys';

import { repeatedTapListeners } from './ignoreSecondTap';

/** How long new buttons ignore presses. A double press was meant for what was there before. */
const FIRST_MOMENTS_MS = 500;

/** True around buttons that have just appeared and still ignore presses. */
export const JustAppearedContext = createContext(false);

/** True for the first half second. For a question, longer if the user keeps tapping. */
export function useHasJustAppeared(isNotice = false): boolean {
  const [isNew, setNew] = useState(true);
  useEffect(() => {
    if (!isNew) return;
    const begin = () => setTimeout(() => setNew(false), FIRST_MOMENTS_MS);
    let timer = begin();
    if (isNotice) return () => clearTimeout(timer);
    const stop = repeatedTapListeners.add(() => {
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

/** Enter, space and, in a question, Escape only work after the first half second, and not while held down. */
export function useIgnoreEarlyKeys(isQuestion: boolean, isNew: boolean): void {
  const isNewNow = useEffectEvent(() => isNew);
  useEffect(() => ignoreEarlyKeys(isQuestion ? ANSWERS : PRESSES, () => isNewNow()), [isQuestion]);
}
