import { businessDay } from '@/core/time/businessTime';

import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { dayOfRow } from './paperDay';

/** "All transactions 29/12/2026", below lines of which none has a day: the only one that their file names is that of all. */
export function withDayOfFoot(rows: readonly ExpenseFileRow[], lines: readonly string[]): readonly ExpenseFileRow[] {
  const areUndated = rows.every(({ isUndated }) => isUndated);
  const [day, another] = areUndated ? new Set(lines.flatMap((line) => dayOfRow([line]) ?? [])) : [];
  if (!day || another || day > businessDay()) return rows;
  return rows.map(({ isUndated: _, doubt, ...row }) => ({
    ...row,
    expenseDate: day,
    ...(doubt && doubt !== 'no day' && { doubt }),
  }));
}
