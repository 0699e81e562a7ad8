import { type Cell, cellText, headingWords } from '@/records/documents/sheetCells';

type Row = readonly Cell[];
export type Column =
  | 'date'
  | 'narration'
  | 'debit'
  | 'credit'
  | 'balance'
  | 'amount'
  /** Beside an amount without a sign: "DR" or "CR". */
  | 'direction'
  /** Of a mobile wallet, which lists what has failed, too. */
  | 'status';
export type Columns = Readonly<Partial<Record<Column, number>>>;
type Headings = readonly (readonly [Column, RegExp])[];

/** How banks head their columns. The first that fits a heading says what its column holds. */
const HEADINGS: Headings = [
  [
    'direction',
    /^(?:(?:dr|debit|d) (?:or )?(?:cr|credit|c)|(?:cr|c) (?:dr|d)|(?:transaction |txn )?(?:type|indicator|sign))$/,
  ],
  ['date', /^(?:(?:transaction|value|posting|posted) )?date$/],
  ['narration', /^(?:description|narration|details|particulars|transaction (?:details|description))$/],
  ['debit', /^(?:debit|withdraw(?:als?)?|money out|paid out|dr|debit amount)$/],
  ['credit', /^(?:credit|deposits?|money in|paid in|cr|credit amount)$/],
  ['balance', /^(?:(?:running|closing|available) )?balance$/],
  ['amount', /^(?:transaction )?amount$/],
  ['status', /\bstatus$/],
];
/** What else they write. It counts where no column has a usual heading. */
const ALSO: Headings = [
  ['balance', /\b(?:balance|salio)\b/],
  ['debit', /\b(?:debits?|dr|withdraw\w*|^out$|kutoa|iliyotoka|imetoka|zilizotoka|matumizi)\b/],
  ['credit', /\b(?:credits?|cr|deposits?|lodge?ments?|^in$|kuweka|iliyoingia|imeingia|zilizoingia|mapato)\b/],
  ['date', /\b(?:date|tarehe|completion time)\b/],
  ['narration', /\b(?:descriptions?|narrations?|narrative|details|particulars|maelezo)\b/],
  ['amount', /\b(?:amount|amt|kiasi)\b/],
  ['narration', /^(?:remarks|reference)$/],
];
const HEADER_ROWS = 25;
const LONGEST_HEADING = 40;

function kindOf(cell: Cell, headings: Headings): Column | undefined {
  const isHeading = !/\d/.test(cellText(cell)) && cellText(cell).length <= LONGEST_HEADING;
  const words = isHeading ? headingWords(cell) : '';
  return words ? headings.find(([, known]) => known.test(words))?.[0] : undefined;
}

/** The first column of each kind. Of several rows of headings, the first one counts most. */
function columnsIn(rows: readonly Row[]): Columns {
  const columns: Partial<Record<Column, number>> = {};
  const cells = rows.flatMap((row) => row.map((cell, at) => ({ at, cell, usual: kindOf(cell, HEADINGS) })));
  for (const { at, usual } of cells) if (usual) columns[usual] ??= at;
  for (const heading of ALSO) {
    const found = cells.find(({ cell, usual }) => !usual && kindOf(cell, [heading]));
    if (found) columns[heading[0]] ??= found.at;
  }
  return columns;
}

function isTable({ date, narration, debit, credit, amount }: Columns): boolean {
  return date !== undefined && narration !== undefined && (debit ?? credit ?? amount) !== undefined;
}

/** Headings may stand in several rows; the last of them ends the head of the sheet. Null where there are none. */
export function findColumns(rows: readonly Row[]): { readonly columns: Columns; readonly headerRow: number } | null {
  const headings = (at: number) => columnsIn([rows[at] ?? [], rows[at - 1] ?? []]);
  const first = rows.slice(0, HEADER_ROWS).findIndex((_, at) => isTable(headings(at)));
  if (first < 0) return null;
  // "Amount" may stand over "Debit" and "Credit".
  const below = rows[first + 1] ?? [];
  const { debit, credit } = below.some((cell) => /\d/.test(cellText(cell))) ? {} : columnsIn([below]);
  if (debit === undefined || credit === undefined) return { columns: headings(first), headerRow: first };
  return { columns: { ...headings(first), debit, credit, amount: undefined }, headerRow: first + 1 };
}

/** The headings again, as on each page. */
export function isHeadingAgain(row: Row, { date }: Columns): boolean {
  const cell = row[date ?? -1];
  return (kindOf(cell, HEADINGS) ?? kindOf(cell, ALSO)) === 'date';
}
