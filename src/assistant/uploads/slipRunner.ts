/*
 * Turns uploaded files into slips and hands them to the conversation as one batch. handOverSlips
 * reads the files in order, sets aside what gave nothing usable, and then goes one of two ways: a
 * lone slip with payments found on it goes to an open bank reconciliation, unless a flow was
 * chosen, and anything else goes to takeSlips. The reply joins notes on unread files with the
 * message of whichever path took the slips.
 */
import { paymentSaid } from '@/assistant/imports/debts/payOrders';
import { tellNoPayments } from '@/assistant/money/slips/on-papers/noPayment';
import { tellInBooks } from '@/assistant/money/slips/on-papers/paperInBooks';
import { readSlips } from '@/assistant/money/slips/on-papers/readSlips';
import { ofOneWay } from '@/assistant/money/slips/on-papers/slipDoubts';
import { withoutPhotosAgain } from '@/assistant/money/slips/on-papers/slipTwins';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { importIn } from '../imports/importState';
import { type MisreadPlate, tellMisread } from '../lists/misreadPlates';
import { newSlips, type SlipBatchItem, sumSlipBatchAmounts } from '../money/slips/slipBatch';
import type { SlipBatchAction } from '../money/slips/slipFlows';
import { createTurn } from '../turn/turn';
import { slips as slipConversation } from '../turn/turnStages';
import type { Upload, UploadedFile, UploadResult } from './upload';

const reconciliation = lazyCode(() => import('@/assistant/reconciliation/answering/reconciliationSlip'));

const NO_TEXT =
  'Sikupata maandishi kwenye picha — hakikisha picha ni wazi, au andika: "kiasi 500000 tarehe leo maelezo diesel".';
const NO_READER =
  'Kisoma maandishi ya picha hakipatikani sasa hivi. Jaribu tena baadaye, au andika mwenyewe: "kiasi 500000 tarehe leo".';

interface ReadSlip extends SlipBatchItem {
  /** It couldn't be opened. */
  readonly isBroken?: true;
}

interface ReadFile {
  readonly slips: readonly ReadSlip[];
  readonly misread: readonly MisreadPlate[];
}

async function readFile(file: UploadedFile, token: string): Promise<ReadFile> {
  const broken = { label: file.name, uri: file.uri, hints: {}, isBroken: true } as const;
  // A failed read becomes one slip marked isBroken with empty hints, so one bad file doesn't stop
  // the loop over the others and its name can still be reported.
  return readSlips(file, token).catch(() => ({ slips: [broken], misread: [] }));
}

/** A photo without a single figure tells nothing of a payment: only its letterhead was read. */
const isUnread = ({ hints, isBroken }: ReadSlip) => isBroken === true || !/\d/.test(hints.rawText ?? '');

function whatWasHandedOver(slips: readonly SlipBatchItem[]): string {
  // The sum is taken from a narrowed list, without repeated photos, while the count below is of
  // all slips, so the two need not cover the same ones.
  const total = sumSlipBatchAmounts(ofOneWay(newSlips(withoutPhotosAgain(slips, '').kept), false));
  const money = total > 0 ? formatMoneyWhole(total) : '';
  const [only, another] = slips;
  if (only && !another) return [`Uploaded slip: ${only.label}`, money].filter(Boolean).join(' · ');
  return [`Uploaded ${slips.length} slips`, money && `jumla ${money}`].filter(Boolean).join(' · ');
}

/** It only chooses what the files are, and tells nothing of the payment. */
const NAMES_SLIPS = /^\W*slips?\W*$/i;

/** Reads slips one after the other and lays them into a draft: `flow` is what their user has already chosen. */
export async function handOverSlips(
  { files, words, asked, session, options, onProgress }: Upload,
  flow?: SlipBatchAction | 'truck_cost',
): Promise<UploadResult> {
  const slips: ReadSlip[] = [];
  const misread: MisreadPlate[] = [];
  for (const [place, file] of files.entries()) {
    if (files.length > 1) onProgress?.(`Ninasoma slip ${place + 1} kati ya ${files.length}…`);
    const read = await readFile(file, options.token ?? '');
    slips.push(...read.slips);
    misread.push(...read.misread);
  }
  // Alone, one may still be told in words.
  const isLeftOut = slips.every(isUnread) ? ({ isBroken }: ReadSlip) => isBroken === true : isUnread;
  // Of three slips, one with a figure, one without and one broken, the last two are listed here.
  // If none had a figure, only the broken one would be.
  const broken = slips.filter(isLeftOut).map(({ label }) => label);
  const opened = slips.filter((slip) => !isLeftOut(slip));
  // Can only be true when no slip has a figure, since otherwise those without text are already
  // left out.
  const isBlank = opened.length > 0 && opened.every(({ hints }) => !hints.rawText);
  const notes = [
    ...(broken.length > 0 ? [`Haikusomeka: ${broken.join(', ')}. Piga picha ya slip, au andika kiasi na tarehe.`] : []),
    ...(isBlank ? [isOcrNativeAvailable() ? NO_TEXT : NO_READER] : []),
  ].join('\n');
  const said = whatWasHandedOver(slips);
  // With nothing opened, the session goes back as it came and only the notes are told.
  if (opened.length === 0) return { said, message: notes, session };
  const items = opened.map(({ isBroken: _, ...slip }) => slip);
  const [only, another] = items;
  const turn = createTurn(NAMES_SLIPS.test(words) ? '' : words, session, options);
  if (only && !another && !flow && session.bankReconDraft && tellNoPayments(items, turn).payments.length > 0) {
    const { applySlipDuringBankRecon } = await reconciliation.load();
    const result = await applySlipDuringBankRecon(only, turn);
    return { ...result, said, message: [notes, result.message].filter(Boolean).join('\n\n') };
  }
  const result = await slipConversation.takeSlips(items, turn, flow);
  // Compared by reference: if expenseImport is still the same object, there is no new import to
  // tell of, so misread plates and the payment stay out of the result.
  const reviewed = result.session.expenseImport === session.expenseImport ? null : importIn(result.session);
  // Asked with the session that takeSlips returned, not the one handed in, so the answer takes
  // account of what the slips changed.
  const answer = asked ? await tellInBooks(asked, createTurn(asked, result.session, options)) : '';
  return {
    ...result,
    said,
    message: [answer, notes, reviewed ? tellMisread(misread, words) : '', result.message].filter(Boolean).join('\n\n'),
    // A yes said for the user would book what he has just read.
    isOrderDone: true,
    payment: reviewed ? paymentSaid(reviewed) : undefined,
  };
}
