import { answerFromFile } from '../uploads/fileQuestions';
import { formatDifferentBookedAmount } from './checkedInvoice';
import type { CustomerStatementDraft } from './statementDraft';

/** Answers a question about the open statement. Null if it's about something else. */
export function answerAboutStatement(
  { customerLabel, lines, result, notListed = [] }: CustomerStatementDraft,
  words: string,
): string | null {
  const isInBooks = new Map(
    result.rows.map(({ query, status }) => [query, status === 'posted' || status === 'multiple']),
  );
  const otherAmount = ({ invoiceNumber, amount, amountUsd }: CustomerStatementDraft['lines'][number]) => {
    const [found] =
      result.rows.find(({ query, status }) => query === invoiceNumber && status === 'posted')?.matches ?? [];
    const other = found && formatDifferentBookedAmount(found, { amount, amountUsd });
    return other ? `mfumo ${other}` : undefined;
  };
  const entries = lines.flatMap((line) =>
    (line.parts ?? [line]).map(({ amount, amountUsd, date, truckHint }) => ({
      ...{ name: line.invoiceNumber, isNumber: true, day: date, truck: truckHint },
      ...{ amount: amountUsd ?? amount, currency: amountUsd ? 'USD' : 'TZS' },
      isInBooks: isInBooks.get(line.invoiceNumber) ?? false,
      inBooks: line.parts ? undefined : otherAmount(line),
    })),
  );
  const left = notListed.map(({ number: name, day, owed: amount, currency }) => ({ name, day, amount, currency }));
  return answerFromFile(words, { title: `statement ya ${customerLabel}`, entries, notListed: left });
}
