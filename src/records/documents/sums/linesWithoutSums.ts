import { currencyPlacesIn, withoutCurrencies } from '@/core/money/namedCurrency';
import type { Column, Columns } from '@/records/documents/columns/columnHeadings';
import {
  isNoPayment,
  isPostedStatusInFile,
  isRefusedInFile,
  tellOutcomes,
} from '@/records/documents/columns/lineStatus';
import { amountOf, isNear, sectionIn, wordsOf } from '@/records/documents/columns/rowWords';
import type { TableLine } from '@/records/documents/cost-tables/expenseTables';
import type { Row } from '@/records/documents/cost-tables/tableFacts';
import { IS_FLOAT } from '@/records/documents/expenseFileRow';
import { cellAmount, cellText, currencyIn, saysSum } from '@/records/documents/sheets/sheetCells';
import { dayReader } from '@/records/documents/sheets/sheetDays';
import { costKindIn } from '@/records/expenses/costKind';
import { type AmountRow, isSame, sumOf } from './expenseSums';
import { type SettledRow, settleRows } from './sheetFoot';

/** A line, and the row that it was read from. */
export interface Read extends TableLine {
  readonly row: Row;
  readonly hasOwnFacts: boolean;
}

const SAYS_TOTAL = /^(?:sub\W*)?(?:jumla|totals?)\b(?: (?:ya|for|of)\b)?/i;

/** "Mkuki Energies", below what was bought there, or "TYRES" with what the lines below it come to */
function sectionsOfSums(read: readonly Read[], isSum: (at: number) => boolean): (at: number) => string {
  const sums = read.flatMap(({ row }, at) => (isSum(at) ? { at, words: sectionIn(row) } : []));
  return (at) => {
    const above = sums.findLast((sum) => sum.at < at)?.words ?? '';
    const below = sums.find((sum) => sum.at > at)?.words ?? '';
    const name = SAYS_TOTAL.test(below) ? sectionIn([below.replace(SAYS_TOTAL, '').trim()]) : '';
    return name.includes(' ') ? name : SAYS_TOTAL.test(above) ? '' : above;
  };
}

const isInShillings = ({ currency = 'TZS' }: Read) => currency === 'TZS';

/** "USD 1,020", below lines in dollars and in shillings: nothing but a currency, and as much as its lines. */
function withoutForeignSums(read: readonly Read[]): readonly Read[] {
  if (!read.some(isInShillings)) return read;
  return read.filter((each, at) => {
    const { day, row, total, currency, hasOwnFacts } = each;
    const isNamed = /\p{L}/u.test(withoutCurrencies(wordsOf(row)));
    if (isInShillings(each) || day !== null || hasOwnFacts || isNamed) return true;
    const above = read.slice(0, at).filter((line) => line.currency === currency);
    return above.length === 0 || !isSame(total, sumOf(above));
  });
}

/** Of "USD 1,140 + TZS 1,694,000", the shillings are the larger figure. */
function statedInShillings({ row, text }: Read): number | null {
  const total = text('total');
  if (!row.some(saysSum) || currencyPlacesIn(total).length < 2) return null;
  return Math.max(...(total.match(/\d[\d,.]*/g) ?? []).map((figure) => cellAmount(figure)));
}

const isNotPaid = (cell: Row[number]) => isNoPayment(cellText(cell)) || isRefusedInFile(cell);
const isDone = (cell: Row[number]) => isPostedStatusInFile(cell) || tellOutcomes([cell]);
const UNPAID: SettledRow = { is: 'cost', isUnproven: false, total: 0, isShared: false };
const unprovenIn = (rows: readonly (SettledRow | null)[]) =>
  rows.reduce((sum, row) => sum + (row ? Number(row.is !== 'cost') + Number(row.isUnproven) : 0), 0);
const costsIn = (rows: readonly (SettledRow | null)[]) => rows.filter(Boolean).length;

/** Leaves out what sums up others, and says which lines may do so. */
export function withoutSums(
  lines: readonly Read[],
  columns: Columns,
  headings: Row,
  costs: readonly number[],
  [above, balances]: readonly [readonly number[], readonly number[]],
): readonly TableLine[] {
  const width = Math.max(...Object.values(columns).flatMap((at) => (at === undefined ? [] : at + 1)));
  const read = withoutForeignSums(lines);
  // A sum in shillings counts no dollars.
  const areMixed = read.some(isInShillings);
  // Nor does one of what was spent count the advance.
  const isBeside = (line: Read) =>
    (areMixed && !isInShillings(line)) || (line.total < 0 && line.row.some((cell) => IS_FLOAT.test(cellText(cell))));
  const counted = (line: Read) => statedInShillings(line) ?? (isBeside(line) ? 0 : line.total);
  const textsIn = ({ row }: Read) => row.filter((cell) => /\p{L}/u.test(cellText(cell))).length;
  const lastWhole = read.findLastIndex((line) => textsIn(line) > 1);
  const areWhole = lastWhole > 0 && read.slice(0, lastWhole).every((line) => textsIn(line) > 1);
  // "Completed 6", alone under "Receipt", below lines that have a name and a status as well, is no number.
  const isLabel = (at: number) => areWhole && at > lastWhole && costKindIn(wordsOf(read[at]?.row ?? [])) === null;
  const rows = read.map((each, at): AmountRow => {
    const { day, truck, qty, row, hasOwnFacts, text } = each;
    const above = read[at - 1];
    const isAsAbove = day === above?.day && truck === above?.truck;
    const ownDay = isAsAbove ? 'merged' : 'own';
    return {
      total: counted(each),
      qty,
      truck,
      hasOwnFacts,
      isNumbered: (text('document') !== '' && !isLabel(at)) || each.ownNumber !== undefined,
      isOfOther: columns.total !== undefined && amountOf(row[columns.total]) === 0,
      day: day === null ? 'none' : ownDay,
      // "Jumla T 619 DKW" sums up the lines below that truck's title.
      cells: day === null || columns.truck !== undefined ? row.slice(0, width) : [...row.slice(0, width), truck],
    };
  });
  // "Total paid" has none of those that have failed, or only those that say so, and "Failed" below them no others.
  const areFailed = read.map((line) => line.row.some(isNotPaid));
  const areOpen = read.map((line, at) => !isLabel(at) && !line.row.some(saysSum) && !line.row.some(isDone));
  const linesOf = (isMeant: (at: number) => boolean) => rows.filter((_, at) => !isLabel(at) && isMeant(at));
  const without = (areOut: readonly boolean[]) => {
    const counted = rows.filter((_, at) => !areOut[at]);
    const found = settleRows(counted, above, balances);
    const [paid, out] = [linesOf((at) => !areOut[at]), linesOf((at) => areOut[at] === true)];
    const wholes = [...(paid.length > 1 ? [sumOf(paid)] : []), ...(out.length > 0 ? [sumOf(out)] : [])];
    return rows.map((row, at) => {
      if (isLabel(at) && row.day === 'none' && wholes.some((whole) => isSame(whole, row.total))) return null;
      return areOut[at] ? UNPAID : (found[counted.indexOf(row)] ?? null);
    });
  };
  const areDone = read.some(({ row }) => row.some(isDone));
  const [settled = []] = [areFailed, [], ...(areDone ? [areOpen] : [])]
    .map(without)
    .toSorted((one, other) => unprovenIn(one) - unprovenIn(other) || costsIn(one) - costsIn(other));
  // "16/12", "17/12": a column for each day.
  const dayHeaded = dayReader(headings);
  const sectionAt = sectionsOfSums(read, (at) => !settled[at]);
  return read.flatMap(({ row, hasOwnFacts, ...line }, at): TableLine | readonly TableLine[] => {
    const cost = settled[at];
    if (!cost) return [];
    const { is, total, isShared, totalBelow, isUnproven } = cost;
    const whole = {
      ...line,
      section: line.section || sectionAt(at),
      total: isShared ? total : line.total,
      ...(isShared && { unitPrice: 0 }),
      doubt: is !== 'cost' ? 'sum' : (line.doubt ?? (isUnproven ? 'total' : undefined)),
      totalBelow,
      ...(is === 'bare' && {
        isBare: true,
        text: (column: Column) => (column === 'description' ? wordsOf(row.filter((cell) => amountOf(cell) === 0)) : ''),
      }),
    };
    const parts = isShared || is === 'bare' ? [] : costs.filter((column) => amountOf(row[column]) > 0);
    // The litres, their price and the station are those of the diesel, not of the allowance beside it.
    const counted = parts.find((column) => line.qty > 0 && isNear(amountOf(row[column]), line.qty * line.unitPrice));
    return parts.length === 0
      ? whole
      : parts.map((column, place) => {
          const headed = dayHeaded(headings[column] ?? '');
          const total = amountOf(row[column]);
          const isCounted = column === counted;
          return {
            ...whole,
            ...(!isCounted && { qty: 0, unitPrice: 0 }),
            ...{ total, day: headed ?? line.day },
            currency: currencyIn(cellText(headings[column])) ?? line.currency,
            totalBelow: place === parts.length - 1 ? totalBelow : undefined,
            text: (each) => {
              if (each === 'supplier' && counted !== undefined && !isCounted) return '';
              const [kind, said] = [headed ? '' : cellText(headings[column]), line.text(each)];
              if (each === 'type') return kind || said;
              // "Driver signed" beside it doesn't say what it was for.
              const isRemark = each === 'description' && said && costKindIn(said) === null;
              return isRemark ? `${kind} ${said}`.trim() : said;
            },
          };
        });
  });
}
