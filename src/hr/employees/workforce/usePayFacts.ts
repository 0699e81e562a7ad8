import { mergePayFacts, type PayFacts } from '@/records/payroll/payFacts';

import { useWorkforce } from '../EmployeePanelContext';
import { planOfMonth, rosterOfMonth } from './workforceRoom';

const NOTHING: PayFacts = new Map();

/** What is known of everybody's pay in the month on view. */
export function usePayFacts(): PayFacts {
  const plan = useWorkforce((state) => planOfMonth(state)?.facts ?? NOTHING);
  const roster = useWorkforce(rosterOfMonth);
  return mergePayFacts(plan, roster);
}
