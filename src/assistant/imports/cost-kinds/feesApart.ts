import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

const FEES = 'Makato ya muamala';

const provenFee = ({ isFeeProven, bankFee = 0 }: ExpenseFileRow) => (isFeeProven ? bankFee : 0);
const withoutFee = (line: ExpenseFileRow): ExpenseFileRow =>
  line.isFeeProven ? { ...line, bankFee: undefined, isFeeProven: undefined } : line;

/** What the balance of a till or a wallet has fallen by beside its costs is a cost of its own, one for each day. */
export function withFeesApart(lines: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const days = new Set(lines.flatMap((line) => (provenFee(line) > 0 ? line.expenseDate : [])));
  const last = Math.max(...lines.map(({ rowIndex }) => rowIndex));
  const fees = [...days].map((day, at): ExpenseFileRow => {
    const ofDay = lines.filter(({ expenseDate }) => expenseDate === day);
    const total = ofDay.reduce((sum, line) => sum + provenFee(line), 0);
    const { letterhead, paidFrom } = ofDay[0] ?? {};
    return {
      ...{ rowIndex: last + 1 + at, expenseDate: day, description: FEES, expenseTypeName: FEES },
      ...{ qty: 1, unitPrice: total, total, routeHint: '', truckHint: '', supplierName: '', letterhead, paidFrom },
    };
  });
  return [...lines.map(withoutFee), ...fees];
}

/** On the statement of a seller, it is a part of what he has charged. */
export const withFeesWithin = (lines: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] =>
  lines.map((line) => {
    const total = line.total + provenFee(line);
    return line.isFeeProven ? { ...withoutFee(line), qty: 1, unitPrice: total, total } : line;
  });
