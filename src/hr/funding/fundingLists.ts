import { type Loaded, ready } from '@/core/actions/loaded';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';
import { isSalaryAccount } from '@/records/funding/fundingPicker';
import { type FundingSource, fundingSourceCurrency } from '@/records/funding/fundingSources';

export type FundingKind = FundingSource['kind'];

/** The accounts and suppliers' funds that can pay salaries, grouped by kind. */
export type FundingLists = Readonly<Record<FundingKind, readonly FundingSource[]>>;

export const NO_FUNDING: FundingLists = { bank: [], cash: [], supplier: [] };

const LISTS: Readonly<Record<FundingKind, string>> = { bank: 'banks', cash: 'cash', supplier: 'suppliers' };

export function readFundingLists(reply: unknown): FundingLists {
  const lists = isJsonRecord(reply) ? reply : {};
  const read = (kind: FundingKind) => readRecords(lists[LISTS[kind]]).map((row) => readSource(row, kind));
  return { bank: read('bank'), cash: read('cash'), supplier: read('supplier') };
}

function readSource(row: JsonRecord, kind: FundingKind): FundingSource {
  return {
    id: fieldText(row.id),
    name: fieldText(row.name),
    kind,
    currency: fieldText(row.currency) || 'TZS',
    available: amountOrNull(row.available) ?? Number.NaN,
    bankName: fieldText(row.bankName),
    accountLabel: fieldText(row.accountLabel),
  };
}

/** Adds an account that the user found by searching, unless the lists already have it. */
export function withSource(lists: FundingLists, source: FundingSource): FundingLists {
  const known = lists[source.kind];
  if (known.some(({ id }) => id === source.id)) return lists;
  return { ...lists, [source.kind]: [...known, source] };
}

/** Also works if the lists haven't loaded, so that the selected account always counts. */
export function addChosenSource(lists: Loaded<FundingLists>, source: FundingSource): Loaded<FundingLists> {
  const value = withSource(lists.value ?? NO_FUNDING, source);
  return lists.status === 'failed' ? { ...lists, value } : ready(value);
}

/** Writes an amount in the account's currency. Dollars have cents. */
export function fundingMoney(amount: number, currency?: string): string {
  if (!Number.isFinite(amount)) return '—';
  return fundingSourceCurrency(currency) === 'USD' ? `USD ${formatWithCents(amount)}` : formatMoneyWhole(amount);
}

/** The account named "salary account". Null if there are several, because then the user has to choose. */
export function pickSalaryAccountSource({ bank, cash, supplier }: FundingLists): FundingSource | null {
  const accounts = [...bank, ...cash].filter(isSalaryAccount);
  const named = accounts.length > 0 ? accounts : supplier.filter(isSalaryAccount);
  return named.length === 1 ? (named[0] ?? null) : null;
}

/** Tells the user if the salary account is listed under another kind than the selected one. Otherwise empty. */
export function salaryAccountListHint(kind: FundingKind, { bank, cash, supplier }: FundingLists): string {
  const isAccount = [...bank, ...cash].some(isSalaryAccount);
  const isSupplier = supplier.some(isSalaryAccount);
  if (kind === 'supplier' && isAccount && !isSupplier) {
    return 'SALARY ACCOUNT is stored as a Cash/Bank account, not supplier funds. Open Record payment · Cash/Bank, then select SALARY ACCOUNT.';
  }
  if (kind !== 'supplier' && isSupplier && !isAccount) {
    return 'SALARY ACCOUNT is a supplier fund, not a cash or bank account. Open Supplier funds, then select SALARY ACCOUNT.';
  }
  return '';
}
