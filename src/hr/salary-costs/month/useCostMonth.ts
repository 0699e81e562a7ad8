import { useEffect, useState } from 'react';
import { useStore } from 'zustand';

import { useAutoReload } from '@/core/view-models/useAutoReload';
import { isWholeMonth } from '@/records/payroll/payrollMonth';

import { createCostMonthViewModel, type MonthSource } from './costMonthViewModel';

/** Loads a card's figures for the page's month, until the user chooses another one. */
export function useCostMonth(token: string, month: string, source: MonthSource) {
  const [viewModel] = useState(() => createCostMonthViewModel(token, month, source));
  useAutoReload(viewModel);
  useEffect(() => {
    if (isWholeMonth(month)) viewModel.typeMonth(month);
  }, [viewModel, month]);
  return { viewModel, ...useStore(viewModel.store) };
}
