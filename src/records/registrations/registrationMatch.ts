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
 * Whether a row belongs in the export of a registration name. The truck's name on that day decides, by its history or
 * else by the users' rules. If neither has it, the names on the row count.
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
    // The truck had left this name by then, even if the row still has it.
    if (ofTruck.some((rule) => registrationKey(rule.registrationName) === name)) return false;
  }
  return expenseMatchesRegistrationExport(row, name);
}

/** If a truck had several names, the rule that ends first has the name of that day. */
function firstToEnd(rules: readonly RegistrationPeriodRule[]): RegistrationPeriodRule | undefined {
  return rules.reduce<RegistrationPeriodRule | undefined>(
    (first, rule) => (first && first.untilDate <= rule.untilDate ? first : rule),
    undefined,
  );
}
