import { anywhere } from '@/assistant/language/phrases';
import { loadList } from '@/assistant/lists/listCache';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import { namesOfAccount } from '@/assistant/money/names/accounts';
import { accountRecords } from '@/assistant/money/order-frame/recordNames';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { isNamedWhole } from '@/assistant/reading/names/namedWhole';
import { namesToldApart } from '@/assistant/reading/names/namesToldApart';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { tellsWhereabouts } from '@/assistant/uploads/told/whereabouts';
import type { UploadIntent } from '@/assistant/uploads/upload';
import { currenciesIn } from '@/core/money/namedCurrency';
import { customerDisplayName } from '@/records/matching/customers';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';

type Names = readonly string[];

const customerNames = async (token: string): Promise<Names> =>
  (await loadList(token, '/customers')()).map(customerDisplayName);

const namedOnce = (names: Names): readonly Names[] => names.map((name) => [name]);

/** Whose statements there are, each with all its names. */
const NAMES: Partial<Readonly<Record<UploadIntent, (token: string) => Promise<readonly Names[]>>>> = {
  bank_statement: async (token) => (await loadBanks(token)).map(namesOfAccount),
  supplier_statement: async (token) => namedOnce((await loadSuppliersForAssistant(token)).map(supplierDisplayName)),
  customer_invoice_statement: async (token) => namedOnce(await customerNames(token)),
};

const AROUND = anywhere('ni, ya, za, mteja, customer, supplier, msambazaji', 'gi');

const wordsOf = (text: string): Names => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** "KOPEL" is Kopel Limited; "Limited" alone is nobody. */
function isCalled(said: Names, name: string): boolean {
  const [first, ...others] = wordsOf(name);
  return first !== undefined && said.includes(first) && said.every((word) => word === first || others.includes(word));
}

/** Is the text nothing but the name of somebody who may have such a statement? A list that can't be read knows nobody. */
export async function isStatementName(intent: UploadIntent, text: string, token: string): Promise<boolean> {
  const said = wordsOf(text.replace(AROUND, ' '));
  const names = said.length > 0 ? await NAMES[intent]?.(token).catch(() => []) : [];
  return (names ?? []).flat().some((name) => isCalled(said, name));
}

const onlyOf = (names: Names): string | null => {
  const [name, another] = new Set(names);
  return name && !another ? name : null;
};

const allNames = (names: Names) => names.join(' ');

/** "Usd account of harbo", "tunaitumia kama petty cash ya dar": the only account that a text names, in whatever words. */
async function accountNamedIn(text: string, token: string): Promise<string | null> {
  const accounts = accountRecords(await loadBanks(token).catch(() => []));
  const [currency, another] = currenciesIn(text);
  const isMeant = ({ row }: (typeof accounts)[number]) =>
    !currency || another !== undefined || normalizeBankAccountListCurrency(row) === currency;
  const named = factsIn(text, accounts, []).facts.flatMap((fact) => {
    const isOne = fact.is === 'party' && !fact.isDenied && !tellsWhereabouts(fact, text, 'account');
    return isOne ? (fact.named.account?.records.filter(isMeant) ?? []) : [];
  });
  return onlyOf(named.map(({ label }) => label));
}

/**
 * "Ya nani? Ya Petty cash Tunduma", "hii imetolewa na kituo cha Mkuki kilichopo Makambako": the only one whom a text names in full,
 * else by a word that no other has.
 */
export async function statementNameIn(intent: UploadIntent, text: string, token: string): Promise<string | null> {
  if (intent === 'bank_statement') return accountNamedIn(text, token);
  const owners = (await NAMES[intent]?.(token).catch(() => [])) ?? [];
  const named = onlyOf(owners.flat().filter((name) => isNamedWhole(name, text)));
  const told = onlyOf(namesToldApart(owners.map(allNames), withoutDenied(text)));
  return named ?? owners.find((names) => allNames(names) === told)?.[0] ?? null;
}

/** Tells for files whether they are called like a customer, with or without a month behind the name. */
export async function customersByName(token: string): Promise<(name: string) => boolean> {
  const names = await customerNames(token).catch(() => []);
  return (fileName) => {
    const said = wordsOf(fileName);
    const begins = (name: Names) => name.length > 0 && name.every((word, at) => said[at] === word);
    return names.some((name) => isCalled(said, name) || begins(wordsOf(name)));
  };
}
