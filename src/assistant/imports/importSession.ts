import { newSubmissionId } from '@/core/http/submissionKey';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { pickBestSupplier, supplierDisplayName } from '@/records/matching/suppliers';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

import { layBooks, readBooks, readList } from './books';
import { reResolveRoutesInSession } from './expenseComparison';
import type { ExpenseImportRow, ExpenseImportSession } from './importTypes';
import { typeKey } from './typeNames';

type Rows = readonly JsonRecord[];

const TYPE_NAME = fieldList('type_name', 'name');

export interface NamedSupplier {
  readonly supplierId?: string;
  readonly supplierLabel?: string;
}

interface BuildOptions {
  /** A statement's: all lines are theirs. */
  readonly supplier?: NamedSupplier;
  readonly onProgress?: (progress: string) => void;
}

/** The type of that name, else the one that shares the longest part of it; "L" or "Expense" is part of too many. */
function pickBestType(types: Rows, name: string): JsonRecord | undefined {
  const wanted = typeKey(name);
  let [best, bestScore]: [JsonRecord | undefined, number] = [undefined, 0];
  for (const type of types) {
    const typeName = typeKey(firstPresentText(type, TYPE_NAME));
    const isPart = wanted.length > 2 && wanted !== 'expense' && typeName.includes(wanted);
    const shares = typeName !== '' && (typeName === wanted || isPart || wanted.includes(typeName));
    const score = typeName === wanted ? 100 : 60 + Math.min(typeName.length, wanted.length);
    if (shares && score > bestScore) [best, bestScore] = [type, score];
  }
  if (best) return best;
  // "Toll Tunduma" is a "Road toll": the last word says what it is. Of two such types neither is meant for certain.
  const words = wanted.split(/\W+/).filter((word) => word.length > 3);
  const [only, another] = types.filter((type) =>
    words.includes(typeKey(firstPresentText(type, TYPE_NAME)).split(' ').at(-1) ?? ''),
  );
  return another ? undefined : only;
}

/** Offices write "Mafuta", and fuel companies "AGO", for what the company may call diesel. */
function typeNamed(types: Rows, name: string): JsonRecord | undefined {
  const isFuel = /\b(?:mafuta|fuel|ago|gas ?oil)\b/i.test(name);
  return pickBestType(types, name) ?? (isFuel ? pickBestType(types, 'Diesel') : undefined);
}

/** "Star Oil" isn't Lake Oil: what one of the names begins with has to be in the other. */
function isSameSupplier(one: string, other: string): boolean {
  const wordsOf = (name: string) =>
    normalizeAssistantText(name)
      .split(/[^\p{L}\d]+/u)
      .filter((word) => word.length > 1);
  const [a, b] = [wordsOf(one), wordsOf(other)];
  const begins = ([first]: readonly string[], words: readonly string[]) =>
    first !== undefined && words.some((word) => word.includes(first));
  return begins(a, b) || begins(b, a);
}

/** A supplier by name. One whom the system doesn't hold keeps the name, without an id. */
export function supplierNamed(suppliers: Rows, name: string): NamedSupplier {
  const label = name.trim();
  const found = label ? pickBestSupplier(suppliers, label) : null;
  if (!found || !isSameSupplier(label, supplierDisplayName(found))) return label ? { supplierLabel: label } : {};
  return { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) || label };
}

function nameOf({ truckHint, expenseDate, description, total, currency }: ExpenseFileRow): string {
  return `${truckHint} ${expenseDate} ${description} ${formatMoneyWhole(total, currency)}`;
}

/** Finds type, supplier and trip of each line, and what the books hold of them already. */
export async function buildExpenseImportSession(
  token: string,
  fileName: string,
  found: readonly ExpenseFileRow[],
  { supplier, onProgress }: BuildOptions = {},
): Promise<ExpenseImportSession> {
  const own = found.filter(({ repeatedIn }) => repeatedIn === undefined);
  const lines = own.filter(({ isReversed }) => !isReversed);
  const reversed = own.filter(({ isReversed }) => isReversed).map(nameOf);
  const totals = own.flatMap(({ totalBelow, currency }) => (totalBelow && !currency ? totalBelow : []));
  // Sums that are right say no more than the last one.
  const told = totals.filter(({ stated, read }, at) => at === totals.length - 1 || Math.abs(stated - read) >= 1);
  const repeatedSheets = [...new Set(found.flatMap(({ repeatedIn }) => repeatedIn ?? []))];
  const files = lines.map((file) => ({ file }));
  const [books, types, suppliers] = await Promise.all([
    readBooks(token, files, { supplierId: supplier?.supplierId, onProgress }),
    readList(token, '/expense-types'),
    readList(token, '/suppliers'),
  ]);
  const named = new Map<string, NamedSupplier>();
  const supplierOf = (name: string) => {
    const known = named.get(name) ?? supplierNamed(suppliers, name);
    named.set(name, known);
    return known;
  };
  const firstNamed = supplierOf(lines.find(({ supplierName }) => supplierName.trim())?.supplierName ?? '');

  const rows = lines.map((line): ExpenseImportRow => {
    const own = supplier ?? (line.supplierName.trim() ? supplierOf(line.supplierName) : firstNamed);
    const type = typeNamed(types, line.expenseTypeName) ?? typeNamed(types, line.section ?? '');
    return {
      file: supplier ? { ...line, supplierName: supplier.supplierLabel ?? '' } : line,
      status: 'not_posted',
      truckLabel: formatSystemTruckPlate(line.truckHint) || undefined,
      expenseTypeId: fieldText(type?.id) || undefined,
      expenseTypeLabel: type ? firstPresentText(type, TYPE_NAME) : line.expenseTypeName,
      ...own,
    };
  });
  const open: ExpenseImportSession = {
    postingId: newSubmissionId(),
    fileName,
    rows,
    repeatedSheets,
    reversed,
    totals: told,
    systemExpenses: [],
    routesCatalog: [],
    days: [],
    booksReadAt: 0,
    booksAreWhole: false,
    ...(supplier ?? firstNamed),
    ...(supplier && { isStatement: true }),
    index: 0,
    posted: 0,
    skipped: 0,
    oneByOneMode: false,
    awaitingBulkConfirm: false,
    awaitingRouteConfirm: false,
    awaitingConfirm: false,
  };
  return layBooks(open, books, reResolveRoutesInSession);
}
