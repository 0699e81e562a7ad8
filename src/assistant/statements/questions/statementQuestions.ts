/*
 * Answers questions about the customer statement that lies open. The special readers get the words
 * in turn and the first reply wins; what they all pass over goes to the general questions about
 * files, for which fileOf turns the draft into plain entries. Null means that the statement has no
 * answer. Sums owed are kept apart by currency and are not converted.
 */
import { readRequest } from '@/assistant/requests/readRequest';
import { otherAmountOf } from '@/assistant/statements/invoice-search/checkedInvoice';
import { unnumberedIn } from '@/assistant/statements/listed-lines/listedLines';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { type OpenFile, tellOfFile } from '@/assistant/uploads/questions/fileQuestions';
import { formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { tellComparison } from './comparisonAsked';
import { tellLeftToBook } from './leftToBook';
import { tellPaidInBooks } from './paidInBooks';
import { tellSaidOnList } from './saidOnList';

/**
 * It has no g flag on purpose of use: test would otherwise carry its position from one message
 * into the next.
 */
const OWES =
  /\b(?:wa|a)na(?:baki (?:ku)?)?daiwa\b|\b(?:wa|a)(?:me|ta|na)?baki(?:wa|za)?\s+(?:(?:na\s+)?(?:deni|madeni)\b|na(?=\s+(?:kiasi|(?:dola |shilingi )?ngapi)\b))|\btunawadai\b|\bhawajalip\w+(?=\s+(?:kiasi|ngapi|shilingi|dola)\b)|\b(?:do(?:es)?\s+)?they\s+(?:still\s+)?owe\b/i;
/** They name nobody: the customer of the list is meant. */
const BESIDE_DEBT = new RegExp(
  wrapped`
    \b(?:
      na|ya|je|kwa|ni|sasa|leo|bado|jumla|yote|zote|kiasi|gani|ngapi|shilingi|dola|tzs|usd|dollars?|shillings?|and|so|
      how much|what|in|us|now|still|total|all|do|does|in all|mpaka|hadi|bila|hizi|mpya|until|without|these|new|ones|
      baada|hiyo|hizo|hayo|malipo|after|that|this|those|kwetu|nasi|sisi
    )\b|[^\p{L}]+
  `,
  'giu',
);
const IN_SHILLINGS = /\b(?:shilingi|shillings?|tzs)\b/i;
const IN_DOLLARS = /\b(?:dola|dollars?|usd)\b/i;

/**
 * In "Na kwa shilingi wanadaiwa kiasi gani?" the verb goes first, then the small words, spaces and
 * signs, and nothing is left. A customer's name would stay behind and make this false, so a
 * question about somebody else isn't answered from this list.
 */
export const asksWhatTheyOwe = (words: string) =>
  OWES.test(words) && words.replace(OWES, ' ').replace(BESIDE_DEBT, '') === '';

/** "Na kwa shilingi wanadaiwa kiasi gani?": what the books say that this customer owes, on this list and beside it. */
function tellDebt(draft: CustomerStatementDraft, words: string): string | null {
  const { customerLabel, result, notListed = [], lines, isOfPayments } = draft;
  // Beside a list of payments, nobody has looked for what else is owed.
  if (isOfPayments || lines.every(({ paid, paidInBooks }) => paid || paidInBooks)) return null;
  if (!asksWhatTheyOwe(words)) return null;
  const found = result.rows.flatMap(({ status, matches }) => (status === 'posted' ? matches.slice(0, 1) : []));
  // An invoice counts in one currency only: dollars if any are open, otherwise shillings.
  const listed = found.flatMap(({ invoiceNumber: number, paid, unpaidUsd, unpaidTzs }) => {
    if (paid) return [];
    return unpaidUsd > 0 ? { number, owed: unpaidUsd, currency: 'USD' } : { number, owed: unpaidTzs, currency: 'TZS' };
  });
  // Naming neither currency, or both, makes the two tests equal and keeps both. With "shilingi"
  // alone they differ, and only TZS passes the second test.
  const wanted = ['TZS', 'USD'].filter(
    (currency) =>
      IN_SHILLINGS.test(words) === IN_DOLLARS.test(words) || (currency === 'TZS') === IN_SHILLINGS.test(words),
  );
  // An invoice that is in both lists is counted once, with the values from notListed, as the later
  // entry replaces the earlier one.
  const open = [...new Map([...listed, ...notListed].map((each) => [each.number, each])).values()];
  const sums = wanted.flatMap((currency) => {
    const own = open.filter((each) => each.currency === currency);
    // A currency with nothing open is left out when both are wanted, but one asked for by itself
    // still gets its zero sum.
    if (own.length === 0 && wanted.length > 1) return [];
    return `${currency} ${formatWithCents(own.reduce((sum, { owed }) => sum + owed, 0))}`;
  });
  const texts = open
    .filter(({ currency }) => wanted.includes(currency))
    .map(({ number, owed, currency }) => `• ${number} · ${currency} ${formatWithCents(owed)}`);
  return [`${customerLabel} wanadaiwa kwenye vitabu: ${sums.join(' + ') || '0'}`, ...texts].join('\n');
}

/** The statement that lies open, for questions. */
export function fileOf(draft: CustomerStatementDraft): OpenFile {
  const { customerLabel, lines, result, notListed = [] } = draft;
  // Several matches count as being in the books, too, though otherAmount below compares only with
  // a posted row.
  const isInBooks = new Map(
    result.rows.map(({ query, status }) => [query, status === 'posted' || status === 'multiple']),
  );
  // Used where the list itself gives no truck.
  const truckInBooks = (number: string) => result.rows.find(({ query }) => query === number)?.matches[0]?.truck;
  const otherAmount = ({ invoiceNumber, amount, amountUsd }: CustomerStatementDraft['lines'][number]) => {
    const [found] =
      result.rows.find(({ query, status }) => query === invoiceNumber && status === 'posted')?.matches ?? [];
    const other = found && otherAmountOf(found, { amount, amountUsd });
    return other ? `mfumo ${other}` : undefined;
  };
  // A line with parts becomes one entry for each part, all under the same invoice number. What is
  // owed and what the books say belong to the whole invoice, so parts go without them rather than
  // repeat them.
  const entries = lines.flatMap((line) =>
    (line.parts ?? [line]).map(({ amount, amountUsd, date, truckHint, trailerHint, place }) => ({
      ...{ name: line.invoiceNumber, isNumber: true, words: line.words, line: place },
      ...{ day: date, truck: truckHint ?? truckInBooks(line.invoiceNumber), trailer: trailerHint },
      owed: line.parts ? undefined : line.owedOnList,
      ...{ amount: amountUsd ?? amount, currency: amountUsd ? 'USD' : 'TZS' },
      isInBooks: isInBooks.get(line.invoiceNumber) ?? false,
      inBooks: line.parts ? undefined : otherAmount(line),
    })),
  );
  // As soon as one line states what is still owed, lines without an invoice number count their
  // whole amount as owed. Otherwise they get no owed field at all.
  const tellsPaid = lines.some(({ owedOnList }) => owedOnList !== undefined);
  const withoutInvoice = unnumberedIn(draft).map(
    ({ amount, amountUsd, date, truckHint, trailerHint, place, words: text }) => ({
      ...{ name: 'Bila invoice', words: text, line: place, day: date, truck: truckHint, trailer: trailerHint },
      ...{ amount: amountUsd ?? amount, currency: amountUsd ? 'USD' : 'TZS', isInBooks: false },
      ...(tellsPaid && { owed: amountUsd ?? amount }),
    }),
  );
  const left = notListed.map(({ number: name, day, owed: amount, currency }) => ({ name, day, amount, currency }));
  return {
    title: `statement ya ${customerLabel}`,
    listsInvoices: true,
    entries: [...entries, ...withoutInvoice],
    notListed: left,
  };
}

/** What a question asks of the statement that lies open. */
export function tellOf(draft: CustomerStatementDraft, words: string): string | null {
  // Order matters, as a reader is asked only if those before it returned null: a question that
  // both tellDebt and tellPaidInBooks could take goes to tellDebt.
  const settled =
    tellSaidOnList(words, draft) ??
    tellLeftToBook(words, draft) ??
    tellDebt(draft, words) ??
    tellComparison(words, draft) ??
    tellPaidInBooks(draft, words);
  if (settled) return settled;
  // No list tells where a truck is now, or who drives it.
  const { says } = readRequest(words);
  if (says.has('where') || says.has('drivers')) return null;
  // Beside what this list has, the books tell all that they owe.
  if (asksWhatTheyOwe(words)) return null;
  return tellOfFile(words, fileOf(draft));
}
