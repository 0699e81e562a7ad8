import { businessDay } from '@/core/time/businessTime';
import { inKnownMoney, noteOf, settledAccount } from '../order-frame/idOrLabel';
import type { Filled, OrderFrame } from '../order-frame/orderFrame';
import { type CashWithdrawDraft, isTill } from './withdrawalDraft';

/** Amounts from here on are in shillings, unless the user says otherwise. */
const MANY = 100_000;
const currencyOf = (amount: Filled['amount']) =>
  amount?.currency === 'USD' ? 'USD' : amount && amount.value >= MANY ? 'TZS' : undefined;

/** Orders such as "toa 500000 operations ya kulipa wakili" (withdraw 500000 from operations to pay a lawyer). */
export const withdrawalOrder: OrderFrame<CashWithdrawDraft> = {
  slots: { account: { takes: ['account'], side: 'from' } },
  facts: ['method'],
  verbs: ['take', 'spend'],
  topics: ['withdrawal'],
  verbsForPurpose: ['pay', 'give'],
  besides: ['reduce', 'expense'],
  isNoted: true,
  hasReason: true,
  draft({ parties, amount, day, method, ...said }) {
    const { id, label, currency } = settledAccount(parties.account, amount);
    return {
      accountId: id,
      accountLabel: label,
      ...inKnownMoney(amount),
      currency: currency ?? currencyOf(amount),
      date: day ?? businessDay(),
      method: method ?? (label && isTill(label) ? 'cash' : 'check'),
      notes: noteOf(said),
    };
  },
};
