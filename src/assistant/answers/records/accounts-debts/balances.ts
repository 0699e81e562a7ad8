/*
 * Answers how much money lies in the company's accounts and how much of it lies with suppliers.
 * For accounts, the names in the question choose first, then the currency, then the word for cash,
 * while a question about Selcom skips these steps and reads that account alone. A dollar rate is
 * added to the rows only when dollars are present, because the total is written from the rows
 * themselves. Sums stay separate per currency; a converted total is only an addition to them. The
 * supplier part has its own source and shares the sum texts, the account name prefixes and the
 * supplier types with other answers.
 */
import { isTown, withCountries } from '@/assistant/answers/logistics/places';
import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { readList } from '@/assistant/answers/reading/companyLists';
import { inCurrency, moneyText, type RecordList } from '@/assistant/answers/records/recordList';
import type { Period } from '@/assistant/language/periods/calendarPeriods';
import { lastRate } from '@/assistant/lists/lastRate';
import { loadBanks } from '@/assistant/lists/moneyLists';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { lacksAddress } from '@/core/http/errorTests';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { CompanyName } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';

/**
 * Accounts without a currency are treated as shilling accounts.
 */
export const currencyOf = ({ currency }: JsonRecord) => fieldText(currency) || 'TZS';
export const nameOf = ({ bank_name, account_name }: JsonRecord) =>
  `${fieldText(bank_name)} · ${fieldText(account_name)}`;

/**
 * The names are searched as well as the status, so an account with "closed" in its name counts as
 * closed whatever its status says.
 */
const isClosed = (row: JsonRecord) => /closed/i.test(`${fieldText(row.status)} ${nameOf(row)}`);

export const SELCOM = 'Selcom';
export const isSelcom = ({ bank_name }: JsonRecord) => bank_name === SELCOM;

/** The company's account there, from which suppliers are paid, as its statement of some days tells it. */
export async function readSelcom(token: string, { from, to }: Pick<Period, 'from' | 'to'>): Promise<JsonRecord | null> {
  const address = `/payments/selcom/statement?from=${from}&to=${to}`;
  const statement = await fetchAuthedResource(address, token, { priority: true }).catch((error: unknown) => {
    // Older servers have none.
    if (lacksAddress(error)) return null;
    // Other failures must go on to the caller. Returning null for them would make a failed request
    // look like a company without this account.
    throw error;
  });
  if (!isJsonRecord(statement)) return null;
  const account = { bank_name: SELCOM, account_name: SELCOM, currency: 'TZS' };
  // The fixed fields come after the statement and override its own. The closing balance is copied
  // to `current_balance`, so the balance code for banks works on this record without a special
  // case.
  return { ...statement, ...account, current_balance: statement.closing_balance };
}

/** Payments may be under way that the books have taken off already, or not yet. */
async function withAvailable(token: string, account: JsonRecord): Promise<JsonRecord> {
  // Any failure here is swallowed on purpose: `available` is then undefined, and `total` falls
  // back to the ordinary balance text.
  const map = await fetchAuthedResource('/payments/selcom/funding-map', token, { priority: true }).catch(() => null);
  const provider = isJsonRecord(map) ? nestedRecord(map, 'providerDisbursementAccount') : null;
  return { ...account, available: provider?.providerAvailable };
}

/**
 * The first word stands for the owner: "HARBO CARRIERS collections" gives "HARBO".
 */
const ownerOf = ({ account_name }: JsonRecord) => fieldText(account_name).split(' ', 1)[0];

/** "Fuel float, dola za HARBO, petty cash Dar": a currency chooses among the accounts of whoever has one in it. */
function inAskedCurrency(
  accounts: readonly JsonRecord[],
  { names, currency }: Pick<AskedRecords, 'names' | 'currency'>,
): readonly JsonRecord[] {
  // Without a currency all accounts stay; with one that no account has, the result is empty.
  // Suppose "Fuel float" and "HARBO shillings" are in TZS, "HARBO dollars" is in USD, and dollars
  // are asked for. "HARBO dollars" is chosen, "HARBO shillings" drops out because its owner has a
  // dollar account, and "Fuel float" stays if it was named itself.
  const chosen = accounts.filter((account) => currencyOf(account) === currency);
  if (!currency || chosen.length === 0) return currency ? chosen : accounts;
  const owners = chosen.map(ownerOf);
  const isNamed = ({ account_name }: JsonRecord) => names.some(({ name }) => name === account_name);
  return accounts.filter(
    (account) => chosen.includes(account) || (isNamed(account) && !owners.includes(ownerOf(account))),
  );
}

export async function askedAccounts(
  token: string,
  { names, currency, says }: Pick<AskedRecords, 'names' | 'currency' | 'says'>,
): Promise<readonly JsonRecord[]> {
  // Names and currency are ignored here. One day is enough for the statement, since only its
  // closing balance is needed.
  if (says.includes('selcom')) {
    const account = await readSelcom(token, { from: businessDay(), to: businessDay() });
    return account ? [await withAvailable(token, account)] : [];
  }
  // A place fits every account at this point, so it doesn't narrow the choice; `of.place` compares
  // it later. Names other than places and companies must equal the bank or account name exactly.
  const isOf =
    (account: JsonRecord) =>
    ({ kind, name }: CompanyName) =>
      kind === 'place' ||
      // "Account za HARBO" are those that are called after the company.
      (kind === 'company'
        ? fieldText(account.account_name).toLowerCase().startsWith(name.toLowerCase())
        : [account.bank_name, account.account_name].includes(name));
  const all = await loadBanks(token);
  // "Operations ya Benki ya Pwani" is one account, and "petty cash na operations" are several.
  const ofAllNames = all.filter((account) => names.every(isOf(account)));
  // Without names, `every` holds for each account, so all are kept. With names, an account that
  // fits all of them wins; only if there is none do accounts that fit any single name count.
  const named = ofAllNames.length > 0 ? ofAllNames : all.filter((account) => names.some(isOf(account)));
  return inAskedCurrency(named, { names, currency }).filter(
    // "Cash we have in the bank" is money.
    (account) => !says.includes('cash') || says.includes('banks') || /cash/i.test(nameOf(account)),
  );
}

/**
 * Zero sums are left out, so 100 TZS and 0 USD show only the shillings. If all sums are zero, the
 * first currency is still shown, and an empty list gives an empty text.
 */
export function sumText(amounts: readonly (readonly [amount: number, currency: string])[]): string {
  const sums = new Map<string, number>();
  for (const [amount, currency] of amounts) sums.set(currency, (sums.get(currency) ?? 0) + amount);
  const filled = [...sums].filter(([, sum]) => sum !== 0);
  return (filled.length > 0 ? filled : [...sums].slice(0, 1))
    .map(([currency, sum]) => formatMoneyWhole(sum, currency))
    .join(' + ');
}

const balanceOf = (row: JsonRecord) => inCurrency(readableAmount(row.current_balance), currencyOf(row));

/** Accounts with dollars know what one is worth, as far as the invoices tell it. */
async function accountsWithRate(token: string, asked: AskedRecords): Promise<readonly JsonRecord[]> {
  const accounts = await askedAccounts(token, asked);
  // The rate is requested only if some account holds dollars. A rate of 0 means that no conversion
  // is shown.
  const rate = accounts.some((row) => balanceOf(row).usd !== 0) ? await lastRate(token) : 0;
  return rate > 0 ? accounts.map((row) => ({ ...row, rate })) : accounts;
}

/** What lies in them, each in its own money, and what all of that comes to. */
function balancesText(accounts: readonly JsonRecord[]): string {
  const balances = accounts.map(balanceOf);
  // Each row carries the same rate, so the first one is enough; without rows or a rate this is 0.
  // With 1,000,000 TZS, 100 USD and a rate of 2,500, the worth is 1,250,000.
  const rate = readableAmount(accounts[0]?.rate);
  const worth = sumOf(balances, (balance) => balance.tzs + balance.usd * rate);
  return `${moneyText(balances)}${rate > 0 ? ` (sawa na ${tzs(worth)}, dola kwa ${tzs(rate)})` : ''}`;
}

/** "Akaunti ya HARBO CARRIERS bado inatumika?" asks how it stands. */
function withStateTold({ says, names }: AskedRecords): AskedRecords['says'] {
  // With one named account, words about its state must not reach the filters in `only`: asking
  // whether it is closed would filter out an open account instead of telling its state.
  const isOfOne = names.length === 1 && names[0]?.kind === 'bank';
  return isOfOne ? says.map((said) => (['isOpen', 'closed', 'inUse'].includes(said) ? 'standing' : said)) : says;
}

/** What lies in the banks, or in those that are named. */
export const banks: RecordList<JsonRecord> = {
  title: 'Salio la benki',
  fields: {
    accountNumber: {
      called: 'namba',
      of: ({ account_number }) => fieldText(account_number),
    },
    swift: { called: 'SWIFT', of: ({ swift_bic }) => fieldText(swift_bic) },
    branch: { called: 'tawi', of: ({ branch_name }) => fieldText(branch_name) },
    standing: { called: '', by: ['inUse'], of: (row) => (isClosed(row) ? 'imefungwa' : 'inatumika') },
  },
  none: 'hakuna akaunti',
  moduleId: 'banks',
  // Balances are those of now.
  meant: (asked) => ({ ...asked, says: withStateTold(asked), period: undefined }),
  read: accountsWithRate,
  only: [
    { selcom: ['ya Selcom', () => true] },
    { closed: ['zilizofungwa', isClosed], isOpen: ['zilizo wazi', (row) => !isClosed(row)] },
  ],
  of: {
    bank: (row) => [fieldText(row.account_name), fieldText(row.bank_name)],
    // Each prefix of the account name is offered, so the company is found whether it is named by
    // one word or by several.
    company: (row) => beginningsOf(fieldText(row.account_name)),
    // Besides the branch, single words of the account name count if they are towns, as the last
    // word in "petty cash Dar" may be.
    place: (row) =>
      withCountries([fieldText(row.branch_name), ...fieldText(row.account_name).split(' ').filter(isTown)]),
  },
  moneyOf: balanceOf,
  inDollars: true,
  // No separate count is given, because `total` writes the number of accounts itself.
  count: () => '',
  total(all, says) {
    const [account] = all;
    // Only the Selcom account gets `available`, and it is read alone, so looking at the first row
    // is enough. Both amounts are shown because they can differ.
    if (account?.available !== undefined) {
      const [available, booked] = [account.available, account.current_balance].map((sum) => tzs(readableAmount(sum)));
      return `${available} inapatikana kwa malipo · ${booked} kwenye vitabu`;
    }
    const count = `akaunti ${all.length}`;
    const isOfSums = !says.includes('contact');
    // Questions about payment details get the number of accounts but no sums. Otherwise the sums
    // are shown, with the number in front only if it was asked for.
    return joinFilled([(!isOfSums || says.includes('count')) && count, isOfSums && balancesText(all)], ' · ');
  },
  lineOf: (row, says) =>
    `${nameOf(row)}: ${says.includes('contact') ? addressOf(row) : formatMoneyWhole(readableAmount(row.current_balance), currencyOf(row))}`,
  // The rate was added for the total and isn't part of the account, so it is removed from the
  // rows.
  cellsOf: ({ rate, ...row }) => row,
};

/** What somebody needs to know who pays into it. */
function addressOf(row: JsonRecord): string {
  // Missing parts are skipped, and the fallback text appears only if all three are empty.
  const [number, branch, swift] = [row.account_number, row.branch_name, row.swift_bic].map(fieldText);
  return (
    joinFilled([number && `namba ${number}`, branch && `tawi ${branch}`, swift && `SWIFT ${swift}`], ' · ') ||
    'haina namba'
  );
}

/** Accounts are called after the company: "HARBO CARRIERS collections". */
export function beginningsOf(name: string): readonly string[] {
  // "HARBO CARRIERS collections" gives "HARBO", "HARBO CARRIERS" and the full name.
  const words = name.split(' ');
  return words.map((_, at) => words.slice(0, at + 1).join(' '));
}

/**
 * Part of the type is enough and case doesn't matter, so "Fuel station" counts as a diesel
 * supplier.
 */
const isOfType = (type: RegExp) => (row: JsonRecord) => type.test(fieldText(row.supplier_type));

/** What somebody supplies. */
export const SUPPLIER_TYPES = {
  diesel: ['wa mafuta', isOfType(/fuel/i)],
  tyres: ['wa matairi', isOfType(/tyre/i)],
  spares: ['wa spare parts', isOfType(/spare/i)],
  repair: ['wa garage', isOfType(/garage/i)],
  atBorder: ['wa mpakani', isOfType(/border/i)],
  escort: ['wa escort', isOfType(/escort/i)],
  insurance: ['wa bima', isOfType(/insurance/i)],
} as const;

/** As the company's books write it for others who sell the same; empty where nobody does. */
export function supplierTypeIn(suppliers: readonly JsonRecord[], sells: string): string {
  // "diesel" finds the first supplier whose type contains "fuel" and returns that type as it is
  // written there. A word without an entry in the table must equal a supplier's type, apart from
  // case.
  const [, isOfKind] = Object.entries(SUPPLIER_TYPES).find(([word]) => word === sells)?.[1] ?? [];
  const isCalledSo = ({ supplier_type }: JsonRecord) => fieldText(supplier_type).toLowerCase() === sells.toLowerCase();
  return sells && fieldText(suppliers.find(isOfKind ?? isCalledSo)?.supplier_type);
}

/** What is left of the money that lies with suppliers. */
export const supplierFunds: RecordList<JsonRecord> = {
  title: 'Salio la suppliers',
  titleOf: (name) => `Salio la ${name}`,
  moduleId: 'supplier-balances',
  read: (token) => readList('/supplier-balances', token),
  only: [SUPPLIER_TYPES],
  of: {
    supplier: (row) => [supplierDisplayName(row), fieldText(row.id)],
    kind: (row) => [fieldText(row.supplier_type)],
  },
  moneyOf(row) {
    const [shillings, dollars] = [readableAmount(row.available_amount), readableAmount(row.available_amount_usd)];
    // `worth` counts shillings only, so a supplier who holds nothing but dollars has a worth of 0.
    return { tzs: shillings, usd: dollars, worth: shillings };
  },
  inDollars: true,
  count: () => '',
  isTold: true,
  // These two figures are in shillings, so they are left out of dollar questions, and they are
  // told only for a single supplier.
  more: (rows, { currency }) =>
    rows.length === 1 && currency !== 'USD'
      ? rows.map(
          (row) =>
            `• Jumla iliyowekwa: ${tzs(readableAmount(row.total_amount))} · imetumika: ${tzs(readableAmount(row.used_amount))}`,
        )
      : [],
  lineOf: (row) => `${supplierDisplayName(row)}: ${fundsText(row)}`,
  cellsOf: (row) => row,
};

export const fundsText = (row: JsonRecord) => sumText(fundsIn(row));

function fundsIn(row: JsonRecord): readonly (readonly [number, string])[] {
  const dollars = readableAmount(row.available_amount_usd);
  // Shillings are listed even when they are zero, which gives `sumText` something to show for an
  // empty balance. Zero dollars aren't listed at all.
  return [[readableAmount(row.available_amount), 'TZS'], ...(dollars === 0 ? [] : [[dollars, 'USD'] as const])];
}
