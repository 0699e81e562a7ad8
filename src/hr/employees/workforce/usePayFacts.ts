import { mergePayFacts, type PayFacts } from '@/records/payroll/payFacts';

import { useWorkforceState } from '../EmployeePanelContext';
import { findControlMonthRoster, findLoadedMonthPlan } from './workforceInternals';

const NOTHING: PayFacts = new Map();

/** Pay of all employees in the selected month, from the payroll and the overview cards. */
export function usePayFacts(): PayFacts {
  const plan = useWorkforceState((state) => findLoadedMonthPlan(state)?.facts ?? NOTHING);
  const roster = useWorkforceState(findControlMonthRoster);
  return mergePayFacts(plan, roster);
}
