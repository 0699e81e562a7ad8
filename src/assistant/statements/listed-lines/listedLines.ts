import { type CustomerStatementDraft, summed } from '@/assistant/statements/statementDraft';

import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import type {
  CustomerStatementLine,
  StatementPart,
} from '@/records/invoices/customer-statements/customerStatementLines';

export const unnumberedIn = ({ lines }: CustomerStatementDraft) => lines.flatMap(({ unnumbered = [] }) => unnumbered);

/** Trips without an invoice lie with the first line. */
export function withUnnumbered(
  lines: readonly CustomerStatementLine[],
  unnumbered: readonly StatementPart[],
): readonly CustomerStatementLine[] {
  const [first, ...others] = lines.map(({ unnumbered: _, ...line }) => line);
  return first ? [{ ...first, ...(unnumbered.length > 0 && { unnumbered }) }, ...others] : [];
}

/** Beyond all numbers that a list gives to its lines. */
export const WITHOUT_PLACE = 100_000;

/** The lines of the list, and the trips without an invoice among them, each by the number that the list has for it. */
export function entriesIn(draft: CustomerStatementDraft) {
  const entries: readonly (StatementPart & { readonly invoiceNumber?: string })[] = [
    ...draft.lines,
    ...unnumberedIn(draft),
  ];
  return entries.map((entry, at) => ({ entry, line: entry.place ?? WITHOUT_PLACE + at }));
}

export function spokenLines(draft: CustomerStatementDraft): readonly SpokenLine[] {
  return entriesIn(draft).map(({ entry, line }) => {
    const { invoiceNumber, words = '', amountUsd: dollars, amount = dollars ?? 0, truckHint = '', date = '' } = entry;
    const trailer = entry.trailerHint;
    return { line, words, amount, dollars, truck: truckHint, trailer, day: date, number: invoiceNumber };
  });
}

/** The list with these lines, and without what isn't among them. */
export function withLines(
  draft: CustomerStatementDraft,
  lines: readonly CustomerStatementLine[],
): CustomerStatementDraft {
  const rows = draft.result.rows.flatMap((row) => {
    const line = lines.find(({ invoiceNumber }) => invoiceNumber === row.query);
    const { amount: statementAmount, amountUsd: statementAmountUsd, truckHint, date, writtenOn = date } = line ?? {};
    return line
      ? { ...row, statementAmount, statementAmountUsd, statementTruck: truckHint, statementDate: writtenOn }
      : [];
  });
  return { ...draft, lines, result: summed(rows) };
}

/** Trips that have no invoice number of ours. */
export const tripsToNumber = (draft: CustomerStatementDraft): readonly (StatementPart | CustomerStatementLine)[] => [
  ...unnumberedIn(draft),
  ...draft.lines.filter(({ isTheirs }) => isTheirs),
];
