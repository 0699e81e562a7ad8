import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { tellNoPayments } from '@/assistant/money/slips/on-papers/noPayment';
import { readTwinAnswer } from '@/assistant/money/slips/on-papers/slipTwins';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { putsOff, readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { compactPlate } from '@/records/documents/truck-papers/fleetPlates';
import { papersHeldIn, sumsOfOthers, withPapersHeld } from './heldPapers';

export const NOTHING_BOOKED = 'Sijarekodi kitu.';

/** What is written down elsewhere must be written once, too, however often its slip was photographed. */
export function tellTwins(slips: readonly SlipBatchItem[]): string {
  return slips
    .filter(({ like, hints }) => like && !hints.isUnpaid)
    .map(({ label, like }) => `⚠️ ${label} inafanana na ${like}: kama ni malipo yale yale, yaandike mara moja tu.`)
    .join('\n');
}

/** "Mbona?", before what else is said */
const QUESTION = /[^.?!;]*\?/;
/** "Hiyo pesa iko wapi?", "did it go through?", "nifanyeje?" */
const POINTS_TO_THEM = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      h(?:ii|i[yz]o|izi|aya|ayo)|ile|yale|it|this|that|slips?|risiti|receipt|pesa|hela|fedha|money|malipo|payment|
      muamala|benki?|bank|(?:ni|tu)fany\p{L}+|(?:do|should|can) (?:i|we)
    )(?!\p{L})
  `,
  'iu',
);
/** "Kwa hiyo imeingia au?", "imeenda au haijaenda?": what nobody names is what was spoken of. */
const WITHOUT_SUBJECT =
  /(?:^|[,.;]|(?<!\p{L})(?:kwa ?hi?yo|je|sasa|basi|lakini|so|na))\W*(?:ha)?(?:i|ya|zi|u)(?:me|li|ta|na|ja)\p{L}{3,}/iu;
const FEWEST_WORDS = 4;

/** It names no truck, no invoice and nobody, and asks what became of the paper. */
export const asksOfNothingElse = (words: string) => WITHOUT_SUBJECT.test(words) && !/\d/.test(words);

/** "Na tairi zingine tunazodaiwa?" */
const OF_OTHERS = /(?<!\p{L}|(?:au|or|ama) )(?:(?:zi|nyi|we|me|yi|vi|li|ki)ngine|others?|another|else)(?!\p{L})/iu;

/** "Bei ya dhahabu leo ni ngapi?" is about something else. */
function mayBeAboutThem(question: string): boolean {
  const words = question.match(/\p{L}+/gu) ?? [];
  if (OF_OTHERS.test(question)) return false;
  return words.length < FEWEST_WORDS || POINTS_TO_THEM.test(question) || WITHOUT_SUBJECT.test(question);
}

/** The papers of which the last answer has told that they prove no payment, while nothing else is open */
export const papersJustRefused = (session: Turn['session']) =>
  session.heldPapers?.since || isAnythingOpen(session) ? null : papersHeldIn(session);

/**
 * "So did it go in?", "ok, let the boss approve it first", right below papers that prove no payment: they are told again.
 * Null where nothing of the kind was the last answer.
 */
export function tellRefusedAgain({ words, session, options }: Turn): AssistantTurnResult | null {
  const held = papersJustRefused(session);
  if (!held) return null;
  const { items, said = '' } = held;
  const { message, suggestions, payments } = tellNoPayments(items, createTurn(said, session, options));
  if (payments.length > 0 || sumsOfOthers(held, words).length > 0) return null;
  const isAsked = QUESTION.test(words) || hasQuestionWord(words);
  if (isAsked && !mayBeAboutThem(QUESTION.exec(words)?.[0] ?? words)) return null;
  const isOther = !isAsked && readTwinAnswer(words) === false;
  // "Basi subiri", "usiandike kitu": whoever leaves it has read why.
  const isLeft = !isAsked && clausesOf(words).some((clause) => readAnswer(clause) === 'no' || putsOff(clause));
  const told = isLeft ? '' : paragraphs(isOther ? '' : tellTwins(items), message);
  return {
    message: isAsked ? paragraphs(told, NOTHING_BOOKED) : paragraphs(`Sawa. ${NOTHING_BOOKED}`, told),
    session: withPapersHeld(session, items, said),
    suggestions,
  };
}

const TRUCK_ALONE = /^\W*(?:(?:ni|it['’]?s|ya|for|lori|gari|truck)\s+)*t ?\d{3} ?[a-z]{3}\W*$/i;

/** "Yes T 919 DBP", right below the new licence of that truck, only says whose it is. */
function namesItsTruck({ words, session }: Turn): boolean {
  const { says, rest } = readOpening(words);
  const [plate = '', another] = platesIn(rest).map(compactPlate);
  const items = papersHeldIn(session)?.items ?? [];
  return says === 'yes' && !another && TRUCK_ALONE.test(rest) && items.some(({ hints }) => hints.truckPlate === plate);
}

/** "Basi tutajaribu kesho, deni libaki hivyo hivyo", right below them, asks for no list of debts. */
export function tellPutOff(turn: Turn): AssistantTurnResult | null {
  if (namesItsTruck(turn)) return tellRefusedAgain(turn);
  const clauses = clausesOf(turn.words);
  const isOther = /[\d?]/.test(turn.words) || hasQuestionWord(turn.words) || clauses.some(beginsWithCommand);
  return !isOther && clauses.some(putsOff) ? tellRefusedAgain(turn) : null;
}
