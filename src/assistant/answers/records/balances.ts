import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isUnknownAddressError } from '@/core/http/errorTests';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { supplierDisplayName } from '@/records/matching/suppliers';

import type { Period } from '../../language/periodRanges';
import { loadBanks } from '../../lists/moneyLists';
import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { tzs } from '../reading/answerTexts';
import { loadApiRows } from '../reading/companyLists';
import { buildCurrencyAmount, formatMoneyTotal, type RecordList } from './recordList';

export const readAccountCurrency = ({ currency }: JsonRecord) => fieldText(currency) || 'TZS';
export const formatBankAccountName = ({ bank_name, account_name }: JsonRecord) =>
  `${fieldText(bank_name)} · ${fieldText(account_name)}`;

const isClosed = (row: JsonRecord) => /closed/i.test(`${fieldText(row.status)} ${formatBankAccountName(row)}`);

const SELCOM = 'Selcom';
export const isSelcomAccount = ({ bank_name }: JsonRecord) => bank_name === SELCOM;

/** Loads the statement of the company's Selcom account, from which suppliers are paid. */
export async function loadSelcomAccount(
  token: string,
  { from, to }: Pick<Period, 'from' | 'to'>,
): Promise<JsonRecord | null> {
  const address = `/payments/selcom/statement?from=${from}&to=${to}`;
  const statement = await fetchAuthedResource(address, token, { priority: true }).catch((error: unknown) => {
    // Older servers don't have this statement.
    if (isUnknownAddressError(error)) return null;
    throw error;
  });
  if (!isJsonRecord(statement)) return null;
  const account = { bank_name: SELCOM, account_name: SELCOM, currency: 'TZS' };
  return { ...statement, ...account, current_balance: statement.closing_balance };
}

/**
 * Adds the amount that Selcom can pay out now. It differs from the balance in our books while payments are under way.
 */
async function withAvailable(token: string, account: JsonRecord): Promise<JsonRecord> {
  const map = await fetchAuthedResource('/payments/selcom/funding-map', token, { priority: true }).catch(() => null);
  const provider = isJsonRecord(map) ? nestedRecord(map, 'providerDisbursementAccount') : null;
  return { ...account, available: provider?.providerAvailable };
}

export async function loadRequestedAccounts(
  token: string,
  { names, currency, says }: Pick<RecordQuestionDetails, 'names' | 'currency' | 'says'>,
): Promise<readonly JsonRecord[]> {
  if (says.includes('selcom')) {
    const account = await loadSelcomAccount(token, { from: businessDay(), to: businessDay() });
    return account ? [await withAvailable(token, account)] : [];
  }
  const isNamed = (account: JsonRecord) =>
    names.length === 0 ||
    names.some(({ kind, name }) =>
      // "Account za HARBO" (accounts of HARBO) asks for accounts whose name begins with the company's name.
      kind === 'company'
        ? fieldText(account.account_name).toLowerCase().startsWith(name.toLowerCase())
        : [account.bank_name, account.account_name].includes(name),
    );
  return (await loadBanks(token)).filter(
    (account) =>
      isNamed(account) &&
      (!currency || readAccountCurrency(account) === currency) &&
      // "Cash" alone means the cash accounts, but "cash we have in the bank" means all accounts.
      (!says.includes('cash') || says.includes('banks') || /cash/i.test(formatBankAccountName(account))),
  );
}

export function formatTotalsByCurrency(amounts: readonly (readonly [amount: number, currency: string])[]): string {
  const sums = new Map<string, number>();
  for (const [amount, currency] of amounts) sums.set(currency, (sums.get(currency) ?? 0) + amount);
  const filled = [...sums].filter(([, sum]) => sum !== 0);
  return (filled.length > 0 ? filled : [...sums].slice(0, 1))
    .map(([currency, sum]) => formatMoneyWhole(sum, currency))
    .join(' + ');
}

const balanceOf = (row: JsonRecord) => buildCurrencyAmount(amountOrZero(row.current_balance), readAccountCurrency(row));

/** Balances of the company's accounts. */
export const banks: RecordList<JsonRecord> = {
  title: 'Salio la benki',
  fields: {
    accountNumber: {
      called: 'namba',
      of: ({ account_number }) => fieldText(account_number),
    },
    swift: { called: 'SWIFT', of: ({ swift_bic }) => fieldText(swift_bic) },
    branch: { called: 'tawi', of: ({ branch_name }) => fieldText(branch_name) },
  },
  none: 'hakuna akaunti',
  moduleId: 'banks',
  // Only current balances are available, so a period in the question is ignored.
  meant: (asked) => ({ ...asked, period: undefined }),
  read: loadRequestedAccounts,
  only: [
    { selcom: ['ya Selcom', () => true] },
    { closed: ['zilizofungwa', isClosed], isOpen: ['zilizo wazi', (row) => !isClosed(row)] },
  ],
  of: {
    bank: (row) => [fieldText(row.account_name), fieldText(row.bank_name)],
    company: (row) => accountNamePrefixes(fieldText(row.account_name)),
  },
  moneyOf: balanceOf,
  inDollars: true,
  count: () => '',
  total(all, says) {
    const [account] = all;
    if (account?.available !== undefined) {
      const [available, booked] = [account.available, account.current_balance].map((sum) => tzs(amountOrZero(sum)));
      return `${available} inapatikana kwa malipo · ${booked} kwenye vitabu`;
    }
    const count = `akaunti ${all.length}`;
    const isOfSums = !says.includes('contact');
    return joinFilled(
      [(!isOfSums || says.includes('count')) && count, isOfSums && formatMoneyTotal(all.map(balanceOf))],
      ' · ',
    );
  },
  lineOf: (row, says) =>
    `${formatBankAccountName(row)}: ${says.includes('contact') ? addressOf(row) : formatMoneyWhole(amountOrZero(row.current_balance), readAccountCurrency(row))}`,
  cellsOf: (row) => row,
};

/** What a payer needs: account number, branch and SWIFT code. */
function addressOf(row: JsonRecord): string {
  const [number, branch, swift] = [row.account_number, row.branch_name, row.swift_bic].map(fieldText);
  return (
    joinFilled([number && `namba ${number}`, branch && `tawi ${branch}`, swift && `SWIFT ${swift}`], ' · ') ||
    'haina namba'
  );
}

/** All beginnings of an account's name, because one of them is the company: "HARBO CARRIERS collections". */
export function accountNamePrefixes(name: string): readonly string[] {
  const words = name.split(' ');
  return words.map((_, at) => words.slice(0, at + 1).join(' '));
}

const isOfType = (type: RegExp) => (row: JsonRecord) => type.test(fieldText(row.supplier_type));

/** Filters suppliers by what they supply. */
export const SUPPLIER_TYPE_FILTERS = [
  {
    diesel: ['wa mafuta', isOfType(/fuel/i)],
    tyres: ['wa matairi', isOfType(/tyre/i)],
    spares: ['wa spare parts', isOfType(/spare/i)],
    repair: ['wa garage', isOfType(/garage/i)],
    atBorder: ['wa mpakani', isOfType(/border/i)],
    escort: ['wa escort', isOfType(/escort/i)],
    insurance: ['wa bima', isOfType(/insurance/i)],
  },
] as const;

/** Prepaid money that the company still has with each supplier. */
export const supplierFunds: RecordList<JsonRecord> = {
  title: 'Salio la suppliers',
  titleOf: (name) => `Salio la ${name}`,
  moduleId: 'supplier-balances',
  read: (token) => loadApiRows('/supplier-balances', token),
  only: SUPPLIER_TYPE_FILTERS,
  of: {
    supplier: (row) => [supplierDisplayName(row), fieldText(row.id)],
    kind: (row) => [fieldText(row.supplier_type)],
  },
  moneyOf(row) {
    const [shillings, dollars] = [amountOrZero(row.available_amount), amountOrZero(row.available_amount_usd)];
    return { tzs: shillings, usd: dollars, worth: shillings };
  },
  inDollars: true,
  count: () => '',
  isTold: true,
  more: (rows, { currency }) =>
    rows.length === 1 && currency !== 'USD'
      ? rows.map(
          (row) =>
            `• Jumla iliyowekwa: ${tzs(amountOrZero(row.total_amount))} · imetumika: ${tzs(amountOrZero(row.used_amount))}`,
        )
      : [],
  lineOf: (row) => `${supplierDisplayName(row)}: ${formatSupplierFunds(row)}`,
  cellsOf: (row) => row,
};

export const formatSupplierFunds = (row: JsonRecord) => formatTotalsByCurrency(fundsIn(row));

function fundsIn(row: JsonRecord): readonly (readonly [number, string])[] {
  const dollars = amountOrZero(row.available_amount_usd);
  return [[amountOrZero(row.available_amount), 'TZS'], ...(dollars === 0 ? [] : [[dollars, 'USD'] as const])];
}
