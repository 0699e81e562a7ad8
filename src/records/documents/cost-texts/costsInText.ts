/*
 * Turns the text of a paper into the cost rows of an expense file. Each line is read for its
 * truck, day and amounts, then priced with what stands above it. Lines that only repeat a sum or
 * explain a credit drop out. The search for sums and the reading of credit notes both answer by
 * position in the list that is left, so nothing may be filtered or reordered between them and the
 * building of the rows. Amounts below zero make no row of their own.
 */
import { currencyPlacesIn } from '@/core/money/namedCurrency';
import { detectColumns } from '@/records/documents/columns/columnHeadings';
import {
  type ExpenseFileRow,
  IS_PLANNED,
  saidOfPayer,
  wholeFigures,
  withCredits,
} from '@/records/documents/expenseFileRow';
import { NAMES_LITRES } from '@/records/documents/fuelWords';
import { saysSum } from '@/records/documents/sheets/sheetCells';
import type { AmountRow } from '@/records/documents/sums/expenseSums';
import { type SettledRow, settleRows } from '@/records/documents/sums/sheetFoot';
import { readCreditNotes } from '@/records/documents/whole-file/reversals';
import { withTwins } from '@/records/documents/whole-file/twinCosts';
import { normTruckPlate } from '@/records/trucks/plates';
import { costOf, countIn, currencyOfLine } from './costOfTextLine';
import { linesIn, textLinesOf, wordsIn } from './expenseText';
import { withJobs } from './jobsInText';
import { headOf, isBalance, type PricedLine, pricedLines } from './pricedLines';
import { numberedLines } from './writtenLines';

type Lines = readonly PricedLine[];

/**
 * What each line adds to a sum in shillings: beside costs in shillings it counts no dollars. "Total TZS 1,175,000 + USD 120"
 * states both.
 */
function countedInSum(lines: Lines): readonly number[] {
  // Only a line with its own day or truck makes the paper mixed, and one without a currency counts
  // as shillings.
  const areMixed = lines.some(({ currency, day, ownPlate }) => (day || ownPlate) && (currency ?? 'TZS') === 'TZS');
  return lines.map(({ text, rest, amounts, total, currency }) => {
    // The greatest amount is taken for the shillings: of 1,175,000 and 120, the first counts.
    const stated = currencyPlacesIn(text);
    // "Total USD 420, total CDF 250 000" says nothing of what these were worth in shillings.
    if (areMixed && saysSum(wordsIn(rest)) && stated.length > 1)
      return stated.some((each) => each.currency === 'TZS') ? Math.max(...amounts) : 0;
    // A cost in dollars becomes 0 instead of dropping out, which keeps the positions of the lines.
    return areMixed && currency && currency !== 'TZS' ? 0 : total;
  });
}

/** "(70,000/=)", alone below the costs of a truck, is what they come to. */
function isSumInBrackets(lines: Lines, at: number): boolean {
  const { day, ownPlate, rest = '', total = 0 } = lines[at] ?? {};
  if (total >= 0 || day || ownPlate || wordsIn(rest) !== '') return false;
  let left = -total;
  // Credits above count as 0. For 70,000, costs of 40,000 and 30,000 leave 0 and prove the sum;
  // 50,000 and 30,000 leave -10,000, and the line stays a credit.
  for (let above = at - 1; above >= 0 && left > 0; above -= 1) left -= Math.max(0, lines[above]?.total ?? 0);
  return left === 0;
}

/** "Short delivery 50 ltrs @ 3,095", below a credit of just so much, only tells what it is for. */
function explainsCredit(lines: Lines, at: number): boolean {
  const { day, ownPlate, rest = '', total = 0 } = lines[at] ?? {};
  const credit = -(lines[at - 1]?.total ?? 0);
  // The comma splits "3,095" into 3 and 95, but 50 × 3,095 = 154,750 still meets a credit of that
  // size. The margin below 1 allows for rounded litres.
  const counts = rest.match(/\d+(?:\.\d+)?/g)?.map(Number) ?? [];
  return credit > 0 && !day && !ownPlate && counts.some((count) => Math.abs(count * total - credit) < 1);
}

/** The lines as the search for sums reads them. `numbered` are those that their paper counts: no sum is. */
function amountRows(lines: Lines, numbered: ReadonlySet<string>): readonly AmountRow[] {
  const counted = countedInSum(lines);
  // A day taken over from above counts as none here, while a truck may come from a title; only the
  // truck written in the line itself joins its words.
  return lines.map(({ day, amounts, isProven, rest, text, document, plate = '', ownPlate = '' }, at) => ({
    total: counted[at] ?? 0,
    qty: 0,
    truck: plate,
    day: day ? 'own' : 'none',
    hasOwnFacts: isProven || amounts.length > 1,
    isNumbered: document !== undefined || numbered.has(text),
    cells: [`${wordsIn(rest)} ${ownPlate}`],
  }));
}

/**
 * Unlike in the search for sums, the day here may be one that holds from above.
 */
const creditNotesIn = (lines: Lines) =>
  readCreditNotes(
    lines.map(({ total, expenseDate: day, plate, ownPlate, rest, amounts, document, text: words }) => ({
      plate: normTruckPlate(plate),
      hasOwnTruck: ownPlate !== undefined,
      total,
      day,
      qty: countIn({ rest, amounts }),
      words,
      document,
    })),
  );

/** What makes a cost doubtful, the gravest last. */
const doubtsOf = (
  { isUndated, isLast }: PricedLine,
  { is, isUnproven }: SettledRow,
  { isUnread, isPlanned }: { readonly isUnread: boolean; readonly isPlanned: boolean },
): Pick<ExpenseFileRow, 'doubt'> => ({
  ...(isUnproven && { doubt: 'total' }),
  ...(isUndated && isUnread && { doubt: 'no day' }),
  ...(isLast && { doubt: 'left over' }),
  ...(isPlanned && { doubt: 'planned' }),
  ...(is !== 'cost' && { doubt: 'sum' }),
});

/** The costs in the text of a paper. */
export function parseExpenseRowsFromPlainText(text: string): readonly ExpenseFileRow[] {
  const lines = withJobs(linesIn(text));
  // A rowIndex counts these texts, as putting days in front neither adds nor drops a line. A
  // position in `lines` may differ, since page lines are left out there.
  const texts = textLinesOf(text);
  const head = headOf(lines, texts);
  const priced = pricedLines(lines, texts, head);
  // Both tests look at neighbours in `priced`, so a line that drops out still counts as the one
  // above the next.
  const read = priced.filter((_, at) => !isSumInBrackets(priced, at) && !explainsCredit(priced, at));
  // The currency must end the headings: "Litres Amount TZS" gives TZS, "TZS Amount" gives none.
  const ofLastColumn = currencyPlacesIn(head.columns).find(({ to }) => !/\w/.test(head.columns.slice(to)))?.currency;
  const inOwnCurrency = read.map((line) => ({
    ...line,
    currency: currencyOfLine(line.text, line.total, ofLastColumn) ?? line.currency,
  }));
  const amountsAbove = lines.flatMap(({ rowIndex, amounts }) => (rowIndex < head.first ? amounts : []));
  // Taken from `lines`, because pricing leaves balances out.
  const balances = lines.flatMap((line) => (isBalance(line) ? (line.amounts.at(-1) ?? []) : []));
  const settled = settleRows(amountRows(inOwnCurrency, numberedLines(text)), amountsAbove, balances);
  const { reversed, lowered, areOfCosts } = creditNotesIn(read);
  const ofFile = {
    // Its lines have days, and nobody can read them.
    isUnread: detectColumns(head.columns.split(' ')).date !== undefined,
    isPlanned: IS_PLANNED.test(texts.slice(0, (read[0]?.rowIndex ?? head.first) + 1).join(' ')),
  };
  const isOfLitres = head.texts.some((line) => NAMES_LITRES.test(line));
  const costs = read.flatMap((line, at): readonly ExpenseFileRow[] => {
    const row = settled[at];
    if (!row || line.total < 0) return [];
    const { total, isShared, totalBelow } = row;
    // One line may give several costs, and each carries the same marks. Later spreads win, so a
    // shared total replaces the figures read from the line.
    return costOf(line, line.expenseDate, { currency: line.currency, ofLastColumn, isOfLitres }).map((cost) => ({
      ...cost,
      ...(isShared && wholeFigures({ qty: cost.qty, unitPrice: 0, total }, cost.currency)),
      ...(line.section && { section: line.section }),
      ...(line.isTakenOff && { isTakenOff: true as const }),
      ...(line.isUndated && { isUndated: true as const }),
      ...doubtsOf(line, row, ofFile),
      ...(reversed.has(at) && { isReversed: true as const }),
      ...(lowered.has(at) && { takenBack: lowered.get(at) }),
      ...(totalBelow && { totalBelow }),
    }));
  });
  // The sign is turned, so -250,000 is handed on as a credit of 250,000, unless the credit notes
  // already count it to the costs.
  const credits = inOwnCurrency.flatMap(({ total, expenseDate: day, rest, currency }) =>
    total < 0 && !areOfCosts(total)
      ? { text: `${day} ${wordsIn(rest)}`.trim(), total: -total, ...(currency && { currency }) }
      : [],
  );
  // Keyed by rowIndex and filled from lines without a price too.
  const said = new Map(lines.map(({ rowIndex, rest, document = '' }) => [rowIndex, [rest.toLowerCase(), document]]));
  // Its day and its truck may stand away from all amounts.
  const above = head.first > 0 ? head.texts : texts.slice(0, costs[0]?.rowIndex);
  // Below that part, only what is said of the payer is added. With neither head nor costs, `above`
  // is already the whole text.
  const letterhead = [...above, ...texts.slice(above.length).flatMap((line) => saidOfPayer(line) ?? [])].join(' ');
  return withCredits(withTwins(letterhead ? costs.map((cost) => ({ ...cost, letterhead })) : costs, said), credits);
}
