/*
 * Takes apart a message that both names the payer for the open file and orders money of its own,
 * and lets the given `answer` handle the two halves one after the other. The file's half goes
 * first, and the order then runs on the session that this left behind. The result is null unless a
 * clean cut was found and both halves were understood.
 */
import { truckPlatesMatch } from '@/records/trucks/plates';

import { importIn } from '../imports/importState';
import { payerPlacesIn } from '../imports/linePayer';
import { PAID_BY, saidOfFile } from '../imports/saidOfFile';
import { JOINING } from '../language/commandWords';
import { hasQuestionWord } from '../language/questionTests';
import { readNamedAmounts } from '../reading/namedAmounts';
import { platesIn } from '../reading/readReplyPlate';
import { tellsOwnPayment } from '../statements/besideWork';
import { SENTENCES } from '../uploads/eachClause';
import { namesLineNumber } from '../uploads/lineOrdinals';
import { isOnlyWorkOpen } from './draftSlots';
import type { AssistantSession } from './session';
import type { AssistantTurnResult } from './turn';

type Answer = (words: string, session: AssistantSession) => Promise<AssistantTurnResult>;

const BEGINS_ANEW = /,\s+(?=(?:na|pia|halafu|kisha|and|also|then)\s)/i;

/** The sentence that tells who has paid all lines of the open file, and the order of money beside it. */
function apartIn(words: string, session: AssistantSession) {
  const open = isOnlyWorkOpen(session) ? importIn(session) : null;
  if (!open || hasQuestionWord(words)) return null;
  const payers = open.payers ?? [];
  // A sentence with an amount in it doesn't count, nor does one from which `saidOfFile` reads more
  // than the payer.
  const isOfFile = (said: string) => {
    const orders = readNamedAmounts(said).length > 0 ? null : saidOfFile(said, open);
    return orders?.length === 1 && orders[0]?.startsWith(PAID_BY) === true;
  };
  const isOfLine = (said: string) =>
    namesLineNumber(said) ||
    platesIn(said).some((plate) => open.rows.some(({ file }) => truckPlatesMatch(file.truckHint, plate)));
  // Whole sentences are tried before commas. In "zote petty cash Tunduma, na nimempa Thomas
  // 50,000" the second pattern cuts before "na", but not inside 50,000, where no space follows the
  // comma.
  for (const ends of [SENTENCES, BEGINS_ANEW]) {
    const sentences = words.split(ends);
    const [ofFile, another] = sentences.filter(isOfFile);
    const order = sentences
      .filter((said) => said !== ofFile)
      .join('. ')
      .replace(JOINING, '');
    const isOrder = tellsOwnPayment(order) || payerPlacesIn(order, payers).length > 0;
    // A second sentence about the file, or an order that names one of its lines or trucks, makes
    // the cut ambiguous.
    if (ofFile && !another && isOrder && readNamedAmounts(order).length > 0 && !isOfLine(order)) {
      return { ofFile, order, payer: payerPlacesIn(ofFile, payers)[0]?.payer.label };
    }
  }
  return null;
}

/**
 * "All paid from petty cash Tunduma. And I gave Thomas 50,000 for parking from petty cash Dar": each account is heard with its own
 * sentence, first that of the file.
 */
export async function hearPayerBesideOrder(
  words: string,
  session: AssistantSession,
  answer: Answer,
): Promise<AssistantTurnResult | null> {
  const apart = apartIn(words, session);
  if (!apart) return null;
  const told = await answer(apart.ofFile, session);
  const next = await answer(apart.order, { ...told.session, isSummaryPast: true });
  // Both answers have been given by now. If either wasn't understood, their sessions are dropped
  // together, so the payer isn't kept without the order.
  const isHeard = [told, next].every(({ isPassedOn, unheard }) => !isPassedOn && unheard === undefined);
  return isHeard ? { ...next, message: `✓ Za faili zimelipwa na ${apart.payer}.\n\n${next.message}` } : null;
}
