import { isTown } from '@/assistant/answers/logistics/places';
import type { BookedExpense } from '@/assistant/imports/importTypes';
import type { withPayer } from '@/assistant/imports/payers/linePayer';
import { isOrdinaryWord } from '@/assistant/reading/ordinaryWords';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { costKindIn } from '@/records/expenses/costKind';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { truckPlatesMatch } from '@/records/trucks/plates';
import {
  type NamedSupplier,
  ownName,
  sellerInWords,
  supplierInTitle,
  supplierOnPaper,
  TRADE,
  wordsOf,
} from './namedSuppliers';

/** "Gurudumu | pancha na tube": who was paid may stand where others say what for. */
export function withSellerApart(line: ExpenseFileRow, suppliers: readonly JsonRecord[]): ExpenseFileRow {
  const { description, expenseTypeName, supplierName, beside = '' } = line;
  const kind = costKindIn(beside);
  const isOfType = expenseTypeName !== description;
  if (supplierName.trim() || isOfType || kind === null || TRADE.test(description)) return line;
  const isSeller = sellerInWords(suppliers, description, kind).supplierId !== undefined;
  return isSeller ? { ...line, supplierName: description, description: beside, expenseTypeName: beside } : line;
}

type PaidLine = ReturnType<typeof withPayer>;

/**
 * Beside a file whose seller is known, a column "Station" that names nobody in the books only says where each line was
 * bought.
 */
export function withoutPlaces(
  lines: readonly PaidLine[],
  isSeller: (line: ExpenseFileRow) => boolean,
): readonly PaidLine[] {
  if (lines.some(({ file }) => isSeller(file))) return lines;
  return lines.map((line) => ({ ...line, file: { ...line.file, supplierName: '' } }));
}

interface FileOfCosts {
  readonly suppliers: readonly JsonRecord[];
  /** The file's name, and what stands over its tables */
  readonly titles: readonly string[];
  /** Said beside it */
  readonly words: string;
  readonly lines: readonly ExpenseFileRow[];
  /** What the books have of those days */
  readonly booked: readonly Pick<BookedExpense, 'supplierName' | 'day' | 'truck' | 'total'>[];
}

/**
 * "mizani_dec4.csv": a part of a name means that supplier if the books have one of the lines under him already, or if nobody
 * else sells what all lines of a list are for. A single receipt has its seller's name on it.
 */
function sellerCalled({ suppliers, titles, words, lines, booked }: FileOfCosts): NamedSupplier {
  const said = wordsOf([...titles, words].join(' ').replaceAll('_', ' '));
  const kinds = new Set(
    lines.flatMap(({ expenseTypeName, description }) => costKindIn(expenseTypeName) ?? costKindIn(description) ?? []),
  );
  const sells = ({ supplier_type }: JsonRecord) => costKindIn(fieldText(supplier_type));
  const [kind = null, otherKind] = kinds;
  const isReceipt = lines.length === 1 && lines.some(({ letterhead }) => letterhead);
  const isOnlySeller = (supplier: JsonRecord) =>
    !isReceipt &&
    kind !== null &&
    !otherKind &&
    suppliers.every((each) => (sells(each) === kind) === (each === supplier));
  const hasLine = (name: string) =>
    booked.some(
      ({ supplierName, day, truck, total }) =>
        supplierName === name &&
        lines.some(
          (line) => line.expenseDate === day && line.total === total && truckPlatesMatch(line.truckHint, truck),
        ),
    );
  const [found, another] = suppliers.filter((supplier) => {
    const name = supplierDisplayName(supplier);
    const [first = ''] = ownName(wordsOf(name));
    // Who sells nothing is the company's own fund, which may have paid them.
    const isCalled = said.includes(first) && sells(supplier) !== null;
    // "Gurudumu 28-12.xlsx" can be nobody else.
    const isOwn = wordsOf(name)[0] === first && costKindIn(first) === null && !isOrdinaryWord(first);
    const isNamed = isOwn && !isReceipt && [...kinds].some((each) => each === sells(supplier));
    // "makambako_26_27.csv", of diesel: the town alone may only say where its trucks were.
    const isThere =
      wordsOf(name).some((word) => isTown(word) && said.includes(word)) && sells(supplier) === kind && !otherKind;
    return (
      (isCalled && (hasLine(name) || ((isOnlySeller(supplier) || isNamed) && !isTown(first)))) ||
      (isThere && hasLine(name))
    );
  });
  return found && !another ? { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) } : {};
}

/** Whose costs a file has, as far as it is said of all of them. */
export function sellerOfFile(file: FileOfCosts): NamedSupplier {
  const { suppliers, titles, words } = file;
  const whole = supplierInTitle(suppliers, titles.join(' · '));
  if (whole.supplierId) return whole;
  const said = supplierOnPaper(suppliers, words);
  // "Mpaka agents - bill.xlsx"
  const inName = said.supplierId ? said : supplierOnPaper(suppliers, (titles[0] ?? '').replaceAll('_', ' '));
  return inName.supplierId ? inName : sellerCalled(file);
}
