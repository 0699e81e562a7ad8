import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { CompanyName } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';

import { loadSuppliersForAssistant } from '../../../lists/supplierLists';
import { supplierFunds } from '../balances';
import { tellOwedToSupplier } from '../debts';
import { expenses, monthlyExpenses } from '../expenses';
import { supplierTransfers } from '../movements';
import { orders } from '../orders';
import type { TellRecords } from '../recordsAnswer';
import { payRequests } from '../requests';
import { tellList } from '../tellList';
import type { OwnRecords } from './ownList';

/** The suppliers for which somebody works: they are reached at his address. */
export async function ownSuppliers(token: string): Promise<readonly CompanyName[]> {
  const [user, suppliers] = await Promise.all([
    fetchAuthedResource('/user', token, { priority: true }),
    loadSuppliersForAssistant(token),
  ]);
  const email = isJsonRecord(user) ? fieldText(user.email).toLowerCase() : '';
  const own = suppliers.filter((supplier) => email !== '' && fieldText(supplier.email).toLowerCase() === email);
  return own.map((supplier) => ({ kind: 'supplier', name: supplierDisplayName(supplier), id: fieldText(supplier.id) }));
}

/** Whatever is asked, it is told of the supplier who asks. */
const ofOwn =
  (tell: TellRecords): TellRecords =>
  async (token, asked) => {
    const own = await ownSuppliers(token);
    const isOwn = ({ name }: CompanyName) => own.some((supplier) => supplier.name === name);
    if (own.length === 0) return { message: 'Sioni kampuni yako kwenye orodha ya suppliers. Uliza ofisi.' };
    if (asked.names.some((name) => name.kind === 'supplier' && !isOwn(name)))
      return { message: `Naweza kukuambia ya ${own.map(({ name }) => name).join(', ')} tu.` };
    return tell(token, { ...asked, names: [...asked.names.filter((name) => !isOwn(name)), ...own] });
  };

/** What our own people ask for, to buy there, is none of theirs. */
const theirRequests = {
  ...payRequests,
  of: { ...payRequests.of, supplier: (row: JsonRecord) => [fieldText(row.payee)] },
};

export const OF_SUPPLIERS: OwnRecords = {
  supplierFunds: ofOwn(tellList(supplierFunds)),
  owedToSupplier: ofOwn(tellOwedToSupplier),
  supplierTransfers: ofOwn(tellList(supplierTransfers)),
  orders: ofOwn(tellList(orders)),
  expenses: ofOwn(tellList(expenses)),
  monthlyExpenses: ofOwn(tellList(monthlyExpenses)),
  payRequests: ofOwn(tellList(theirRequests)),
};
