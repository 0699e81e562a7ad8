import { useEffect, useState } from 'react';

import { businessDay } from '@/core/time/businessTime';
import { useDay } from '@/core/time/useDay';

/** A day that a form proposes is the company's today, also after a night on the screen; another one stays. */
export function useProposedDay(isProposed: boolean, day: string, onChange: (day: string) => void): void {
  const today = useDay(businessDay);
  const [proposed, setProposed] = useState(today);
  useEffect(() => {
    if (proposed === today) return;
    setProposed(today);
    if (isProposed && day === proposed) onChange(today);
  }, [isProposed, day, onChange, proposed, today]);
}
