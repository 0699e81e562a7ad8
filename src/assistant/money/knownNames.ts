import { fieldText } from '@/core/json/jsonRecord';
import { oncePer } from '@/core/json/oncePer';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { bankQueryTokens } from '@/records/matching/bankRequest';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';

import type { Rows } from '../lists/listCache';
import { loadBanks, loadOwners } from '../lists/moneyLists';
import { loadSuppliersForAssistant } from '../lists/supplierLists';
import { oncePerMessage } from '../turn/oncePerMessage';

/** The word by which everybody calls a bank: "NMB" of "NMB Bank Plc", "Pwani" of "Benki ya Pwani". */
function shortBankName(name: string): string {
  return bankQueryTokens(name)[0] ?? '';
}

/** Accounts are called by their company: "QIM" of "QIM TRANSPORT collections". */
function companyIn(name: string): string {
  return /^[A-Z]{3,}\b/.exec(name)?.[0] ?? '';
}

const namesIn = (nameOf: (row: Rows[number]) => readonly string[]) =>
  oncePer((rows: Rows) =>
    rows
      .flatMap(nameOf)
      .map(normalizeAssistantText)
      .filter((name) => name.length > 2),
  );
const supplierNames = namesIn((row) => [supplierDisplayName(row)]);
/** People go by their first names. */
const ownerNames = namesIn((row) => {
  const name = truckOwnerDisplayName(row);
  return [name, name.split(' ')[0] ?? ''];
});
const bankNames = namesIn(({ bank_name, account_name }) => {
  const [bank, account] = [fieldText(bank_name), fieldText(account_name)];
  return [bank, shortBankName(bank), account, companyIn(account)];
});
/** The till is called so, and a way to pay. */
const NO_NAMES: readonly string[] = ['cash'];

/** All whom a text about money may name, in small letters; without the lists that can't be read. */
export const knownNames = oncePerMessage(async ({ options }): Promise<ReadonlySet<string>> => {
  const token = options.token ?? '';
  const [suppliers, banks, owners] = await Promise.all([
    loadSuppliersForAssistant(token).catch(() => []),
    loadBanks(token).catch(() => []),
    loadOwners(token).then(
      (known) => known.owners,
      () => [],
    ),
  ]);
  const names = new Set([...supplierNames(suppliers), ...bankNames(banks), ...ownerNames(owners)]);
  for (const name of NO_NAMES) names.delete(name);
  return names;
});
