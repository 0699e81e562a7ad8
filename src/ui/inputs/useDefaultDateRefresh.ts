import { useEffect, useState } from 'react';

import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';

/**
 * If a form stays open past midnight, the new day replaces a proposed date, but not a date that the user has chosen.
 */
export function useDefaultDateRefresh(isProposed: boolean, day: string, onChange: (day: string) => void): void {
  const today = useCurrentDay(businessDay);
  const [proposed, setProposed] = useState(today);
  useEffect(() => {
    if (proposed === today) return;
    setProposed(today);
    if (isProposed && day === proposed) onChange(today);
  }, [isProposed, day, onChange, proposed, today]);
}
