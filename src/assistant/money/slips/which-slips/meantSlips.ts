import { orderIn } from '@/assistant/imports/line-orders/orderInWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { namesMeant } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { withoutOtherWay } from '@/assistant/money/slips/on-papers/slipDoubts';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import type { SlipBatchAction } from '@/assistant/money/slips/slipFlows';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { openDraft } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { groupThousands } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { withoutEach } from './eachSlip';
import { areListed, askWhichListed, listedLine, PLACES } from './listedSlips';

const ONLY = /\b(?:tu|pekee|peke yake|only|just)\b/gi;
const POINTS = new RegExp(
  wrapped`
    \b(?:
      ni|ile|hiyo|hii|huo|ya|za|wa|the|that|this|one|weka|chukua|andika|take|use|put|message|ujumbe|sms|muamala|
      transaction|slip|risiti|receipt|malipo|payment
    )\b|[^\p{L}\d]+
  `,
  'giu',
);
const PICTOGRAPHS = /\s*\p{Extended_Pictographic}+\s*/gu;

const LONGEST_LINE = 70;

/** As the paper says it: where its sentence is long, from a word near the amount on */
function ownLine({ label, hints: { amountsFound = [], amount, rawText = '' } }: SlipBatchItem): string {
  const amounts = [amount ?? amountsFound].flat().map((each) => groupThousands(String(each)));
  const line = new RegExp(String.raw`(?<![^\s.])[^.]{0,45}(?:${amounts.join('|')})(?:[^.]|\.(?=\d))*`).exec(
    rawText.replace(/\s+/g, ' '),
  )?.[0];
  return (amounts.length > 0 && line?.trim().slice(0, LONGEST_LINE)) || label;
}

const spokenLine = (slip: SlipBatchItem, at: number): SpokenLine => ({
  line: at + 1,
  words: [slip.hints.narration, slip.hints.beneficiary, slip.hints.payer, ownLine(slip)].join(' '),
  amount: slip.hints.amount ?? 0,
  truck: slip.hints.truckPlate ?? '',
  day: slip.hints.date ?? '',
  number: slip.hints.reference,
});

/** "Ya mwisho", "ile ya 300k": a day or a name alone may be told of the whole. */
const WHICH = /\b(?:(?:ile|zile) [yz]a|the one|kwanza|pili|tatu|nne|mwisho|first|second|third|fourth|last)\b/i;
/** "2", "namba 3 tu": as they are listed */
const NUMBERED = /^(?:(?:ni|ya|ile|namba|number|no)\W+)*([1-4])(?=\s*(?:[,.]|tu\b|only\b|$))/i;
/** "Ya juu", "the top one": where it stands on the picture, but not "ya juu ya …" */
const standsAt = (place: string, inEnglish: string) =>
  new RegExp(
    wrapped`
      (?<!\p{L})(?:
        [yw]a\s+${place}(?:\s+kabisa)?(?!\s+ya\s)|${inEnglish}(?=\s+(?:one|message|sms|payment)(?!\p{L}))
      )(?!\p{L})
    `,
    'giu',
  );
const AT_TOP = standsAt('juu', '(?:top|upper)');
const AT_BOTTOM = standsAt('chini', '(?:bottom|lower)');
/** What the payments have cost besides */
const FEE = /\b(?:makato|tozo|ada ya (?:kutuma|muamala)|fees?|charges?|commission)\b/i;

/** The lines that a clause leaves of several; null where it speaks of something else. */
function linesLeft(clause: string, lines: readonly SpokenLine[], isAsked: boolean): readonly SpokenLine[] | null {
  if (FEE.test(clause)) return null;
  const saysWhich = isAsked || clause.search(ONLY) >= 0 || WHICH.test(clause);
  for (const { lines: named, rest } of linesNamedIn(clause.replace(ONLY, ' '), lines)) {
    const isNamed = ({ line }: SpokenLine) => named.includes(line);
    if (named.length === lines.length) continue;
    if (saysWhich && rest.replace(POINTS, '') === '') return lines.filter(isNamed);
    if (orderIn(rest) === 'ruka') return lines.filter((line) => !isNamed(line));
  }
  return null;
}

/** "Luku ni ya nyumbani, iache": what is left out stands before the comma. */
function withLeaving(clauses: readonly string[]): readonly string[] {
  const joined: string[] = [];
  for (const clause of clauses) {
    const isLeaving = /^\S+(?: (?:it|out|hiyo))?$/.test(clause) && orderIn(clause) === 'ruka';
    const before = isLeaving ? joined.pop() : undefined;
    joined.push(before ? `${before} ${clause}` : clause);
  }
  return joined;
}

export const areOnOnePicture = (items: readonly SlipBatchItem[]) => new Set(items.map(({ uri }) => uri)).size === 1;
const ALL = /(?<!\p{L})(?:zote|yote|all|both)(?!\p{L})/iu;
const TWO = /(?<!\p{L})(?:mbili|mawili|two)(?!\p{L})/iu;

/** "Hiyo 350 ni posho", "ile ya 350,000 ni posho": people leave out the thousands. */
function withAmountNamed(items: readonly SlipBatchItem[], words: string): readonly SlipBatchItem[] {
  const said = readNamedAmounts(words).flatMap(({ value }) => (value ? [value, value * 1000] : []));
  return items.filter(({ hints: { amount = 0 } }) => said.includes(amount));
}

/** Who has paid or was paid; where nobody says so, what stands there in capitals: "LUKU", "MONTHLY FEE" */
const partyOn = ({ hints: { beneficiary, payer, rawText = '' } }: SlipBatchItem) =>
  beneficiary ?? payer ?? rawText.match(/\b[A-Z]{4,}\b/g)?.join(' ') ?? '';

/** "Hii imeingia leo", "wamelipa", "they have paid": no words for what the company has sent */
const CAME_IN =
  /(?<!\p{L})(?:(?:i|zi|ya)(?:li|me(?:sha)?)ingia|[aw]a?(?:li|me(?:sha)?)(?:tu)?(?:lipa|maliza)|received|came in|(?:they|has|have) paid(?: us)?)(?!\p{L})/iu;

/** Of several payments on one picture those for which the words speak: by their sum, by whom they name, by their way, by their day */
function spokenFor(items: readonly SlipBatchItem[], words: string): readonly SlipBatchItem[] {
  const parties = namesMeant(items.map(partyOn), words);
  const days = dayPlacesIn(words).map(({ day }) => day);
  const ofDay = items.filter(({ hints }) => days.includes(hints.date ?? ''));
  const ofParty = items.filter((slip) => parties.includes(partyOn(slip)));
  // "Umeme wa jana": the sender's name stands above the first message alone.
  const isOfOtherDay = ofDay.length > 0 && !ofParty.some((slip) => ofDay.includes(slip));
  const ways = [
    withAmountNamed(items, words),
    isOfOtherDay ? [] : ofParty,
    CAME_IN.test(words) ? items.filter(({ hints }) => hints.isReceived) : [],
    ofDay,
  ];
  return ways.find(({ length }) => length > 0 && length < items.length) ?? [];
}

/**
 * "Topup ya Gurudumu", "hiyo 350 ni posho", "Safina wamelipa", beside a screen with that message and others: those that are meant,
 * and what is left out. Null where it may mean all of them.
 */
export function slipsNamed(
  items: readonly SlipBatchItem[],
  words: string,
): { readonly items: readonly SlipBatchItem[]; readonly left: string } | null {
  const areAll = ALL.test(words) || (items.length === 2 && TWO.test(words));
  if (items.length < 2 || !areOnOnePicture(items) || areAll) return null;
  const spoken = spokenFor(items, words);
  // What failed or came back is told with the payment that it may be about.
  const named = items.filter((slip) => spoken.includes(slip) || slip.hints.isFailed);
  const others = items.filter((slip) => !named.includes(slip));
  const left = others.map((slip) => (slip.isListed ? listedLine(slip) : ownLine(slip))).join('; ');
  return spoken.length > 0 && others.length > 0
    ? { items: named, left: `Nimeacha malipo mengine kwenye picha: ${left}.` }
    : null;
}

/** "Zile mbili za leo", "za jana zote", of a longer list: a single one has to be named by more than a word that stands there. */
export function severalListed(items: readonly SlipBatchItem[], words: string): ReturnType<typeof slipsNamed> {
  const named = slipsNamed(items, words.replace(ALL, ' '));
  return named && named.items.length > 1 ? named : null;
}

/** "…, zingine achana nazo": whichever is meant, this says no more. */
const LEAVES_OTHERS = new RegExp(
  wrapped`
    ^(?:(?:hizo|the)\s+)?(?:zingine|nyingine|mengine|others?|rest)\s+
    (?:(?:achana|(?:zi|i|ya)?ach[ae]|usi\p{L}+)(?:\s+na(?:zo|yo))?|(?:out|aside))\W*$|
    ^(?:leave|skip|ignore|acha|achana na)\s+(?:(?:hizo|the)\s+)?(?:zingine|nyingine|mengine|others?|rest)\W*$
  `,
  'iu',
);

/** "Zote isipokuwa ya 50k", "all but the last one" */
const ALL_BUT =
  /(?<!\p{L})(zote|yote|all(?: of them)?)[\s,]+(?:isipokuwa|ispokuwa|kasoro|ila|except(?: for)?|apart from|but)\s+/giu;

/** "Huo ujumbe wa mwisho ni …": which one, and what it was */
const IS_WHAT = /^(.*?)\s(?:ni|ilikuwa|is|was)\s+(?=\p{L})/iu;

function withWhatApart(clause: string): readonly string[] {
  const [start = '', which = ''] = IS_WHAT.exec(clause) ?? [];
  return WHICH.test(which) ? [which, clause.slice(start.length)] : [clause];
}

/** "Ile ya mwisho tu", "Luku iache": those of several payments that are meant, and what else is said; null for any other text. */
export function meantSlips(
  items: readonly SlipBatchItem[],
  words: string,
  isAsked = false,
): { readonly items: readonly SlipBatchItem[]; readonly rest: string } | null {
  if (items.length < 2 || hasQuestionWord(words)) return null;
  const all = items.map(spokenLine);
  const placed = areOnOnePicture(items) ? words.replace(AT_TOP, 'ya kwanza').replace(AT_BOTTOM, 'ya mwisho') : words;
  const said = placed
    .replace(NUMBERED, (_, number) => `ya ${PLACES[Number(number) - 1]}`)
    .replace(ALL_BUT, '$1, iache ');
  const rest: string[] = [];
  let meant: readonly SpokenLine[] = all;
  for (const clause of withLeaving(clausesOf(said.replace(PICTOGRAPHS, '. '))).flatMap(withWhatApart)) {
    const left = linesLeft(clause, all, isAsked);
    if (left) meant = meant.filter((line) => left.includes(line));
    else if (!LEAVES_OTHERS.test(clause)) rest.push(clause);
  }
  if (meant.length === 0 || meant.length === items.length) return null;
  const only = items.filter((_, at) => meant.some(({ line }) => line === at + 1));
  const left = rest.join(', ');
  // Of a single one, "zote" says nothing more.
  const isOne = only.filter(({ hints }) => !hints.isReceived).length === 1;
  return { items: only, rest: isOne ? (withoutEach(left) ?? left) : left };
}

/** What somebody has paid for one thing */
const OF_ONE: readonly (SlipBatchAction | null)[] = ['personal_expense', 'personal_revenue', 'cash_withdraw'];
const ALL_OF_THEM = /^(?:(?:ndi?o|yes|ni)\W+)?(?:zote|yote|all|both)(?!\p{L})/iu;
/** A screenshot also shows what was paid to others: nobody wants the sum of them all by chance. */
export function askWhichMeant(
  batch: SlipBatchDraft,
  action: SlipBatchAction | null,
  session: AssistantSession,
): AssistantTurnResult | null {
  const { totalAmount, which, chosen = '' } = batch;
  if (areListed(batch.items) && which !== 'said' && !totalAmount) return askWhichListed(batch.items, chosen, session);
  const sent = withoutOtherWay(batch).items;
  const payees = new Set(sent.map(({ hints }) => hints.beneficiary ?? hints.narration));
  const isOfOne = OF_ONE.includes(action) && areOnOnePicture(sent);
  const isSaid = which === 'said' || totalAmount || withoutEach(chosen) !== null;
  if (isSaid || !isOfOne || payees.size < 2) return null;
  return {
    message: [
      'Picha ina malipo zaidi ya moja. Ni yapi?',
      ...sent.map((slip, at) => `${at + 1}. ${ownLine(slip)}`),
    ].join('\n'),
    suggestions: [...PLACES.slice(0, sent.length).map((place) => `ya ${place} tu`), 'zote'],
    session: openDraft(session, 'slipBatchDraft', { ...batch, which: 'asked' }),
  };
}

export const meansAll = (words: string) => ALL_OF_THEM.test(words) || withoutEach(words) !== null;

const TAKEN_OFF = new RegExp(
  wrapped`
    ^(?:bila|without|no|minus)\s+(?:ya\s+)?(?:hiyo\s+)?(?:ada|makato|tozo|fees?|charges?)
    (?:\s+ya\s+(?:m-?pesa|kutuma|muamala|simu|benki))?\W*$|
    ^(?:(?:hiyo|ile|the)\s+)?(?:makato|tozo|ada(?:\s+ya\s+(?:m-?pesa|kutuma|muamala|simu|benki))?|fees?|charges?)\s+
    (?:usi\p{L}+|isi\p{L}+|iache|leave (?:it )?out)\W*$
  `,
  'iu',
);

const AFTER =
  '(?:baada ya|after)(?: the)? (?:ushuru|kodi|makato|tozo|punguzo|levy|tax(?:es)?|deductions?|discount|charges?)';
/** "Alicholipa mwenyewe tu", "hela aliyopokea baada ya ushuru", "what he actually paid" */
const WHAT_WAS_PAID = new RegExp(
  wrapped`
    ^(?:(?:ni|iwe|weka|chukua|only|just|take|hela|pesa|kiasi|ile|hiyo|the amount) )*(?:
      (?:
        (?:a|wa|tu|ni)(?:li)?(?:cho|yo|zo)(?:li)?(?:lip(?:w?a)|pokea|pata|toa)|
        (?:what )?(?:he|she|they|we) (?:(?:actually|really) )?(?:paid|received|got)
      )(?: (?:yeye|mwenyewe|wenyewe|himself|herself|themselves|mkononi|sasa|leo|now|today))*(?: ${AFTER})?|
      ${AFTER}
    )(?: (?:tu|pekee|only))?\W*$
  `,
  'i',
);

/** Is it the only money of its paper, or what is left of more there? Until it is known, nothing else is said by that. */
export function isWhatWasPaid({ hints: { amount = 0, rawText = '' } }: SlipBatchItem): boolean {
  const figures = figuresIn(rawText).filter(({ role }) => role !== 'fee' && role !== 'balance' && role !== 'name');
  const amounts = figures.map((figure) => figure.amount);
  return (
    amount === 0 ||
    amounts.every((each) => each === amount) ||
    amounts.some((whole) => amounts.includes(whole - amount))
  );
}

/**
 * "Petty cash Dar, bila ada ya mpesa": what a payment has cost besides is in no slip's amount. The rest is what is said, and
 * not which amount of the papers was taken.
 */
export function withoutAmountTold(words: string, items: readonly SlipBatchItem[]): string {
  const hasFee = items.some(({ hints }) => hints.charges);
  const clauses = clausesOf(words);
  const others = clauses.filter(
    (clause) => !(hasFee && TAKEN_OFF.test(clause)) && !(WHAT_WAS_PAID.test(clause) && items.every(isWhatWasPaid)),
  );
  return others.length < clauses.length ? others.join(', ') : words;
}
