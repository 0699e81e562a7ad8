import type { JsonRecord } from '@/core/json/jsonRecord';

import { readExpenseDay } from '../expenses/expense';
import { expenseMatchesRegistrationExport, registrationKey } from '../expenses/registrationExport';
import type { RegistrationPeriodRule } from './periodRules';
import {
  registrationNameForTruckOnDate,
  resolveTruckIdFromRow,
  type TruckRegistrationAssignment,
} from './registrationHistory';
import { readInvoiceDateYmd } from './truckOfRow';

const NO_HISTORY: readonly TruckRegistrationAssignment[] = [];

/**
 * Whether a row stands in the export of a registration name: what its truck ran under on the row's day decides, by
 * the history, else by the rules that somebody made. Only where neither knows do the names on the row count.
 */
export function rowBelongsToRegistrationExport(
  row: JsonRecord,
  registrationName: string,
  rules: readonly RegistrationPeriodRule[],
  kind: 'expense' | 'invoice',
  assignments: readonly TruckRegistrationAssignment[] = NO_HISTORY,
): boolean {
  const name = registrationKey(registrationName);
  const truckId = resolveTruckIdFromRow(row, assignments);
  const day = kind === 'expense' ? readExpenseDay(row) : readInvoiceDateYmd(row);
  if (truckId && day) {
    const held = registrationNameForTruckOnDate(truckId, day, assignments);
    if (held !== null) return registrationKey(held) === name;

    const ofTruck = rules.filter((rule) => rule.truckId === truckId);
    const deciding = firstToEnd(ofTruck.filter(({ untilDate }) => untilDate.trim() >= day));
    if (deciding) return registrationKey(deciding.registrationName) === name;
    // The truck had left the name by then, whatever the row still says.
    if (ofTruck.some((rule) => registrationKey(rule.registrationName) === name)) return false;
  }
  return expenseMatchesRegistrationExport(row, name);
}

/** Of several names that a truck had one after another, the row belongs to the first that was still in force. */
function firstToEnd(rules: readonly RegistrationPeriodRule[]): RegistrationPeriodRule | undefined {
  return rules.reduce<RegistrationPeriodRule | undefined>(
    (first, rule) => (first && first.untilDate <= rule.untilDate ? first : rule),
    undefined,
  );
}
