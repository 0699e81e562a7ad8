import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';
import { accountCurrencyOf } from '@/records/treasury/accountCurrency';

import { plateNamedIn } from '@/records/trucks/plates';
import { loadBanks } from '../../lists/moneyLists';
import type { Turn } from '../../turn/turn';
import { bookedText } from '../booking/paymentsInBooks';
import { bookedInstead } from '../booking/readPayments';

/** From which account or funds a draft takes its money. */
export interface PaidFrom {
  readonly accountId?: string;
  readonly supplierId?: string;
}

/** What is there, with its currency; null where nobody can tell: that is neither nothing nor enough. */
export async function fundsOf({ accountId, supplierId }: PaidFrom, token: string) {
  if (supplierId) {
    const { available_amount } = await fetchSupplierFunds(token, supplierId);
    return available_amount === null ? null : { amount: available_amount, currency: 'TZS' };
  }
  const account = (await loadBanks(token)).find(({ id }) => fieldText(id) === accountId);
  const balance = fieldText(account?.current_balance);
  return balance ? { amount: amountValue(balance), currency: accountCurrencyOf(account?.currency) ?? 'TZS' } : null;
}

/** The same money may stand in the books by another name: as a truck's cost, an order or a top-up. */
export async function tellInBooks(
  { date, amount, notes, description }: JsonRecord,
  { accountId }: PaidFrom,
  payee: string | undefined,
  { options }: Turn,
): Promise<{ readonly isSame: boolean; readonly told: string }> {
  const words = [notes, description, payee].map(fieldText).filter(Boolean).join(' ');
  const owner = plateNamedIn('', words);
  const paid = { day: fieldText(date), amount: Number(amount), words, ...(owner && { owner }) };
  const isKnown = accountId && paid.day && paid.amount > 0;
  const found = isKnown ? await bookedInstead({ ...paid, accountId }, options.token ?? '') : undefined;
  if (!found) return { isSame: false, told: '' };
  const isSame = found.likeness === 'same';
  const told = isSame
    ? `⚠️ Vitabu vina hii tayari: ${bookedText(found.booked)}. Ukijibu ndio, itarekodiwa mara ya pili.`
    : `⚠️ Vitabu vina ${bookedText(found.booked)}. Kama ni hiyo hiyo, andika ghairi; ndio itarekodi nyingine.`;
  return { isSame, told };
}

/** What a careful colleague asks before he books it: the summary begins with it. */
export async function doubtsAbout(
  { date, invoiceDate, amount }: JsonRecord,
  paidFrom: PaidFrom | undefined,
  { options }: Turn,
): Promise<readonly string[]> {
  const funds = paidFrom && (await fundsOf(paidFrom, options.token ?? '').catch(() => null));
  const day = fieldText(date ?? invoiceDate);
  return [
    funds && Number(amount) > funds.amount
      ? `Angalia: salio ni ${formatMoneyWithCents(funds.amount, funds.currency)} tu, halitoshi.`
      : '',
    day > businessDay() ? `Angalia: tarehe ${day} bado haijafika.` : '',
  ].filter(Boolean);
}
