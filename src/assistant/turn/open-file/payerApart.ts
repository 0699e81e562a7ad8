import { paysAll } from '@/assistant/imports/debts/allOwedPaid';
import { importIn } from '@/assistant/imports/importState';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { PAID_BY, saidOfFile } from '@/assistant/imports/whole-file/saidOfFile';
import { JOINING } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { tellsOwnPayment } from '@/assistant/statements/meantForOthers';
import { isOnlyWorkOpen } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { paymentPlacesIn } from '@/assistant/uploads/told/paymentSaid';
import { SENTENCES } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { namesOpenLine } from './linesOpen';

type Hear = (words: string, session: AssistantSession) => Promise<AssistantTurnResult>;

const BEGINS_ANEW = /,\s+(?=(?:na|pia|halafu|kisha|and|also|then)\s)/i;
/** "Toll ni 18,000. Hiyo ilitoka …": it speaks of that one alone. */
const POINTS_BACK = /^\W*(?:hiyo|hii|hilo|ile|yake|it|that(?: one)?|this(?: one)?|which)(?!\p{L})/iu;

/** "Ulinzi wanadai hizi escort. Zilipe zote …": that is why they are paid. */
const onlyTellsDebt = (said: string) =>
  paymentPlacesIn(said).some(({ is }) => is === 'owed') && !/\d/.test(said) && !mayChangeLine(said);

interface Apart {
  readonly ofFile: string;
  readonly payer?: string;
  /** An order of money, or what is told of single lines. */
  readonly besides: string;
  readonly isOrder: boolean;
}

/** The sentence that tells who has paid all lines of the open file, and what stands beside it. */
function apartIn(words: string, session: AssistantSession): Apart | null {
  const open = isOnlyWorkOpen(session) ? importIn(session) : null;
  if (!open || hasQuestionWord(words)) return null;
  const payers = open.payers ?? [];
  const isOfFile = (said: string) => {
    const orders = readNamedAmounts(said).length > 0 ? null : saidOfFile(said, open);
    return orders?.length === 1 && orders[0]?.startsWith(PAID_BY) === true;
  };
  const isOfLine = (said: string) =>
    namesLineNumber(said) ||
    platesIn(said).some((plate) => open.rows.some(({ file }) => truckPlatesMatch(file.truckHint, plate)));
  for (const ends of [SENTENCES, BEGINS_ANEW]) {
    const sentences = words.split(ends);
    const [ofFile, another] = sentences.filter(isOfFile);
    if (!ofFile || another || sentences.length < 2) continue;
    const besides = sentences
      .filter((said) => said !== ofFile)
      .join('. ')
      .replace(JOINING, '');
    if (paysAll(ofFile) && onlyTellsDebt(besides)) return { ofFile, besides: '', isOrder: false };
    const apart = { ofFile, besides, payer: payerPlacesIn(ofFile, payers)[0]?.payer.label };
    const namesPayer = payerPlacesIn(besides, payers).length > 0;
    const isOrder = (tellsOwnPayment(besides) || namesPayer) && readNamedAmounts(besides).length > 0;
    if (isOrder && !isOfLine(besides)) return { ...apart, isOrder };
    const isOfOne = ofFile !== sentences[0] && POINTS_BACK.test(ofFile);
    if (!namesPayer && !isOfOne && namesOpenLine(besides, session)) return { ...apart, isOrder: false };
  }
  return null;
}

/**
 * "All paid from petty cash Tunduma. And I gave Thomas 50,000 for parking from petty cash Dar", "petty cash Tunduma. Toll ni
 * 18,000": each is heard with its own sentence, first who has paid the file. `hear` takes a message as if it came alone.
 */
export async function hearPayerApart(
  words: string,
  session: AssistantSession,
  hear: Hear,
): Promise<AssistantTurnResult | null> {
  const apart = apartIn(words, session);
  if (!apart) return null;
  const told = await hear(apart.ofFile, session);
  if (!apart.besides) return told;
  const next = await hear(apart.besides, { ...told.session, isSummaryPast: true });
  const isHeard = [told, next].every(({ isPassedOn, unheard }) => !isPassedOn && unheard === undefined);
  const isHeld = !apart.isOrder && mayChangeLine(apart.besides);
  return isHeard || isHeld ? { ...next, message: `✓ Za faili zimelipwa na ${apart.payer}.\n\n${next.message}` } : null;
}
