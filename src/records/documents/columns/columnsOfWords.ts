import { isOfFunds } from '@/records/documents/own-accounts/paidOnPaper';
import { cellAmount, cellText, isNothing, saysSum } from '@/records/documents/sheets/sheetCells';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';
import { costKindIn } from '@/records/expenses/costKind';
import { type Columns, countsLitres, ownHeadings, type Row } from './columnHeadings';

const KIND_OF_PAPER =
  /^(?:inv(?:oice)?|bill|(?:credit|debit)(?: ?note)?|[cd]r?n|pmt|payment|rct|receipt|jnl|journal|ankara|risiti)\.?$/i;

/** "B2C", "Merchant": beside such a type of payment, another column says what was paid for. */
function withReasons(columns: Columns, headings: Row, below: SheetGrid, typed: readonly string[]): Columns {
  if (columns.type === undefined || columns.description !== undefined || typed.some(costKindIn)) return columns;
  const [reasons] = headings
    .map((heading, at) => ({
      at: cellText(heading) && !Object.values(columns).includes(at) ? at : -1,
      told: below.filter((row) => costKindIn(cellText(row[at])) !== null).length,
    }))
    .filter(({ at, told }) => at >= 0 && told > 0)
    .toSorted((one, other) => other.told - one.told);
  return reasons ? { ...columns, description: reasons.at } : columns;
}

/** Under "Nini" or "For": the first column in which each line has a kind of cost. "Type" may head those of papers. */
export function withTypes(headed: Columns, headings: Row, below: SheetGrid): Columns {
  const typed = below.map((row) => cellText(row[headed.type ?? -1])).filter((text) => text && !saysSum(text));
  const areOfPapers = typed.length > 0 && typed.every((text) => KIND_OF_PAPER.test(text));
  const columns: Columns = areOfPapers ? { ...headed, type: undefined } : withReasons(headed, headings, below, typed);
  if (columns.type !== undefined || columns.description !== undefined) return columns;
  const type = headings.findIndex((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter((text) => text && !saysSum(text));
    const areKinds = cells.length > 2 && cells.every((text) => costKindIn(text) !== null);
    return cellText(heading) !== '' && areKinds && !Object.values(columns).includes(at);
  });
  return type < 0 ? columns : { ...columns, type };
}

const PERSON = /\b(?:driver|dereva|name|jina|by|signature|sahihi)\b|^(?:ali|ame)(?!\w*(?:cho|vyo)\w)/;

/** "T229DFC clutch kit" says more than its truck. */
const WHAT_FOR = /^(?:items?|vitu|kitu|matumizi|gharama|expenses?|expenditure|costs?|purpose|kazi|what)\b/;
const PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/gi;

/** "Maelezo" may head a remark on one line, beside "Matumizi", which tells what each of them is. */
function withWordsOfAll(columns: Columns, headings: Row, below: SheetGrid): Columns {
  const { description, total, foreign } = columns;
  const lines = below.filter(
    (row) => [total, foreign].some((at) => cellAmount(row[at ?? -1]) > 0) && !row.some(saysSum),
  );
  const toldIn = (at: number) => lines.filter((row) => /\p{L}{3}/u.test(cellText(row[at]))).length;
  if (description === undefined || columns.type !== undefined || toldIn(description) * 2 > lines.length) return columns;
  const other = ownHeadings(headings).find(
    ({ at, words }) =>
      !Object.values(columns).includes(at) && WHAT_FOR.test(words) && toldIn(at) * 4 >= lines.length * 3,
  );
  return lines.length > 0 && other ? { ...columns, description: other.at } : columns;
}

/** It names what has paid, and no cost. */
export const HOLDS_MONEY = /\b(?:petty|cash|float|till)\b/i;

/** Under any other heading, the longest texts say what each line is. */
export function withDescription(columns: Columns, headings: Row, below: SheetGrid): Columns {
  const { description, type } = withWordsOfAll(columns, headings, below);
  if (description !== columns.description) return { ...columns, description };
  if (description !== undefined || type !== undefined || countsLitres(columns, headings)) return columns;
  // "Prepared by the duty agent" stands alone below them, and "VAT in total" with its amount.
  const filled = below.map((row) => row.filter((cell) => cellText(cell)).length);
  const least = Math.max(2, Math.max(...filled) / 2);
  const lines = below.filter((_, at) => (filled[at] ?? 0) >= least);
  const lettersIn = (at: number) =>
    lines.reduce(
      (sum, row) =>
        sum +
        (saysSum(row[at]) || isNothing(row[at]) || isOfFunds(cellText(row[at])) || HOLDS_MONEY.test(cellText(row[at]))
          ? 0
          : cellText(row[at])
              .replace(PLATE, ' ')
              .replace(/[^a-z]/gi, '').length),
      0,
    );
  // "Cost" above words, beside an amount, is what it was for.
  const isCost = (words: string) => /^(?:costs?|gharama|expenditure)$/.test(words);
  const [longest] = ownHeadings(headings)
    .filter(({ at, words }) => words && !Object.values(columns).includes(at) && !PERSON.test(words))
    .map(({ at, words }) => ({ at, letters: lettersIn(at), isCost: isCost(words) }))
    .toSorted((a, b) => Number(b.isCost && b.letters > 0) - Number(a.isCost && a.letters > 0) || b.letters - a.letters);
  return longest && longest.letters > 0 ? { ...columns, description: longest.at } : columns;
}
