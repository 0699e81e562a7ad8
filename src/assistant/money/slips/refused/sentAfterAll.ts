/*
 * Turns a user's word that a failed or waiting payment has gone through into a new slip batch for
 * `takeSlips`. The words are tested first, then each held slip's text is rewritten as carried out
 * and read afresh, and only then is the batch handed on. Null leaves the message to the caller's
 * next reading.
 */
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { partyNames } from '@/assistant/money/names/knownNames';
import { wasNeverPaid } from '@/assistant/money/slips/on-papers/noPayment';
import { accountNamed } from '@/assistant/money/slips/said-beside/accountTold';
import { labelsOf, type SlipBatchDraft, type SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import type { SlipDrafts } from '@/assistant/money/slips/slipDrafts';
import { takeSlips } from '@/assistant/money/slips/takeSlips';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { onlyOpenWork } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { asCarriedOut } from '@/records/documents/payment-proof/paymentState';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { tellRefusedAgain } from './refusedPapers';

/**
 * Grouped so that both patterns can put prefixes before any stem: "imeenda" is i + me + enda,
 * "haijaingia" is ha + i + ja + ingia.
 */
const GOES = '(?:enda|toka|tumwa|fika|kamilika|pita|lipwa|idhinishwa|ingia|fanikiwa|kubali)';

/** "Boss ameshaapprove, imeenda", "nimerudia, imepita", "wamesema imeingia", "it went through" */
const SAYS_SENT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|ya|zi|li|u)(?:me|li|mesha|lisha)(?:kw)?(?:${GOES}|rudiwa)|
      (?:ni|tu)(?:me|li|mesha)(?:i|zi|ya)?(?:rudia|(?:tuma|lipa) (?:tena|upya))|
      (?:it|has|have|payment|money)(?:['’]s| has| is)? (?:now |just |already )?
      (?:went|gone|been sent|sent|done|arrived|cleared|come in|came in|come through|came through)|
      went through|(?:paid|sent) (?:it )?again
    )(?!\p{L})
  `,
  'iu',
);
/** "Bado haijaingia": as its paper says */
const STILL_NOT_SENT = new RegExp(String.raw`(?<!\p{L})ha(?:i|ya|zi|li|u)ja${GOES}(?!\p{L})`, 'iu');
/**
 * Wider than `STILL_NOT_SENT`, as it takes any verb: "imetumwa, haijathibitishwa" says sent, yet
 * is stopped here.
 */
const DENIES = /(?<!\p{L})(?:ha\p{L}*ja\p{L}+|not|bado)(?!\p{L})|n['’]t(?!\p{L})/iu;

/** Of the new payment, nobody has seen the number. */
function asSent({ label, uri, hints: { rawText = '' } }: SlipBatchItem, date: string): SlipBatchItem {
  // Only the raw text feeds the new hints, so other values held on the old slip, its sides
  // included, are not carried over.
  const { reference: _, printedReference: __, ...hints } = parseSlipHintsFromText(asCarriedOut(rawText));
  // `date` comes last to override whatever day the paper printed.
  return { label, uri, hints: { ...hints, date } };
}

/**
 * A payment that had failed or still waited on its paper has been made, as its user knows: it is what was said beside that.
 * Null where he says nothing of the kind.
 */
export async function takeSentAfterAll(
  drafts: SlipDrafts,
  { items, said = '' }: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  if (!items.every(wasNeverPaid)) return null;
  // Must run before `DENIES`, which also matches "haijaingia" and would end in null instead of the
  // refusal being told again.
  if (STILL_NOT_SENT.test(words)) return tellRefusedAgain(turn);
  if (!SAYS_SENT.test(words) || DENIES.test(words) || hasQuestionWord(words)) return null;
  const [day] = dayPlacesIn(words);
  const now = items.map((slip) => asSent(slip, day?.day ?? businessDay()));
  // One slip that still reads as unpaid after the rewriting stops the whole batch.
  if (now.some(wasNeverPaid)) return null;
  const names = await partyNames(turn);
  // "Nimerudia kutoka operations": all else is as it was.
  const account = clausesOf(words).filter((clause) => accountNamed(clause, names) !== '');
  // With "stationery" said before, this gives "stationery, Nimerudia kutoka operations"; clauses
  // that name no single account are dropped.
  const meant = [said, ...account].filter(Boolean).join(', ');
  const result = await takeSlips(
    drafts,
    now,
    createTurn(meant, { ...onlyOpenWork(session), heldPapers: null }, options),
  );
  const note = `⚠️ Slip ya malipo haya mapya sijaiona: ${labelsOf(items)} inaonyesha ya kwanza, ambayo hayakufanyika. Naandika kama ulivyosema.`;
  return { ...result, message: paragraphs(note, result.message) };
}
