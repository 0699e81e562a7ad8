import { mergePayFacts, type PayFacts } from '@/records/payroll/payFacts';

import { useWorkforce } from '../EmployeePanelContext';
import { planOfMonth, rosterOfMonth } from './workforceInternals';

const NOTHING: PayFacts = new Map();

/** Pay of all employees in the selected month, from the payroll and the overview cards. */
export function usePayFacts(): PayFacts {
  const plan = useWorkforce((state) => planOfMonth(state)?.facts ?? NOTHING);
  const roster = useWorkforce(rosterOfMonth);
  return mergePayFacts(plan, roster);
}
