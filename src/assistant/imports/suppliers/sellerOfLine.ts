import { isTown } from '@/assistant/answers/logistics/places';
import type { LinePayer } from '@/assistant/imports/importTypes';
import { IS_DEBT } from '@/assistant/imports/payers/linePayer';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { type NamedSupplier, sellerInWords, sellerNamed, supplierAbove, unknownSeller } from './namedSuppliers';

type Rows = readonly JsonRecord[];

/** What the whole file tells of whoever has sold what it lists. */
export interface SellersOfFile {
  readonly suppliers: Rows;
  /** A statement's: all lines are theirs. */
  readonly ofStatement: NamedSupplier | undefined;
  /** Whose paper each part of it is, by what stands over that part. */
  readonly inHeads: ReadonlyMap<string, NamedSupplier>;
  /** Its parts are called after sellers. */
  readonly areOfSellers: boolean;
  /** Of all lines that name nobody */
  readonly ofWhole: NamedSupplier;
  readonly sellerNamedIn: (line: ExpenseFileRow) => NamedSupplier;
}

export const kindOfLine = ({ expenseTypeName, description }: ExpenseFileRow): CostKind | null =>
  costKindIn(expenseTypeName) ?? costKindIn(description);

const CREDIT = /(?<!\p{L})(?:(?:kwa|on)\s+)?(?:mkopo|credit)(?!\p{L})/giu;

/** Whatever heads the column that says so */
const isOnCredit = ({ paidFrom = '', beside = '' }: ExpenseFileRow) =>
  IS_DEBT.test(paidFrom) || beside.search(CREDIT) >= 0;

/** What a filling station sells beside its fuel. */
const AT_STATIONS: ReadonlySet<CostKind | null> = new Set<CostKind | null>(['oil', 'spares']);

/**
 * Finds the seller whom a line names; a file names the same few over and over. "Chalinze", where diesel was filled, means
 * whoever has his station there also beside the engine oil.
 */
export function sellerFinder(suppliers: Rows, lines: readonly ExpenseFileRow[]): SellersOfFile['sellerNamedIn'] {
  const named = new Map<string, NamedSupplier>();
  const findNamed = (name: string, kind: CostKind | null, isOwed = false) => {
    const key = `${kind} ${isOwed} ${name}`;
    const seller = named.get(key) ?? sellerNamed(suppliers, name, kind, isOwed);
    named.set(key, seller);
    return seller;
  };
  const stations = new Set(lines.flatMap((line) => (kindOfLine(line) === 'fuel' ? line.supplierName.trim() : [])));
  return (line) => {
    const kind = kindOfLine(line);
    const seller = findNamed(line.supplierName, kind, isOnCredit(line));
    const isAtStation = !seller.supplierId && AT_STATIONS.has(kind) && stations.has(line.supplierName.trim());
    return isAtStation && line.supplierName.trim() ? findNamed(line.supplierName, 'fuel') : seller;
  };
}

/** Whom a line without a seller's column names, and whether that is all that its words say. */
function sellerInText(line: ExpenseFileRow, suppliers: Rows) {
  const { expenseTypeName, description, supplierName, beside = '' } = line;
  const kind = kindOfLine(line);
  const said = /\(([^)]+)\)/.exec(expenseTypeName)?.[1] ?? description;
  // "Mizani", where nothing else tells the kind, is the kind: so is the heading of a column of costs.
  const found = sellerInWords(suppliers, said, said === expenseTypeName ? null : kind);
  const seller = supplierName.trim() ? {} : found;
  // "Mizani" beside "Toll" says who was paid, and not for what.
  const isOnlySeller =
    seller.supplierId !== undefined && said === description && !description.startsWith(expenseTypeName);
  const inBeside = sellerInWords(suppliers, beside, kind);
  // "Chalinze", beside diesel: whoever has his station there. "Morogoro credit", beside repairs: the garage there.
  const place = beside.replace(CREDIT, '').trim();
  const isOwed = isOnCredit(line);
  const isSeller = !inBeside.supplierId && (kind === 'fuel' || isOwed) && isTown(place);
  const station = isSeller ? sellerNamed(suppliers, place, kind, isOwed) : {};
  const besides = station.supplierId ? station : inBeside;
  return { seller: seller.supplierId ? seller : besides, isOnlySeller };
}

/** Whose cost a line is, by its own words, what stands above it and the whole file. */
export function sellerOfLine(line: ExpenseFileRow, paidBy: LinePayer | undefined, file: SellersOfFile) {
  const { section = '', letterhead = '', supplierName, isOwnPaper } = line;
  const { seller: inText, isOnlySeller } = sellerInText(line, file.suppliers);
  const ofSection = supplierAbove(file.suppliers, { section, letterhead });
  // On a supplier's own paper, "Station" only says where; above the first of several, its name is only that one's.
  const isOfOther = file.areOfSellers && section !== '' && !ofSection.supplierId;
  const heads = isOfOther ? [] : [ofSection, file.inHeads.get(letterhead)];
  const ofPaper = file.ofStatement ?? heads.find((each) => each?.supplierId);
  const ofTitle = isOfOther && !inText.supplierId ? unknownSeller(section) : inText;
  const ofLine = supplierName.trim() ? file.sellerNamedIn(line) : ofSection.supplierId ? ofSection : ofTitle;
  const isKnown = ofLine.supplierLabel || isOfOther || (paidBy && !paidBy.isFunds) || isOwnPaper;
  return {
    seller: ofPaper ?? (isKnown ? ofLine : file.ofWhole),
    isOnlySeller,
    isOfPaper: ofPaper !== undefined || !isKnown || (supplierName !== '' && letterhead.includes(supplierName)),
  };
}
