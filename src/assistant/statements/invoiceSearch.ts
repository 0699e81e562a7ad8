import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { fetchInvoicesListPaged } from '@/core/server-calls/pagedLists';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { coreInvoiceNumber, findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';

export type OnSearchProgress = (done: number, all: number) => void;

export interface FoundInvoices {
  readonly rows: readonly JsonRecord[];
  /** Numbers that weren't found because their search failed or was incomplete. */
  readonly notChecked: readonly string[];
}

/** A search text, and the numbers that it may find. */
interface Search {
  readonly text: string;
  readonly numbers: readonly string[];
}

interface Searched extends Search {
  readonly rows: readonly JsonRecord[];
  readonly isComplete: boolean;
}

const AT_ONCE = 3;
const ID = fieldList('id', 'invoice_id');

async function search({ text, numbers }: Search, token: string): Promise<Searched> {
  try {
    const { rows, complete } = await fetchInvoicesListPaged(token, { search: text, maxPages: 2, priority: true });
    return { text, numbers, rows, isComplete: complete };
  } catch {
    return { text, numbers, rows: [], isComplete: false };
  }
}

async function searchAll(
  searches: readonly Search[],
  token: string,
  onDone: (numbers: number) => void,
): Promise<readonly Searched[]> {
  const done: Searched[] = [];
  while (done.length < searches.length) {
    const group = searches.slice(done.length, done.length + AT_ONCE);
    done.push(...(await Promise.all(group.map((each) => search(each, token)))));
    onDone(done.flatMap(({ numbers }) => numbers).length);
  }
  return done;
}

export async function searchInvoices(texts: readonly string[], token: string): Promise<readonly JsonRecord[]> {
  const searches = [...new Set(texts)].filter(Boolean).map((text) => ({ text, numbers: [] }));
  return (await searchAll(searches, token, () => undefined)).flatMap(({ rows }) => rows);
}

/** "HL-004" finds both "HL-0041" and "HL-0042". */
function searchesForSeveral(numbers: readonly string[]): readonly Search[] {
  const byStem = new Map<string, string[]>();
  for (const number of numbers) {
    const stem = /^(.{3,}\d)\d$/.exec(coreInvoiceNumber(number))?.[1];
    if (stem) byStem.set(stem, [...(byStem.get(stem) ?? []), number]);
  }
  return [...byStem].map(([text, of]) => ({ text, numbers: of })).filter((each) => each.numbers.length > 1);
}

function isPartOfNumber({ text, rows }: Searched): boolean {
  return rows.some((row) => {
    const number = readInvoiceNumber(row).toLowerCase();
    return number !== text.toLowerCase() && number.includes(text.toLowerCase());
  });
}

/** Uses the server's search, because a company has many thousands of invoices. */
export async function lookupInvoicesForStatementNumbers(
  token: string,
  numbers: readonly string[],
  onProgress?: OnSearchProgress,
): Promise<FoundInvoices> {
  const wanted = [...new Set(numbers.map((number) => number.trim()).filter(Boolean))];
  const tell = (done: number) => onProgress?.(done, wanted.length);
  const together = await searchAll(searchesForSeveral(wanted), token, tell);
  // An empty result only proves something on servers that also find parts of numbers.
  const decided = together.some(isPartOfNumber) ? together.filter(({ isComplete }) => isComplete) : [];
  const known = new Set(decided.flatMap((each) => each.numbers));
  const alone = await searchAll(
    wanted
      .filter((number) => !known.has(number))
      // Without leading zeros, a number also finds invoices that have more or fewer of them.
      .map((number) => ({ text: coreInvoiceNumber(number) || number, numbers: [number] })),
    token,
    (done) => tell(known.size + done),
  );
  const seen = new Set<string>();
  const rows = [...decided, ...alone]
    .flatMap((each) => each.rows)
    .filter((row) => {
      const id = firstPresentText(row, ID);
      const isNew = !id || !seen.has(id);
      seen.add(id);
      return isNew;
    });
  const notChecked = alone
    .filter((each) => !each.isComplete)
    .flatMap((each) => each.numbers)
    .filter((number) => findInvoicesByNumberQueryStrict(rows, number).length === 0);
  return { rows, notChecked };
}
