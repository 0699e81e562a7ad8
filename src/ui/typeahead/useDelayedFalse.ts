import { useEffect, useState } from 'react';

/** A press that has already begun ends within this time. */
const PRESS_MS = 900;

/**
 * Stays true for a moment after `value` has become false, so that no button moves away from under the user's finger.
 */
export function useDelayedFalse(value: boolean): boolean {
  const [before, setBefore] = useState(value);
  useEffect(() => {
    if (value) return setBefore(true);
    const timer = setTimeout(() => setBefore(false), PRESS_MS);
    return () => clearTimeout(timer);
  }, [value]);
  return value || before;
}
