import { useEffect, useState } from 'react';

import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';

/**
 * If a form stays open past midnight, the new day replaces a proposed date, but not a date that the user has chosen.
 * For a field that proposes the current month, pass a `getDefault` that returns it.
 */
export function useDefaultDateRefresh(
  isProposed: boolean,
  day: string,
  onChange: (day: string) => void,
  getDefault = businessDay,
): void {
  const today = useCurrentDay(getDefault);
  const [proposed, setProposed] = useState(today);
  useEffect(() => {
    if (proposed === today) return;
    setProposed(today);
    if (isProposed && day === proposed) onChange(today);
  }, [isProposed, day, onChange, proposed, today]);
}
