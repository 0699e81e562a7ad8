/*
 * Reads the uploaded files one by one into slips and gives those that opened, as one batch, to the
 * conversation about payment slips. Files that fail to open are named in a note that goes before
 * the reply; if none opened, the note is the whole reply. While a bank reconciliation is open, a
 * lone payment slip goes there instead, unless its purpose was already chosen.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { explainNonPaymentDocuments } from '../money/slips/nonPaymentDocuments';
import { readSlips } from '../money/slips/readSlips';
import { removeKnownSlips, type SlipBatchItem, sumSlipBatchAmounts } from '../money/slips/slipBatch';
import { markOppositePaymentsForReview } from '../money/slips/slipDoubts';
import type { SlipBatchAction } from '../money/slips/slipFlows';
import { createTurn } from '../turn/turn';
import { paymentSlipConversation } from '../turn/turnStages';
import type { Upload, UploadedFile, UploadResult } from './upload';

const reconciliation = lazyCode(() => import('../reconciliation/reconciliationSlip'));

const NO_TEXT =
  'Sikupata maandishi kwenye picha — hakikisha picha ni wazi, au andika: "kiasi 500000 tarehe leo maelezo diesel".';
const NO_READER =
  'Kwa sasa siwezi kusoma maandishi kwenye picha. Jaribu tena baadaye, au andika mwenyewe: "kiasi 500000 tarehe leo".';

interface ReadSlip extends SlipBatchItem {
  readonly isBroken?: true;
}

async function readFile(file: UploadedFile): Promise<readonly ReadSlip[]> {
  // A failed read becomes an item under the file's name, so one bad file neither stops the loop
  // nor goes unmentioned.
  return readSlips(file).catch(() => [{ label: file.name, uri: file.uri, hints: {}, isBroken: true }]);
}

function whatWasHandedOver(slips: readonly SlipBatchItem[]): string {
  // Known slips are taken out before the rest are marked and summed. A total of 0 leaves the money
  // out of the line altogether.
  const total = sumSlipBatchAmounts(markOppositePaymentsForReview(removeKnownSlips(slips), false));
  const money = total > 0 ? formatMoneyWhole(total) : '';
  const [only, another] = slips;
  if (only && !another) return [`Uploaded slip: ${only.label}`, money].filter(Boolean).join(' · ');
  return [`Uploaded ${slips.length} slips`, money && `jumla ${money}`].filter(Boolean).join(' · ');
}

/** `flow` is set if the user has already chosen what the slips are for. */
export async function handleSlipUpload(
  { files, words, session, options, onProgress }: Upload,
  flow?: SlipBatchAction | 'truck_cost',
): Promise<UploadResult> {
  const slips: ReadSlip[] = [];
  for (const [place, file] of files.entries()) {
    if (files.length > 1) onProgress?.(`Ninasoma slip ${place + 1} kati ya ${files.length}…`);
    slips.push(...(await readFile(file)));
  }
  const broken = slips.filter(({ isBroken }) => isBroken).map(({ label }) => label);
  const opened = slips.filter(({ isBroken }) => !isBroken);
  // `every` is true for an empty list, so without the length check a batch of broken files would
  // also be told that no text was found. One slip with text is enough to drop this note.
  const isBlank = opened.length > 0 && opened.every(({ hints }) => !hints.rawText);
  const notes = [
    ...(broken.length > 0
      ? [`Hatukuweza kufungua: ${broken.join(', ')}. Piga picha ya slip, au andika kiasi na tarehe.`]
      : []),
    ...(isBlank ? [isOcrNativeAvailable() ? NO_TEXT : NO_READER] : []),
  ].join('\n');
  const said = whatWasHandedOver(slips);
  if (opened.length === 0) return { said, message: notes, session };
  // The mark has done its work by now and is stripped, so the conversations get plain batch items.
  const items = opened.map(({ isBroken: _, ...slip }) => slip);
  const [only, another] = items;
  const turn = createTurn(words, session, options);
  if (
    only &&
    !another &&
    !flow &&
    session.bankReconDraft &&
    explainNonPaymentDocuments(items, turn).payments.length > 0
  ) {
    const { applySlipDuringBankRecon } = await reconciliation.load();
    const result = await applySlipDuringBankRecon(only, turn);
    return { ...result, said, message: [notes, result.message].filter(Boolean).join('\n\n') };
  }
  // `isOrderDone` makes `withOrder` in handleUpload return early, before it answers the open
  // conversation with "Post zote".
  const result = await paymentSlipConversation.takeSlips(items, turn, flow);
  // Nothing is posted at once, because the user has to check what we have read.
  return { ...result, said, message: [notes, result.message].filter(Boolean).join('\n\n'), isOrderDone: true };
}
