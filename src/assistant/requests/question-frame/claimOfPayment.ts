import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { wrapped } from '@/core/text/wrapped';
import { beginsWithVerb } from '../../language/commandWords';
import { hasQuestionWord } from '../../language/questionTests';
import type { Turn } from '../../turn/turn';
import type { Meaning } from '../meanings';
import { readMessage, readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { mentionsOf } from '../talkBefore';

/** "Wameshalipa kila kitu mpaka tarehe 10", "they have paid everything" */
const PAID_ALL = new RegExp(
  wrapped`
    \b(?:
      w?a(?:me(?:sha)?|li(?:sha)?|sha)(?:tu)?lipa|
      (?:they|he|she)(?:['’](?:ve|s)| have| has)?(?: already)? paid(?: us)?
    )\s+(?:kila kitu|(?:(?:invoices?|ankara|madeni)\s+)?(?:zote|yote|vyote)|everything|all (?:of it|their invoices))
    (?<until>(?:\s+(?:mpaka|hadi|until|up to|till)\s+.*?)?)
    (?=\s+(?:sasa|na|and|so|hebu|naomba|je|ni|is|maana)\b|[,.;?]|$)
  `,
  'i',
);
/** "Angalia kama ni kweli" */
const IS_IT_SO =
  /\b(?:kama (?:ni )?kweli|ni kweli|if (?:it|that)(?:['’]s| is) (?:true|so|right)|is (?:it|that) (?:true|so|right))\b/i;

/** Whoever says that he has paid all is right if nothing of his is open: what is open of those days tells it. */
export async function openOfClaim(turn: Turn): Promise<ReadRequest | null> {
  const claim = PAID_ALL.exec(turn.words);
  if (!claim || !IS_IT_SO.test(turn.words.replace(claim[0], ' '))) return null;
  const { names, periods } = await readMessage(turn);
  const [customer, another] = names.filter(({ meant }) => meant.every(({ kind }) => kind === 'customer'));
  const until = periods.filter(({ name }) => name.startsWith('hadi'));
  if (!customer || another || (claim.groups?.until && until.length !== 1)) return null;
  return { ...(await readPart(turn, 'invoice ambazo hazijalipwa')), names: [customer], periods: until };
}

const IS_TRUE =
  /\b(?:ni kweli|si kweli|kweli|is it (?:true|so|correct)|is (?:this|that) (?:true|right|correct)|true that)\b/i;
const OF_DEBT: readonly Meaning[] = [
  'owed',
  'owing',
  'debt',
  'unpaid',
  'balance',
  'expenses',
  'income',
  'amount',
  'money',
];

/** "Mlima wanasema deni lao ni dola 40,000 tu. Sisi tuna ngapi?" */
const WHAT_WE_HAVE =
  /\b(?:(?:wa|a)nasema|says?|claims?)\b.*[.,;]\s*(?:na\s+|and\s+)?(?:sisi|kwetu|kwenye vitabu|what do we|how much do we|our books)\b/i;

/** "Is it true that Kopa owes us 70,000 dollars?": what it is tells whether it is so much. */
export async function figureOfClaim(turn: Turn): Promise<ReadRequest | null> {
  if (!IS_TRUE.test(turn.words) && !WHAT_WE_HAVE.test(turn.words)) return null;
  const read = await readMessage(turn);
  const { amounts, says, limit, left, names, numbers } = read;
  const [amount, another] = amounts;
  const isOfFigure = names.length + numbers.length === 1 && OF_DEBT.some((said) => says.has(said));
  if (!amount || another || limit || !isOfFigure || left.some((word) => !/\d/.test(word))) return null;
  return { ...read, amounts: [], left: [], currency: undefined, pointsBack: false };
}

const THEY_PAID = new RegExp(
  wrapped`
    \b(?:
      w?a(?:me(?:sha)?|li(?:sha)?|sha)(?:tu)?(?:lipa|tuma|tumia|ingiza|weka)|
      (?:(?:they|he|she)(?:['’](?:ve|s)| have| has)?|has|have)(?: already)? (?:paid|sent|transferred|deposited)|
      (?<!\b(?:we|i|is|are|was|were|be|been|not|get|got|already)\s)paid|malipo\s+ya|payment\s+(?:of|from|by)
    )\b
  `,
  'i',
);
const SENTENCE_ENDS = /(?<=[.?!])\s+/;

/** "Umoja wamelipa 1,350,000 leo kweli? Screenshot yao inasema jana": what is only told behind the question books nothing. */
export function claimAsked(words: string): string | null {
  const [question = '', ...told] = words.split(SENTENCE_ENDS);
  const isAsked = question.endsWith('?') && THEY_PAID.test(question) && told.length > 0;
  return isAsked && !told.some((sentence) => sentence.endsWith('?') || beginsWithVerb(sentence)) ? question : null;
}

/** "Wanadai wametulipa …, ni kweli?" */
const OF_CLAIM: readonly Meaning[] = ['received', 'paid', 'payments', 'owing', 'that', 'money', 'banks', 'when'];
const OF_INVOICE: readonly Meaning[] = [...OF_CLAIM, 'invoices', 'half'];

/** What comes in may lack the fee of a bank. */
const BANK_KEEPS = 0.01;

/** "Safina wanasema wametuma 3900 usd, imeingia?": the last payment of so much, whenever it came. */
export async function paymentOfClaim(turn: Turn): Promise<ReadRequest | null> {
  if (!THEY_PAID.test(turn.words) || !hasQuestionWord(turn.words)) return null;
  const read = await readMessage(turn);
  const { says, plates, numbers, amounts, left, words } = read;
  const { lastAsked } = turn.session.conversationMemory;
  // "Ile ya Ndola": of payments, nobody knows for which road they were.
  const parties = read.names.filter(({ meant }) => !meant.every(({ kind }) => isPlace(kind)));
  const names = parties.length > 0 || !lastAsked ? parties : mentionsOf(lastAsked);
  // "Kopa wamelipa QT-0378 nusu leo, imeingia?"
  const isOfInvoice = numbers.length === 1 && plates.length + amounts.length + left.length === 0;
  if (isOfInvoice && [...says].every((said) => OF_INVOICE.includes(said)))
    return { ...read, names: [], says: new Set(['received']), pointsBack: false };
  const [amount, another] = amounts;
  const [customer, other] = names;
  const isOfCustomer = customer?.meant.every(({ kind }) => kind === 'customer') && !other;
  const isExplained = left.every((word) => /\d/.test(word) || THEY_PAID.test(`they ${word}`) || THEY_PAID.test(word));
  if (!amount?.value || another || !isOfCustomer || !isExplained || plates.length + numbers.length > 0) return null;
  if (![...says].every((said) => OF_CLAIM.includes(said))) return null;
  const { value, currency } = amount;
  const limit = {
    over: value * (1 - BANK_KEEPS),
    under: value * (1 + BANK_KEEPS),
    isOfEach: true,
    name: words.slice(amount.from, amount.to),
    ...(currency === 'USD' && { currency }),
  } as const;
  return { ...read, names, says: new Set(['received', 'last']), limit, left: [], amounts: [], pointsBack: false };
}
