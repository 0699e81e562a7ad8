import { hasQuestionWord } from '@/assistant/language/questionTests';
import { partyNames } from '@/assistant/money/names/knownNames';
import { papersHeldIn, withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { factsOfSlip } from '@/records/documents/slips/slipsInText';
import { formatPlateForDisplay } from '@/records/trucks/plates';
import { namesOthers } from './namesOnSlips';
import { printedAnswer } from './printedAnswer';

const NUMBER = String.raw`(?:no|nos|num|namba|nambari|number|id|code|kodi)\.?`;
const OF_PAYMENT =
  '(?:ref|reference|rejea|kumbukumbu|muamala|miamala|transaction|txn|uthibitisho|confirmation|m-?pesa|tigo ?pesa|mixx|airtel money|halopesa|risiti|receipt|stakabadhi)';
/** "Ref no", "namba ya muamala", "the mpesa code" */
const NAMES_NUMBER = new RegExp(
  String.raw`(?<!\p{L})(?:${OF_PAYMENT}\W+${NUMBER}|${NUMBER}\s+(?:\p{L}+\s+){0,3}?${OF_PAYMENT})(?!\p{L})`,
  'iu',
);
const ASKS_FACT =
  /(?<!\p{L})(?:tarehe|trh|date|day|lini|when|siku|kiasi|bei|price|amount|how much|ngapi|shingapi|nani|who|whom|jina|name|saa)(?!\p{L})/iu;
/** "Imeandikwa hapo", "on the slip", "hii karatasi" */
const ON_PAPER =
  /(?<!\p{L})(?:hapo|slip|karatasi|picha|risiti|receipt|meseji|message|sms|ujumbe|paper|picture|photo|(?:i|ya)(?:na|me)?(?:andikwa|sema|soma|someka)\p{L}*)(?!\p{L})/iu;
const WISHES =
  /(?<!\p{L})(?:naomba|ninaomba|(?:u?ni)?(?:taji|some|ambi|p)e|kuni(?:taji|ambi|some|p)a|nipatie|give me|tell me|read|send me|need|pls|plz|please|tafadhali)(?!\p{L})/iu;
/** "Tafadhali weka tarehe ya risiti" wants no answer. */
const CHANGES = /(?<!\p{L})(?:(?:u?i?)?(?:wek|andik|tumi|badilish|rekebish)[ae]|put|use|set|change|record)(?!\p{L})/iu;
/** "Ref no?", "mpesa code": alone, it can only be asked for. */
const FEWEST_WORDS = 4;

const FACTS: readonly Meaning[] = ['when', 'who', 'amount', 'trucks'];
const OF_PAYMENT_ONLY: readonly Meaning[] = [
  ...FACTS,
  'that',
  'other',
  'which',
  'money',
  'received',
  'paid',
  'paidOut',
  'wentOut',
  'banks',
];
const WAS_PAID = /^(?:sent|deposited|printed|transferred)$/;

/** "Tarehe gani?", "ililipwa lini?", "who sent it?": what asks only that, and speaks of nothing else, is about the paper that lies open. */
const asksOnlyFact = (words: string) =>
  words.split(/[,.;]\s+|\s(?:maana|kwa sababu|kwani|because)\s/i).some((clause) => {
    const { says, left, periods } = readRequest(clause);
    const isOther = periods.length > 0 || !left.every((word) => WAS_PAID.test(word));
    return (
      !isOther && FACTS.some((fact) => says.has(fact)) && [...says].every((said) => OF_PAYMENT_ONLY.includes(said))
    );
  });

const tellSlip = ({ label, hints }: SlipBatchItem, isTruckAsked: boolean) =>
  [
    label,
    factsOfSlip(hints),
    hints.payer && `kutoka ${hints.payer}`,
    hints.beneficiary && `kwa ${hints.beneficiary}`,
    hints.truckPlate ? `lori ${formatPlateForDisplay(hints.truckPlate)}` : isTruckAsked && 'lori halisomeki',
  ]
    .filter(Boolean)
    .join(' · ');

/** Is a text only about a paper that lies open, whichever that is? */
export function asksOfPaper(words: string): boolean {
  const isWish = WISHES.test(words) || words.split(/\s+/).length < FEWEST_WORDS;
  const isAsked = words.includes('?') || hasQuestionWord(words) || (isWish && !CHANGES.test(words));
  const isOfPaper = NAMES_NUMBER.test(words) || (ASKS_FACT.test(words) && ON_PAPER.test(words)) || asksOnlyFact(words);
  return isAsked && isOfPaper && !/\d{3}/.test(words) && platesIn(words).length === 0;
}

/** "Namba ya muamala ni ipi?", "which date is on the slip?": what was read of the papers that lie open answers it. */
export async function tellAskedOfSlips(
  items: readonly SlipBatchItem[],
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  if (items.length === 0 || !asksOfPaper(words)) return null;
  if (namesOthers({ items }, words, await partyNames(turn))) return null;
  const isTruckAsked = readRequest(words).says.has('trucks');
  return { message: items.map((slip) => tellSlip(slip, isTruckAsked)).join('\n'), session };
}

/** "Mwisho lini?", "control number ni ipi?": a paper's own line answers. */
export function tellPrinted(items: readonly SlipBatchItem[], { words, session }: Turn): AssistantTurnResult | null {
  const told = items.map(({ label, hints }) => [label, printedAnswer(words, hints.rawText ?? '')] as const);
  const answered = told.flatMap(([label, answer]) => (answer ? `${label}:\n${answer}` : []));
  return answered.length > 0 && answered.length === items.length ? { message: answered.join('\n\n'), session } : null;
}

/** Of papers that were refused, right below that */
export function tellPrintedOfHeld(turn: Turn): AssistantTurnResult | null {
  const { session } = turn;
  const held = papersHeldIn(session);
  const answer = held && !session.heldPapers?.since ? tellPrinted(held.items, turn) : null;
  return answer && { ...answer, session: withPapersHeld(session, held?.items ?? [], held?.said ?? '') };
}
