import { useEffect, useState } from 'react';
import { useStore } from 'zustand';

import { useAutoReload } from '@/core/view-models/useAutoReload';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';

import { createMonthFiguresViewModel, type MonthFiguresSource } from './monthFiguresViewModel';

/** Loads a card's figures for the page's month, until the user chooses another one. */
export function useMonthFigures(token: string, month: string, source: MonthFiguresSource) {
  const [viewModel] = useState(() => createMonthFiguresViewModel(token, month, source));
  useAutoReload(viewModel);
  useEffect(() => {
    if (isCompleteMonth(month)) viewModel.typeMonth(month);
  }, [viewModel, month]);
  return { viewModel, ...useStore(viewModel.store) };
}
