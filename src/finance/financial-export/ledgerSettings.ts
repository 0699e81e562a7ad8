import { fieldText, isJsonRecord, type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import {
  FINANCIAL_EXPORT_LEDGER_CATEGORIES,
  isUnallocatedLedgerExpenseType,
  type LedgerAssignments,
  normalizeLedgerExpenseTypeKey,
  OTHER_LEDGER_CATEGORY,
  resolveFinancialExportLedgerCategory,
} from '@/records/expenses/ledgerCategories';

/** The ledger categories, and which expense types belong to them. */
export interface LedgerSettings {
  readonly categories: readonly string[];
  /** Only types that the company has assigned itself. All others use the built-in categories. */
  readonly assignments: LedgerAssignments;
}

export const DEFAULT_LEDGER_SETTINGS: LedgerSettings = {
  categories: FINANCIAL_EXPORT_LEDGER_CATEGORIES,
  assignments: new Map(),
};

/** Reads the saved categories. Missing or damaged data gives the built-in ones. */
export function readLedgerSettings(stored: string | null): LedgerSettings {
  const { categories, assignments } = parseJsonRecord(stored) ?? {};
  return {
    categories: Array.isArray(categories)
      ? migrateFinancialExportCategories(categories)
      : DEFAULT_LEDGER_SETTINGS.categories,
    assignments: isJsonRecord(assignments) ? migrateFinancialExportAssignments(assignments) : new Map(),
  };
}

export function serializeLedgerSettings({ categories, assignments }: LedgerSettings): string {
  return JSON.stringify({ categories, assignments: Object.fromEntries(assignments) });
}

function migrateFinancialExportCategories(stored: readonly unknown[]): readonly string[] {
  return distinctNames([...stored.map(presentName), ...FINANCIAL_EXPORT_LEDGER_CATEGORIES]);
}

function migrateFinancialExportAssignments(stored: JsonRecord): LedgerAssignments {
  return new Map(
    Object.entries(stored)
      .map(([type, category]) => [normalizeLedgerExpenseTypeKey(type), presentName(category)] as const)
      .filter(([key, category]) => key !== '' && category !== ''),
  );
}

/** Older versions of the app saved "Detection" as "detention". */
function presentName(stored: unknown): string {
  const name = typeof stored === 'string' ? stored.trim() : '';
  return name === 'detention' ? 'Detection' : name;
}

function distinctNames(names: readonly string[]): readonly string[] {
  const byKey = new Map<string, string>();
  for (const name of names) if (name && !byKey.has(name.toLowerCase())) byKey.set(name.toLowerCase(), name);
  return [...byKey.values()];
}

export function withLedgerCategory(naming: LedgerSettings, name: string): LedgerSettings {
  const categories = distinctNames([...naming.categories, name.trim()]);
  return categories.length === naming.categories.length ? naming : { ...naming, categories };
}

export function renameLedgerCategory(
  { categories, assignments }: LedgerSettings,
  from: string,
  to: string,
): LedgerSettings {
  const renamed = (name: string) => (name === from ? to : name);
  return {
    // If the new name already exists, the two categories become one.
    categories: distinctNames(categories.map(renamed)),
    assignments: new Map([...assignments].map(([key, category]) => [key, renamed(category)])),
  };
}

export function assignExpenseTypes(naming: LedgerSettings, keys: readonly string[], category: string): LedgerSettings {
  return { ...naming, assignments: new Map([...naming.assignments, ...keys.map((key) => [key, category] as const)]) };
}

/** Moves the type back to its built-in category. */
export function removeExpenseTypeAssignment(naming: LedgerSettings, key: string): LedgerSettings {
  return { ...naming, assignments: new Map([...naming.assignments].filter(([other]) => other !== key)) };
}

export interface ExpenseType {
  readonly id: string;
  readonly label: string;
}

const TYPE_NAME = fieldList('type_name', 'typeName', 'name');

export function readExpenseTypes(rows: readonly JsonRecord[]): readonly ExpenseType[] {
  return rows
    .map((row) => {
      const label = firstPresentText(row, TYPE_NAME);
      return { id: fieldText(row.id) || label, label };
    })
    .filter(({ label }) => label !== '')
    .sort((a, b) => compareIgnoringCase(a.label, b.label));
}

export interface CategorizedExpenseType extends ExpenseType {
  /** The normalized name. Types with the same key always share a category. */
  readonly key: string;
  readonly category: string;
  /** True if the type has no category yet. */
  readonly isUnallocated: boolean;
  /** True if the company has assigned the type itself. */
  readonly isOwn: boolean;
}

export function categorizeExpenseTypes(
  types: readonly ExpenseType[],
  { assignments }: LedgerSettings,
): readonly CategorizedExpenseType[] {
  return types.map((type) => {
    const key = normalizeLedgerExpenseTypeKey(type.label);
    return {
      ...type,
      key,
      category: resolveFinancialExportLedgerCategory(type.label, assignments),
      isUnallocated: isUnallocatedLedgerExpenseType(type.label, assignments),
      isOwn: assignments.has(key),
    };
  });
}

/** Keeps one type for each key, because types with the same key count as one. */
export function removeDuplicateExpenseTypes(
  types: readonly CategorizedExpenseType[],
): readonly CategorizedExpenseType[] {
  const byKey = new Map<string, CategorizedExpenseType>();
  for (const type of types) if (!byKey.has(type.key)) byKey.set(type.key, type);
  return [...byKey.values()];
}

export function isOtherLedgerCategory(category: string): boolean {
  return category.trim().toLowerCase() === OTHER_LEDGER_CATEGORY.toLowerCase();
}

/** The types of a category, and those that belong to no category yet. */
export function filterAssignableExpenseTypes(
  types: readonly CategorizedExpenseType[],
  category: string,
  search: string,
): readonly CategorizedExpenseType[] {
  const text = search.trim().toLowerCase();
  const found = types.filter(({ label }) => label.toLowerCase().includes(text));
  if (isOtherLedgerCategory(category)) return found.filter((type) => type.category === OTHER_LEDGER_CATEGORY);
  return found.filter((type) => type.category === category.trim() || type.isUnallocated);
}
