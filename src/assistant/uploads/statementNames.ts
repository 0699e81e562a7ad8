/*
 * Checks typed text and file names against the names of banks, suppliers and customers, which are
 * loaded with the given token. The intent of the upload picks the list for typed text, while the
 * check for file names loads the customers once and then answers without waiting. Both share one
 * test that compares word by word. A list that fails to load counts as empty, so the answer is no
 * instead of an error.
 */
import { splitIntoNameWords } from '@/records/matching/assistantText';
import { customerDisplayName } from '@/records/matching/customers';
import { supplierDisplayName } from '@/records/matching/suppliers';

import { createPhraseRegex } from '../language/phrases';
import { loadList } from '../lists/listCache';
import { loadBanks } from '../lists/moneyLists';
import { loadSuppliersForAssistant } from '../lists/supplierLists';
import { readAccountAliases } from '../money/accounts';
import type { UploadIntent } from './upload';

type Names = readonly string[];

const customerNames = async (token: string): Promise<Names> =>
  (await loadList(token, '/customers')()).map(customerDisplayName);

const NAMES: Partial<Readonly<Record<UploadIntent, (token: string) => Promise<Names>>>> = {
  bank_statement: async (token) => (await loadBanks(token)).flatMap(readAccountAliases),
  supplier_statement: async (token) => (await loadSuppliersForAssistant(token)).map(supplierDisplayName),
  customer_invoice_statement: customerNames,
};

const AROUND = createPhraseRegex('ni, ya, za, mteja, customer, supplier, msambazaji', 'gi');

/** "KOPEL" means Kopel Limited, but "Limited" alone means nobody. */
function isCalled(said: Names, name: string): boolean {
  const [first, ...others] = splitIntoNameWords(name);
  // The order of the words is free, but "Kopel Spares" fails by its extra word, and an empty
  // `said` by the missing first one.
  return first !== undefined && said.includes(first) && said.every((word) => word === first || others.includes(word));
}

/** True if the text is only the name of an account, supplier or customer. */
export async function isStatementPartyName(intent: UploadIntent, text: string, token: string): Promise<boolean> {
  const said = splitIntoNameWords(text.replace(AROUND, ' '));
  // An intent without a list gives undefined, which counts as no names below.
  const names = said.length > 0 ? await NAMES[intent]?.(token).catch(() => []) : [];
  return (names ?? []).some((name) => isCalled(said, name));
}

/** Returns a function that says whether a file is named after a customer. */
export async function createCustomerFileCheck(token: string): Promise<(name: string) => boolean> {
  const names = await customerNames(token).catch(() => []);
  return (fileName) => {
    const said = splitIntoNameWords(fileName);
    // More words may follow here, which `isCalled` refuses, but the whole name has to come first
    // and in order. Without the length check, an empty name would fit every file.
    const begins = (name: Names) => name.length > 0 && name.every((word, at) => said[at] === word);
    return names.some((name) => isCalled(said, name) || begins(splitIntoNameWords(name)));
  };
}
