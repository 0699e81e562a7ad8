import { useEffect, useState } from 'react';
import { useStore } from 'zustand';

import { useDesk } from '@/core/desks/useDesk';
import { isWholeMonth } from '@/records/payroll/payrollMonth';

import { createCostMonthDesk, type MonthSource } from './costMonthDesk';

/** Loads a card's figures for the page's month, until the user chooses another one. */
export function useCostMonth(token: string, month: string, source: MonthSource) {
  const [desk] = useState(() => createCostMonthDesk(token, month, source));
  useDesk(desk);
  useEffect(() => {
    if (isWholeMonth(month)) desk.typeMonth(month);
  }, [desk, month]);
  return { desk, ...useStore(desk.store) };
}
