import { useState } from 'react';

/**
 * Keeps the value that a part of the screen was opened with, even if newer trips are loaded. Until `isSure`, the newest
 * value is returned.
 */
export function useValueAtOpening<T>(now: T, isSure: boolean): T {
  const [opened, setOpened] = useState<{ readonly now: T } | null>(null);
  if (!opened && isSure) setOpened({ now });
  return opened ? opened.now : now;
}
