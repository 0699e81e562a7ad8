import { fieldText } from '@/core/json/jsonRecord';
import { oncePer } from '@/core/json/oncePer';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { bankQueryTokens } from '@/records/matching/bankRequest';
import { customerDisplayName } from '@/records/matching/customers';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';

import { isTown } from '../answers/logistics/places';
import type { Rows } from '../lists/listCache';
import { loadBanks, loadCustomers, loadOwners } from '../lists/moneyLists';
import { loadSuppliersForAssistant } from '../lists/supplierLists';
import { isOrdinaryWord } from '../reading/ordinaryWords';
import { oncePerMessage } from '../turn/oncePerMessage';

/** Whom money may come from or go to. */
export type PartySort = 'account' | 'supplier' | 'owner';
export const PARTY_SORTS: readonly PartySort[] = ['account', 'supplier', 'owner'];
type NamesOfSorts = Readonly<Record<PartySort, ReadonlySet<string>>>;
export interface PartyNames extends NamesOfSorts {
  /** "Ulinzi" names that supplier only behind "kutoka" or "kwenda": else it is what money is for. */
  readonly trades: ReadonlySet<string>;
  /** "Pwani Clearing" is no account at Benki ya Pwani. */
  readonly customers: ReadonlySet<string>;
}

/** The word by which everybody calls a bank: "NMB" of "NMB Bank Plc", "Pwani" of "Benki ya Pwani". */
function shortBankName(name: string): string {
  return bankQueryTokens(name)[0] ?? '';
}

/** Accounts are called by their company: "QIM" of "QIM TRANSPORT collections". */
function companyIn(name: string): string {
  const company = /^[A-Z]{3,}\b/.exec(name)?.[0] ?? '';
  // "SALARY ACCOUNT"
  return isOrdinaryWord(company) ? '' : company;
}

const MOST_WORDS = 6;

/** "Mkuki Chalinze" for "Mkuki Energies Chalinze", "petty cash dar": the first word with any of the others. */
function shortened(name: string): readonly string[] {
  const [first = '', ...others] = normalizeAssistantText(name).split(' ').slice(0, MOST_WORDS);
  const found = [first];
  for (const word of others) found.push(...found.map((each) => `${each} ${word}`));
  return found.slice(1);
}

/** "Diesel clinic" for "Morogoro Diesel Clinic", but no "truck spares" for a shop that sells them. */
function endingsOf(name: string): readonly string[] {
  const words = normalizeAssistantText(name).split(' ');
  return words
    .slice(1, -1)
    .map((_, at) => words.slice(at + 1))
    .filter((ending) => !ending.every(isOrdinaryWord))
    .map((ending) => ending.join(' '));
}

const namesIn = (nameOf: (row: Rows[number]) => readonly string[]) =>
  oncePer((rows: Rows): ReadonlySet<string> => {
    const names = rows.flatMap(nameOf).map(normalizeAssistantText);
    return new Set(names.filter((name) => name.length > 2 && !NO_NAMES.test(name)));
  });
/** The till is called so, and a way to pay; "benki ya" only begins a name. */
const NO_NAMES = /^(?:cash|(?:benki?|bank)(?: (?:ya|of))?)$/;

/** "Operations" for "HARBO LOGISTICS operations"; a till ends with its town. */
const NO_ENDING = /^(?:account|akaunti|dollars?|usd|tzs)$/i;
const accountEndings = namesIn(({ bank_name, account_name }) => {
  const ending = fieldText(account_name).split(' ').at(-1) ?? '';
  return fieldText(bank_name) === 'Cash' || NO_ENDING.test(ending) || isOrdinaryWord(ending) ? [] : [ending];
});

const supplierNames = namesIn((row) => [supplierDisplayName(row), ...shortened(supplierDisplayName(row))]);
/** "Gurudumu" for "Gurudumu Tyres", but no "fundi" for "Fundi Truck Spares". */
const calledSuppliers = namesIn((row) => {
  const name = supplierDisplayName(row);
  const [first = ''] = name.split(' ');
  return [...(isOrdinaryWord(first) ? [] : [first]), ...endingsOf(name)];
});
/** "Canteen" for "Chakula Bora Drivers Canteen", where no other name ends so, and no town is called so. */
const supplierEndings = oncePer((rows: Rows): ReadonlySet<string> => {
  const endings = rows.map((row) => normalizeAssistantText(supplierDisplayName(row)).split(' ').slice(1).at(-1) ?? '');
  return new Set(
    endings.filter(
      (word, at) =>
        word.length > 4 &&
        endings.indexOf(word) === at &&
        endings.lastIndexOf(word) === at &&
        !isOrdinaryWord(word) &&
        !isTown(word),
    ),
  );
});
const customerNames = namesIn((row) => [customerDisplayName(row), ...shortened(customerDisplayName(row))]);
const supplierTrades = namesIn((row) => {
  const [first = ''] = supplierDisplayName(row).split(' ');
  return isOrdinaryWord(first) && !/^mpaka$/i.test(first) ? [first] : [];
});
const supplierNamesInFull = namesIn((row) => [supplierDisplayName(row)]);
const accountNamesInFull = namesIn(({ bank_name, account_name }) => [bank_name, account_name].map(fieldText));
const ownerNames = namesIn((row) => [truckOwnerDisplayName(row)]);
/** People go by their first names. */
const firstNames = namesIn((row) => [truckOwnerDisplayName(row).split(' ')[0] ?? '']);
const accountNames = namesIn(({ bank_name, account_name }) => {
  const [bank, account] = [fieldText(bank_name), fieldText(account_name)];
  const short = shortBankName(bank);
  return [
    bank,
    short,
    account,
    companyIn(account),
    ...shortened(account),
    ...shortened(`${short} ${account}`),
    ...shortened(`${bank} ${account}`),
  ];
});

/** "QIM" is the supplier of that name before it is short for an account of QIM TRANSPORT. */
function withoutOthers(called: NamesOfSorts, inFull: NamesOfSorts, sort: PartySort): ReadonlySet<string> {
  const isOthers = (name: string) => !inFull[sort].has(name) && PARTY_SORTS.some((each) => inFull[each].has(name));
  return new Set([...called[sort]].filter((name) => !isOthers(name)));
}

/** Without the lists that can't be read. */
const readNames = oncePerMessage(async ({ options }) => {
  const token = options.token ?? '';
  const [suppliers, banks, owners, customers] = await Promise.all([
    loadSuppliersForAssistant(token).catch(() => []),
    loadBanks(token).catch(() => []),
    loadOwners(token).then(
      (known) => known.owners,
      () => [],
    ),
    loadCustomers(token).catch(() => []),
  ]);
  const known = [supplierNames(suppliers), accountNames(banks), ownerNames(owners), firstNames(owners)];
  const called: NamesOfSorts = {
    account: new Set([...accountNames(banks), ...accountEndings(banks)]),
    supplier: new Set([...supplierNames(suppliers), ...calledSuppliers(suppliers), ...supplierEndings(suppliers)]),
    owner: new Set([...ownerNames(owners), ...firstNames(owners)]),
  };
  const inFull: NamesOfSorts = {
    account: accountNamesInFull(banks),
    supplier: supplierNamesInFull(suppliers),
    owner: ownerNames(owners),
  };
  const parties = {
    account: withoutOthers(called, inFull, 'account'),
    supplier: withoutOthers(called, inFull, 'supplier'),
    owner: withoutOthers(called, inFull, 'owner'),
    trades: supplierTrades(suppliers),
    customers: customerNames(customers),
  };
  return { parties, all: new Set(known.flatMap((names) => [...names])) };
});

/** All whom a text about money may name, in small letters. */
export async function knownNames(turn: Parameters<typeof readNames>[0]): Promise<ReadonlySet<string>> {
  return (await readNames(turn)).all;
}

/** The same by what they are, also as they are called for short. */
export async function partyNames(turn: Parameters<typeof readNames>[0]): Promise<PartyNames> {
  return (await readNames(turn)).parties;
}
