import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { inCurrency, type RecordList, rowsOf } from '@/assistant/answers/records/recordList';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import type { Meaning } from '@/assistant/requests/meanings';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { wrapped } from '@/core/text/wrapped';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { type FileEntry, summedUp } from './fileEntries';
import type { OpenFile } from './fileQuestions';
import { isBesideNames } from './linesAskedFor';

/** "Hapo", "humu", "kwenye hii": whatever else may be asked so, the file that lies open is meant. */
const HERE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      hapo|hapa|hum[ou]|here|(?:kwenye|katika|on|in)\s+(?:h(?:ii|iyo|izi|izo)|this|these|that|it)(?!\p{L})(?!\s+(?:safari|trip|gari|truck))|
      (?:orodha|list|faili|file|statement|karatasi|sheet)
    )(?!\p{L})
  `,
  'iu',
);
export const pointsAtFile = (words: string) => HERE.test(words);

type CostType = (typeof COST_TYPES)[number];
const KIND_OF: Readonly<Record<CostType, CostKind>> = {
  ...{ diesel: 'fuel', tyres: 'tyres', parking: 'parking', toll: 'toll', repair: 'repair', spares: 'spares' },
  ...{ escort: 'escort', allowance: 'allowance', atBorder: 'border' },
};
const textOf = ({ name, words = '' }: FileEntry) => `${name} ${words}`;
/** Is a line of that kind of cost, by what it is booked as, or else by its words? What the office eats is no driver's allowance. */
export const isOfKind =
  (kind: CostKind) =>
  (entry: FileEntry): boolean =>
    (kind === 'fuel' && entry.litres !== undefined) ||
    (!(kind === 'allowance' && entry.truck === '') &&
      (costKindIn(entry.kind ?? '') ?? costKindIn(textOf(entry))) === kind);

/** What may be said beside what chooses lines: each of them tells it. */
const OF_ANY: readonly Meaning[] = [
  ...(['amount', 'count', 'which', 'that', 'who', 'payments', 'movements', 'expenses', 'when', 'received'] as const),
  ...(['paidOut', 'wentOut', 'took', 'paid', 'statement', 'file', 'report', 'trucks', 'drivers'] as const),
];

/** The lines of a file, as any list of records. */
const listOf = ({ entries }: OpenFile): RecordList<FileEntry> => ({
  ...{ title: '', moduleId: '' },
  read: () => Promise.resolve(entries),
  only: [Object.fromEntries(COST_TYPES.map((type) => [type, ['', isOfKind(KIND_OF[type])] as const]))],
  of: { truck: (entry) => [entry.truck ?? '', entry.trailer ?? '', ...platesIn(textOf(entry))] },
  dayOf: ({ day = '' }) => day,
  moneyOf: ({ amount = 0, currency }) => inCurrency(Math.abs(amount), currency),
  lineOf: textOf,
  cellsOf: () => ({}),
});

/** What a question calls its lines; null where it says anything that no line tells. */
function asked({ words, says, names, plates, numbers, periods, limit, currency, left }: ReadRequest) {
  const [period, another] = periods;
  const kinds = [...says].filter((said) => !OF_ANY.includes(said));
  // "Tuna hela ngapi kwao?" asks of no line, and "hela iliyoenda Nuru hapo" does.
  const isOfLines = kinds.every(
    (said) => COST_TYPES.some((type) => type === said) || (said === 'money' && pointsAtFile(words)),
  );
  if (!isOfLines || another) return null;
  const called = [...numbers, ...names.map(({ from, to }) => words.slice(from, to)), ...left].join(' ').toLowerCase();
  const search = (called.match(/[\p{L}\d]+/gu) ?? []).filter((word) => !isBesideNames(word) && !pointsAtFile(word));
  const chosenBy = [kinds, plates, search, limit ? [limit] : []].filter(({ length }) => length > 0).length;
  return { rows: { says: [...says], names: [], plates, period, limit, currency, search } as AskedRecords, chosenBy };
}

/** "This month" is more than a file of three days. */
export const isWiderThan = ({ entries }: OpenFile, { periods }: ReadRequest) =>
  periods.some(({ from, to }) => from !== to && !entries.some(({ day }) => day && day <= from));

/** What the lines come to that a question chooses, as it would among the company's records. Null where they aren't meant. */
export async function tellOfLines(read: ReadRequest, file: OpenFile): Promise<string | null> {
  const isHere = pointsAtFile(read.words);
  // What is paid of an invoice, only a list of them tells.
  const isOfInvoice = read.numbers.length > 0 && !file.listsInvoices && !isHere;
  const meant = isOfInvoice || namesLineNumber(read.words) ? null : asked(read);
  // Whatever was asked since, "Makambako parking" is the line that has both.
  const isMeant = isHere || (meant && meant.chosenBy > (file.isSpokenOf === false ? 1 : 0) && !isWiderThan(file, read));
  const asksSum = read.says.has('amount') || read.says.has('count');
  if (!meant || !isMeant || (meant.chosenBy === 0 && !asksSum)) return null;
  const list = listOf(file);
  const found = await rowsOf(list, '', meant.rows);
  // "PAYE ya mwezi wa 11" was paid in December.
  const isOtherDay = found.length === 0 && isHere && meant.chosenBy > 0;
  const lines = isOtherDay ? await rowsOf(list, '', { ...meant.rows, period: undefined }) : found;
  if (lines.length > 0) return summedUp(`Kwenye ${file.title}`, lines);
  return isOtherDay && read.left.length === 0 ? `Kwenye ${file.title}: hakuna.` : null;
}
