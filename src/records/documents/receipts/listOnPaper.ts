import { groupedNumber } from '@/core/money/groupedMoney';
import { currencyPlacesIn } from '@/core/money/namedCurrency';
import { endInBalance } from '@/records/documents/columns/runningBalance';
import { withLitresInFront } from '@/records/documents/cost-texts/expenseText';
import { withNumberedWhole } from '@/records/documents/cost-texts/writtenLines';
import { paymentsInBatch } from '@/records/documents/payment-lists/paymentsInBatch';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { costKindIn } from '@/records/expenses/costKind';
import { plateNamedIn } from '@/records/trucks/plates';
import { AMOUNT_AT_END } from './boughtOnReceipt';

export const LEAST_ENTRIES = 2;

/** "Road toll USD 200": with its currency, a round figure is an amount, too. */
const endsInCurrency = (line: string) =>
  currencyPlacesIn(line).some(({ to }) => /^\s*\d[\d,]*\W*$/.test(line.slice(to)));

const linesWithAmount = (text: string) =>
  withLitresInFront(withNumberedWhole(text.split('\n'))).filter(
    (line) => AMOUNT_AT_END.test(line) || endsInCurrency(line),
  );

const amountAtEnd = (line: string) => groupedNumber((AMOUNT_AT_END.exec(line)?.[0] ?? '').replace(/\D+$/, ''));

const HAS_AMOUNT = /(?<![\d,.])\d{1,3}(?:,\d{3})+(?![\d,])/;

/** "T 879 DTL … 140,000 ........": behind its amount, each truck may have a place for a signature, or whatever else. */
function hasAmountsOfTrucks(text: string): boolean {
  const trucks = text.split('\n').flatMap((line) => (HAS_AMOUNT.test(line) && plateNamedIn('', line)) || []);
  return new Set(trucks).size >= LEAST_ENTRIES;
}

const BEGINS_WITH_MOMENT = new RegExp(String.raw`^\W*(?:${DAY_IN_LINE.source}|\d{1,2}:\d\d(?!\d))`, 'i');

/** "28/12/26 Oil filter 266,000 Store", "08:12 Sent to …": so may each day, whatever stands behind what was delivered then. */
const hasAmountsOfMoments = (text: string) =>
  text.split('\n').filter((line) => HAS_AMOUNT.test(line) && BEGINS_WITH_MOMENT.test(line)).length >= LEAST_ENTRIES;

/** "29/12", in front of what a truck got then */
const SHORT_DAY = /(?<![\w.,/-])(?:0?[1-9]|[12]\d|3[01])\/(?:0?[1-9]|1[0-2])(?![\d/])/;

const EACH_AMOUNT = /(?<![\w.,/-])\d{1,3}(?:,\d{3})*(?:\.\d\d|(?<=,\d{3}))(?![\w,/-])/g;
const LEAST_BALANCES = 3;

/** Each line leads on from what was there after the one above: that is an account, however it is called. */
function hasRunningBalance(text: string): boolean {
  const lines = text.split('\n').map((line) => (line.match(EACH_AMOUNT) ?? []).map((each) => groupedNumber(each) ?? 0));
  const moved = lines.filter(({ length }) => length > 1);
  return moved.length >= LEAST_BALANCES && endInBalance(moved);
}

/**
 * Its lines have a day or a truck of their own beside their amounts, or a balance behind them. Of a bill that comes to `whole`, what is as much only tells
 * how it came about: "Previous bill (28/11) 236,000", "Pay by 10/01/2027 236,000".
 */
export function isList(text: string, whole?: number): boolean {
  const isNamed = (line: string) =>
    line.match(DAY_IN_LINE) !== null || SHORT_DAY.test(line) || plateNamedIn('', line) !== '';
  const isOfWhole = (line: string) => amountAtEnd(line) === whole;
  const entries = linesWithAmount(text).filter((line) => isNamed(line) && !isOfWhole(line));
  return (
    entries.length >= LEAST_ENTRIES ||
    [hasAmountsOfTrucks, hasAmountsOfMoments, hasRunningBalance].some((isSo) => isSo(text))
  );
}

const EACH_FIGURE = /(?<![\w.,/-])[1-9]\d*(?:,\d{3})*(?:\.\d\d)?(?![\w,/-])/g;

/** "T 726 DLK 600 3,110 1,866,000": so many at that price were sold to the truck. */
function isSale(line: string): boolean {
  const figures = (line.match(EACH_FIGURE) ?? []).map((figure) => Number(figure.replaceAll(',', '')));
  const [count = 0, price = 0, total = 0] = figures.slice(-3);
  return count > 1 && price > 1 && count * price === total;
}

/** "T 103 DNG posho 60,000", "T 742 DZG posho 50,000": each line says what another truck has cost. */
export function listsCostsOfTrucks(text: string): boolean {
  const costs = linesWithAmount(text).filter((line) => costKindIn(line) !== null || isSale(line));
  const trucks = costs.map((line) => plateNamedIn('', line));
  const paid = paymentsInBatch(text).map(({ truckHint }) => truckHint);
  return [trucks, paid].some((each) => new Set(each.filter(Boolean)).size >= LEAST_ENTRIES);
}

export function hasSeveralKinds(text: string): boolean {
  return new Set(linesWithAmount(text).flatMap((line) => costKindIn(line) ?? [])).size >= LEAST_ENTRIES;
}
