import { readSlipCost } from '@/records/documents/receiptCosts';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { platesIn } from '../../reading/readReplyPlate';
import { keepOnlyParentDrafts } from '../../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { loadPartyNames } from '../knownNames';
import { missingPermissionMessage } from '../missingPermissionMessage';
import { applyTypedTotal, joinSlipLabels, type SlipBatchDraft, type SlipBatchItem } from './slipBatch';
import { isTruckCost } from './truckCostRequests';

const imports = lazyCode(async () => await import('../../imports/receiptImport'));

const TEXTS = { signIn: '', refusal: '' };

/** Truck costs are recorded before they are paid, so the amount on an unpaid bill is enough. */
export function withUnpaidBillAmounts(slips: readonly SlipBatchItem[]): readonly SlipBatchItem[] {
  return slips.map((slip) => {
    const { isUnpaid, amountNeedsReview, amountsFound = [], ...hints } = slip.hints;
    const [amount = hints.amount, another] = amountsFound;
    return isUnpaid && amount && !another ? { ...slip, hints: { ...hints, amount } } : slip;
  });
}

/** True if only an amount is missing to record the slips as truck costs. */
export function needsOnlyCostAmount(slips: readonly SlipBatchItem[], turn: Turn): true | undefined {
  const isOpen = slips.some(({ hints }) => !hints.amount || hints.isAmountGuessed);
  return (isOpen && !slips.some(cameIn) && missingPermissionMessage(turn, ['expenses'], TEXTS) === null) || undefined;
}

function cameIn({ hints, into, invoices = [] }: SlipBatchItem): boolean {
  return into !== undefined || invoices.length > 0 || hints.isReceived === true;
}

/**
 * Shows slips for truck costs for review, like other receipts. Null if an amount is missing, or if the user may not
 * record costs.
 */
export async function reviewTruckCostSlips(batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const names = await loadPartyNames(turn);
  const said =
    [turn.typedText, batch.said ?? ''].find((words) => isTruckCost(words, names)) ??
    (batch.isCost && (batch.said ?? turn.typedText));
  if (said === undefined || missingPermissionMessage(turn, ['expenses'], TEXTS) !== null) return null;
  const words = [said, ...platesIn(turn.typedText).filter((plate) => !said.includes(plate))].join(' ');
  const items = applyTypedTotal(batch);
  if (items.some(cameIn)) return null;
  const costs = items.flatMap(({ hints }, place) => readSlipCost(hints, place) ?? []);
  if (costs.length === 0 || costs.length < items.length) return null;
  const { importReceipts } = await imports.load();
  return importReceipts(joinSlipLabels(items), costs, words, { ...turn, session: keepOnlyParentDrafts(turn.session) });
}
