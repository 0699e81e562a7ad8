import { fetchAuthedArrayQuiet } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { readExpenseRowPostedBy } from '@/records/expenses/expenseNames';
import {
  readExpenseAccountId,
  readExpenseSupplierId,
  readExpenseSupplierName,
} from '@/records/expenses/expensePayment';

type ById = ReadonlyMap<string, JsonRecord>;

/** Records that expenses name only by their id. */
export interface ExpenseRefLookups {
  readonly suppliersById: ById;
  readonly accountsById: ById;
  readonly usersById: ById;
}

const KEY = fieldList('id', 'supplier_id', 'account_id');
const SUPPLIER_LABEL = fieldList('supplier_name', 'name', 'full_name');
const USER_NAMES = fieldList('first_name', 'middle_name', 'last_name');
const USER_LABEL = fieldList('name', 'full_name', 'email');
const POSTER = fieldList('added_by', 'addedBy');
const ACCOUNT_LABEL = fieldList('account_name', 'bank_name');

/** If a list can't be loaded, its names are missing. */
export async function loadExpenseRefLookups(token: string): Promise<ExpenseRefLookups> {
  const [suppliersById, accountsById, usersById] = await Promise.all([
    loadById('/suppliers?limit=5000', token),
    loadById('/bank-accounts?limit=5000', token),
    loadById('/users?limit=5000', token),
  ]);
  return { suppliersById, accountsById, usersById };
}

async function loadById(path: string, token: string): Promise<ById> {
  const rows = await fetchAuthedArrayQuiet(path, token);
  const byId = new Map(rows.map((row) => [firstFilledText(row, KEY).toLowerCase(), row]));
  byId.delete('');
  return byId;
}

/** Adds missing names to the expense, and overwrites none. */
export function enrichExpenseRowWithRefs(expense: JsonRecord, lookups: ExpenseRefLookups): JsonRecord {
  return {
    ...expense,
    ...supplierOf(expense, lookups.suppliersById),
    ...posterOf(expense, lookups.usersById),
    ...accountOf(expense, lookups.accountsById),
  };
}

function supplierOf(expense: JsonRecord, byId: ById): JsonRecord | null {
  const id = readExpenseSupplierId(expense);
  if (!id || readExpenseSupplierName(expense)) return null;
  const name = firstFilledText(byId.get(id.toLowerCase()), SUPPLIER_LABEL);
  return name ? { supplier_name: name, supplier: { id, supplier_name: name } } : null;
}

function posterOf(expense: JsonRecord, byId: ById): JsonRecord | null {
  const user = byId.get(firstPresentText(expense, POSTER).toLowerCase());
  if (!user || readExpenseRowPostedBy(expense)) return null;
  const name = joinFilled(fieldTexts(user, USER_NAMES), ' ') || firstFilledText(user, USER_LABEL);
  return name ? { added_by_name: name, addedBy: user } : null;
}

function accountOf(expense: JsonRecord, byId: ById): JsonRecord | null {
  const id = readExpenseAccountId(expense);
  const account = byId.get(id.toLowerCase());
  if (!account || firstPresentText(expense, ACCOUNT_LABEL)) return null;
  const { bank_name, account_name } = account;
  const [bank, name] = [fieldText(bank_name), fieldText(account_name)];
  const label = joinFilled([bank, name], ' · ');
  if (!label) return null;
  return { account_name: name || label, bank_name: bank || null, account: { id, bank_name, account_name } };
}
