import type { Books } from '@/assistant/imports/books/books';
import { isMovedMoney } from '@/assistant/imports/cost-kinds/movedMoney';
import { asBoughtForDesk } from '@/assistant/imports/cost-kinds/officeCosts';
import { type NamedSupplier, supplierInWords } from '@/assistant/imports/suppliers/namedSuppliers';
import { dayPlacesIn, readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';

type Lines = readonly ExpenseFileRow[];

/** "Matumizi ya jana", beside a file that has no day. */
function withDaySaid(found: Lines, words: string): Lines {
  const said =
    found.every(({ isUndated }) => isUndated) && dayPlacesIn(words).length === 1 ? readReplyDate(words) : null;
  // "Tutalipa kesho": nothing was bought then.
  const day = said && said <= businessDay() ? said : null;
  const ofDay = ({ isUndated: _, doubt, ...row }: ExpenseFileRow) => ({
    ...row,
    ...(doubt && doubt !== 'no day' && { doubt }),
    expenseDate: day ?? row.expenseDate,
  });
  return day ? found.map(ofDay) : found;
}

interface Beside {
  readonly words: string;
  /** Whose statement it is */
  readonly supplier: NamedSupplier | undefined;
  readonly suppliers: readonly JsonRecord[];
}

interface CostsOfFile {
  /** All that is listed, but what stands twice. */
  readonly listed: Lines;
  readonly costs: Lines;
  /** Of a statement: what went to another supplier, came from one or lies with them. */
  readonly moved: Lines;
  readonly repeatedSheets: readonly string[];
}

/** Tells the costs of a file from what else it lists. */
export function costsOfFile(found: Lines, { words, supplier, suppliers }: Beside): CostsOfFile {
  const listed = withDaySaid(found, words)
    .filter(({ repeatedIn }) => repeatedIn === undefined)
    .map(asBoughtForDesk);
  const others = suppliers.filter(({ id }) => fieldText(id) !== supplier?.supplierId);
  const otherIn = (text: string) => supplierInWords(others, text).supplierLabel;
  const moved = supplier ? listed.filter((line) => isMovedMoney(line, otherIn)) : [];
  return {
    listed,
    costs: listed.filter((line) => !line.isReversed && !moved.includes(line)),
    moved,
    repeatedSheets: [...new Set(found.flatMap(({ repeatedIn }) => repeatedIn ?? []))],
  };
}

/** A cost that its file takes back may be in the books since before. */
function reversedText(file: ExpenseFileRow, { expenses }: Books): string {
  const { truckHint, expenseDate, description, total, currency } = file;
  const isBooked = expenses.some(
    (booked) =>
      booked.day === expenseDate && Math.abs(booked.total - total) <= 1 && truckPlatesMatch(booked.truck, truckHint),
  );
  const name = `${truckHint} ${expenseDate} ${description} ${formatMoneyWithCents(total, currency)}`;
  return name + (isBooked ? ' (⚠ vitabu bado vina gharama hii: iondoe kwenye Expenses)' : '');
}

/** What the reply tells beside the costs: what the file takes back, has received, and what only moved. */
export function toldBesideCosts({ listed, costs, moved }: CostsOfFile, books: Books) {
  const sumOfCosts = costs.reduce((sum, { total }) => sum + total, 0);
  return {
    reversed: listed.filter(({ isReversed }) => isReversed).map((file) => reversedText(file, books)),
    credits: listed.flatMap(({ credits = [] }) =>
      credits.flatMap(({ text, total, currency }) =>
        // "Fuel taken", where the deposit is reckoned up, is all that the lines come to.
        total === sumOfCosts && costKindIn(text) ? [] : `${text} ${formatMoneyWithCents(total, currency)}`,
      ),
    ),
    moved: moved.map(({ expenseDate, description, total, currency }) =>
      [expenseDate, description, formatMoneyWithCents(total, currency)].join(' '),
    ),
  };
}
