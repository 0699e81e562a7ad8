/*
 * Sorts incoming slips into those that go into the open draft and those held back as lookalikes,
 * repeats or refusals, then builds one reply that accounts for them. Lookalikes are set aside
 * before filling, and the draft's amount is settled before the conversation answers, so its reply
 * already shows the new total.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { formatSlipHintsSummary, slipKey } from '@/records/documents/slipHints';

import type { AssistantSession } from '../../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { joinParagraphs } from '../talk/moneyTexts';
import { markDuplicateSlips, mayBeSamePayment, readFactsFromSlipKey } from './duplicateSlips';
import { fill, readSlipKeys, type SlipTaker, withSharedFacts } from './fillDraft';
import {
  findSlipsOutsideTotal,
  formatSlipList,
  joinSlipLabels,
  repeatedSlipsMessage,
  type SlipBatchItem,
  startSlipBatchDraft,
  sumSlipBatchAmounts,
} from './slipBatch';
import { formatSlipDoubts } from './slipDoubts';
import { readDraftPayment, withDraftAmount, withSlips } from './slipsOfDraft';

/**
 * Adds slips to the open draft. `isSummedUp` is true if the draft's summary already lists what is unclear about them.
 */
export async function addSlipsToDraft(
  taker: SlipTaker,
  slips: readonly SlipBatchItem[],
  turn: Turn,
  isSummedUp: (session: AssistantSession) => boolean,
): Promise<AssistantTurnResult> {
  const known = readSlipKeys(taker, turn.session);
  const isKnown = ({ hints }: SlipBatchItem) => known.includes(slipKey(hints) ?? '');
  // Exact repeats of a slip in the draft are left out here, so that they are reported as repeated
  // and not as merely similar.
  const twins = markDuplicateSlips(slips, []).filter(
    (slip) =>
      !isKnown(slip) && (slip.like || known.some((key) => mayBeSamePayment(readFactsFromSlipKey(key), slip.hints))),
  );
  // Matched by object identity: a copied `hints` would let a twin into the draft.
  const sure = slips.filter(({ hints }) => !twins.some((twin) => twin.hints === hints));
  const laid = withSharedFacts(startSlipBatchDraft(sure));
  // The text is emptied so that filling draws on the slips alone.
  const { session: filled, taken: inDraft } = fill(taker, laid, { ...turn, typedText: '', normalizedText: '' });
  // Needs `laid` to keep the order and length of `sure`, since the index leads back to the
  // original slip.
  const taken = sure.filter((_, place) => inDraft.some((slip) => slip === laid[place]));
  // Read from the session before filling. Once the draft holds slips, its amount already includes
  // them and no longer counts as typed.
  const typed = known.length > 0 ? 0 : Number(readDraftPayment(turn.session[taker.slot] ?? {}).amount ?? 0);
  const read = sumSlipBatchAmounts(taken);
  // If the typed amount equals the slip's, both mean the same payment and aren't added up.
  const draftOfSlips: JsonRecord = filled[taker.slot] ?? {};
  // Typed 200,000 with a slip of 200,000 stays 200,000; typed 50,000 keeps the sum that filling
  // made.
  const amount = typed > 0 && typed === read ? typed : readDraftPayment(draftOfSlips).amount;
  const draft = withSlips(withDraftAmount(draftOfSlips, amount), taken, amount);
  const session = taken.length > 0 ? { ...filled, [taker.slot]: draft } : filled;
  const left = sure.filter((slip) => !taken.includes(slip));
  const repeated = left.filter(isKnown);
  // The draft's reply below says why, for example because part of it is already recorded.
  const refused = left.filter((slip) => !repeated.includes(slip));
  const next = await taker.answer(createTurn('', session, turn.options));
  const [only, another] = taken;
  const told = another
    ? joinParagraphs(
        formatSlipList(taken),
        `Jumla ya slip zilizoongezwa: ${formatMoneyWhole(sumSlipBatchAmounts(taken))}`,
      )
    : only && formatSlipHintsSummary(only.hints);
  const notTaken = refused.length > 0 ? `Hazikuongezwa: ${joinSlipLabels(refused)}.` : '';
  const inDollars = findSlipsOutsideTotal(taken).filter(({ hints }) => hints.amount);
  const uncounted =
    inDollars.length > 0 ? `Slip hizi sijazijumlisha kwa sababu si za TZS: ${joinSlipLabels(inDollars)}.` : '';
  // A draft now at 500,000 with a held-back twin of 200,000 offers "kiasi 700000", which replaces
  // the total instead of adding to it.
  const withThem = Number(readDraftPayment(session[taker.slot] ?? {}).amount ?? 0) + sumSlipBatchAmounts(twins);
  const alike =
    twins.length > 0
      ? `⚠️ Sijaongeza ${joinSlipLabels(twins)}: inafanana sana na slip iliyopo tayari. Kama ni malipo mengine, andika jumla mpya: "kiasi ${withThem}".`
      : '';
  const doubts = next && isSummedUp(next.session) ? '' : formatSlipDoubts(taken, true);
  const both =
    typed > 0 && read > 0 && typed !== read
      ? `⚠️ Nimejumlisha kiasi ulichoandika (${formatMoneyWhole(typed)}) na cha slip (${formatMoneyWhole(read)}). Kama ni malipo yale yale, andika "kiasi …".`
      : '';
  const notes = [doubts, both, alike, repeatedSlipsMessage(repeated), notTaken, uncounted];
  // Without an answer from the conversation, the filled session is still returned, so the slips
  // taken aren't lost.
  return {
    ...(next ?? { session }),
    message: joinParagraphs(told, ...notes, next?.message),
    suggestions: [...(alike ? [`kiasi ${withThem}`] : []), ...(next?.suggestions ?? [])],
  };
}
