import { isSamePayee } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { saysPaid, wasNeverPaid } from '@/assistant/money/slips/on-papers/noPayment';
import { amountsOf } from '@/assistant/money/slips/on-papers/slipTwins';
import { paidIn } from '@/assistant/money/slips/slipsOfDraft';
import type { Turn } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { extractSlipAmount } from '@/records/documents/slips/slipAmounts';
import { papersHeldIn } from './heldPapers';

/**
 * Below a paper that shows a payment as failed, returned or waiting, who orders that same payment may mean that it was sent
 * again: unless he says so, he hears it before his yes. Empty for any other money.
 */
export function tellNeverPaid(draft: JsonRecord, payee: string | undefined, { words, session }: Turn): string {
  if (saysPaid(words)) return '';
  const amount = Number(paidIn(draft).amount);
  const paper = papersHeldIn(session)?.items.find((item) => {
    const { beneficiary, rawText = '' } = item.hints;
    const isOther = payee && beneficiary && !isSamePayee(payee, beneficiary);
    return !isOther && wasNeverPaid(item) && amountsOf(extractSlipAmount(rawText)).includes(amount);
  });
  return paper
    ? `⚠️ Kwa ${paper.label}, pesa hii haikulipwa. Endelea kama tu imetumwa tena na kufika, la sivyo andika ghairi.`
    : '';
}
