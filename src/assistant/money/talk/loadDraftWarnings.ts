/*
 * Collects what the user should know before saying yes to a draft. The paying party's funds and
 * the search for a duplicate are loaded side by side, then compared with the draft's amount and
 * date. The result only holds texts, so a warning doesn't stop the booking here.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';
import { normalizeAccountCurrency } from '@/records/treasury/accountCurrency';

import { loadBanks } from '../../lists/moneyLists';
import type { Turn } from '../../turn/turn';
import type { MoneyConversationConfig, PayingParty } from '../moneyConversationConfig';

/** The available funds. Null if we can't tell, which means neither zero nor enough. */
async function fundsOf({ accountId, supplierId }: PayingParty, token: string) {
  // A supplier takes precedence over an account when both are given.
  if (supplierId) {
    const { available_amount } = await fetchSupplierFunds(token, supplierId);
    return available_amount === null ? null : { amount: available_amount, currency: 'TZS' };
  }
  const account = (await loadBanks(token)).find(({ id }) => fieldText(id) === accountId);
  // A missing account or balance gives null instead of zero, which would wrongly warn of too
  // little money.
  const balance = fieldText(account?.current_balance);
  return balance
    ? { amount: amountValue(balance), currency: normalizeAccountCurrency(account?.currency) ?? 'TZS' }
    : null;
}

const BOOKED_ALREADY =
  'Angalia: tayari kuna rekodi yenye akaunti, kiasi na tarehe hiyo hiyo. Kama hii ni nyingine, andika ndio.';

/** Warnings above the summary: a possible duplicate, too little money, or a date in the future. */
export async function loadDraftWarnings<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
  draft: Draft,
  turn: Turn,
): Promise<readonly string[]> {
  const { date, invoiceDate, amount }: JsonRecord = draft;
  const paidFrom = kind.paidFrom?.(draft);
  // Each lookup catches its own failure, so a failed one costs only its own warning.
  const [funds, isBooked] = await Promise.all([
    paidFrom && fundsOf(paidFrom, turn.options.token ?? '').catch(() => null),
    kind.isBookedAlready?.(draft, turn).catch(() => false),
  ]);
  const day = fieldText(date ?? invoiceDate);
  // Equal values pass: 500 from a balance of 500 gives no warning, 501 does. Today's date and an
  // empty one give none either.
  return [
    isBooked ? BOOKED_ALREADY : '',
    funds && Number(amount) > funds.amount
      ? `Angalia: salio ni ${formatMoneyWithCents(funds.amount, funds.currency)} tu, halitoshi.`
      : '',
    day > businessDay() ? `Angalia: tarehe ${day} bado haijafika.` : '',
  ].filter(Boolean);
}
