import { useEffect, useState } from 'react';

/** A press may still be on its way. */
const PRESS_MS = 900;

/** Stays true for a while longer: what gives or takes room must not move a button from under a finger. */
export function useOutlasting(value: boolean): boolean {
  const [before, setBefore] = useState(value);
  useEffect(() => {
    if (value) return setBefore(true);
    const timer = setTimeout(() => setBefore(false), PRESS_MS);
    return () => clearTimeout(timer);
  }, [value]);
  return value || before;
}
