import { fieldText } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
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

/** Who may pay or receive money. */
export type PartyType = 'account' | 'supplier' | 'owner';
export const PARTY_TYPES: readonly PartyType[] = ['account', 'supplier', 'owner'];
type NamesOfSorts = Readonly<Record<PartyType, ReadonlySet<string>>>;
export interface PartyNames extends NamesOfSorts {
  /**
   * Suppliers' names that are also ordinary words. "Ulinzi" (security) means the supplier only after words such as
   * "kutoka" (from) or "kwenda" (to).
   */
  readonly trades: ReadonlySet<string>;
  /** Customers' names, so that "Pwani Clearing" isn't taken for an account at Benki ya Pwani. */
  readonly customers: ReadonlySet<string>;
}

/** The short name of a bank: "NMB" for "NMB Bank Plc", "Pwani" for "Benki ya Pwani". */
function shortBankName(name: string): string {
  return bankQueryTokens(name)[0] ?? '';
}

/** The company in an account's name: "QIM" in "QIM TRANSPORT collections". */
function companyIn(name: string): string {
  const company = /^[A-Z]{3,}\b/.exec(name)?.[0] ?? '';
  // The first word of "SALARY ACCOUNT" is no company.
  return isOrdinaryWord(company) ? '' : company;
}

const MOST_WORDS = 6;

/**
 * Short forms of a name: its first word and some of the others, such as "Mkuki Chalinze" for "Mkuki Energies Chalinze".
 */
function shortened(name: string): readonly string[] {
  const [first = '', ...others] = normalizeAssistantText(name).split(' ').slice(0, MOST_WORDS);
  const found = [first];
  for (const word of others) found.push(...found.map((each) => `${each} ${word}`));
  return found.slice(1);
}

/**
 * The last words of a name: "Diesel Clinic" for "Morogoro Diesel Clinic". Ordinary words alone, such as "truck spares",
 * don't count.
 */
function endingsOf(name: string): readonly string[] {
  const words = normalizeAssistantText(name).split(' ');
  return words
    .slice(1, -1)
    .map((_, at) => words.slice(at + 1))
    .filter((ending) => !ending.every(isOrdinaryWord))
    .map((ending) => ending.join(' '));
}

const namesIn = (nameOf: (row: Rows[number]) => readonly string[]) =>
  memoizeByObject((rows: Rows): ReadonlySet<string> => {
    const names = rows.flatMap(nameOf).map(normalizeAssistantText);
    return new Set(names.filter((name) => name.length > 2 && !NO_NAMES.test(name)));
  });
/** Words that name nobody: "cash" is also a way to pay, and "benki ya" (bank of) is only the beginning of a name. */
const NO_NAMES = /^(?:cash|(?:benki?|bank)(?: (?:ya|of))?)$/;

/**
 * Accounts also go by their last word, such as "operations", but not by these words. Petty cash accounts end with a
 * town, so they don't.
 */
const NO_ENDING = /^(?:account|akaunti|dollars?|usd|tzs)$/i;
const accountEndings = namesIn(({ bank_name, account_name }) => {
  const ending = fieldText(account_name).split(' ').at(-1) ?? '';
  return fieldText(bank_name) === 'Cash' || NO_ENDING.test(ending) || isOrdinaryWord(ending) ? [] : [ending];
});

const supplierNames = namesIn((row) => [supplierDisplayName(row), ...shortened(supplierDisplayName(row))]);
/** "Gurudumu" is enough for "Gurudumu Tyres", but "fundi" (mechanic) doesn't mean "Fundi Truck Spares". */
const calledSuppliers = namesIn((row) => {
  const name = supplierDisplayName(row);
  const [first = ''] = name.split(' ');
  return [...(isOrdinaryWord(first) ? [] : [first]), ...endingsOf(name)];
});
/**
 * "Canteen" is enough for "Chakula Bora Drivers Canteen", as long as no other supplier's name ends with it and it isn't
 * a town.
 */
const supplierEndings = memoizeByObject((rows: Rows): ReadonlySet<string> => {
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
/** Truck owners often go by their first names. */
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

/** Full names come first: "QIM" means the supplier QIM, and not an account of QIM TRANSPORT. */
function withoutOthers(called: NamesOfSorts, inFull: NamesOfSorts, sort: PartyType): ReadonlySet<string> {
  const isOthers = (name: string) => !inFull[sort].has(name) && PARTY_TYPES.some((each) => inFull[each].has(name));
  return new Set([...called[sort]].filter((name) => !isOthers(name)));
}

/** Lists that can't be loaded are left out. */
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

/** All names that a text about money may contain, in small letters. */
export async function knownNames(turn: Parameters<typeof readNames>[0]): Promise<ReadonlySet<string>> {
  return (await readNames(turn)).all;
}

/** The names by type, including short forms. */
export async function loadPartyNames(turn: Parameters<typeof readNames>[0]): Promise<PartyNames> {
  return (await readNames(turn)).parties;
}
