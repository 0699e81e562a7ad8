import { useState } from 'react';

/**
 * What a part of the screen was opened for, whatever a later reading of the trips brings. What the phone has kept may
 * be long over: until `isSure`, the newest counts.
 */
export function useOpened<T>(now: T, isSure: boolean): T {
  const [opened, setOpened] = useState<{ readonly now: T } | null>(null);
  if (!opened && isSure) setOpened({ now });
  return opened ? opened.now : now;
}
