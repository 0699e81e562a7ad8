import { businessDay } from '@/core/time/businessTime';
import type { CommandFrame, FilledFrame } from '../command-frame/commandFrame';
import { findAccountInCurrency, joinPurposesAndNote, readSupportedAmount } from '../command-frame/idOrLabel';
import { type CashWithdrawDraft, isPettyCash, readOpeningMethod } from './withdrawalDraft';

/** Amounts from here on are in shillings, unless the user says otherwise. */
const MANY = 100_000;
const currencyOf = (amount: FilledFrame['amount']) =>
  amount?.currency === 'USD' ? 'USD' : amount && amount.value >= MANY ? 'TZS' : undefined;

/** Orders such as "toa 500000 operations ya kulipa wakili" (withdraw 500000 from operations to pay a lawyer). */
export const withdrawalCommandFrame: CommandFrame<CashWithdrawDraft> = {
  slots: { account: { takes: ['account'], side: 'from' } },
  facts: ['method'],
  verbs: ['take', 'spend'],
  topics: ['withdrawal'],
  verbsForPurpose: ['pay', 'give'],
  besides: ['reduce', 'expense'],
  isNoted: true,
  hasReason: true,
  draft({ parties, amount, day, method, ...said }, { typedText }) {
    const { id, label, currency } = findAccountInCurrency(parties.account, amount);
    return {
      accountId: id,
      accountLabel: label,
      ...readSupportedAmount(amount),
      currency: currency ?? currencyOf(amount),
      date: day ?? businessDay(),
      method: method ?? (label && isPettyCash(label) ? 'cash' : (readOpeningMethod(typedText) ?? 'check')),
      notes: joinPurposesAndNote(said),
    };
  },
};
