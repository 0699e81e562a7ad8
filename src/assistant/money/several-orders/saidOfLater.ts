import { hasQuestionWord } from '@/assistant/language/questionTests';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { piecesIn } from '@/assistant/money/names/namedParties';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { IS_LEFT_OUT, LEAVES_OUT } from '@/assistant/reading/left-out/leavesOut';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { withPlacesNamed } from '@/assistant/reading/yes-no/chosenPlace';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { isYesToAnother } from '@/assistant/reading/yes-no/yesToAnother';
import { openDrafts, waitingIn } from '@/assistant/turn/draftSlots';
import type { AssistantSession, LaterRequest } from '@/assistant/turn/session';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

const NOT_THERE =
  'ha(?:wa)?ku(?:ja|fika)|ha(?:yu|wa)[pm]o|ha(?:wa)?husiki|(?:a|wa|i|zi)subiri|(?:should|can|must) wait';
/** Also of people: "hakuja, mtoe". */
const SAYS_WHO_NOT = new RegExp(
  `(?<!\\p{L})(?:${LEAVES_OUT}\\s|(?:${IS_LEFT_OUT}|(?:u?(?:mu?|wa))(?:to|ondo|ach|ruk)e|${NOT_THERE})(?!\\p{L}))`,
  'iu',
);

/** "Itoke fuel float", where "itoke" alone leaves it out */
const TAKES_FROM = /(?<!\p{L})(?:i|zi)toke\s+(?:kwa\s+|kwenye\s+)?\p{L}{3}/iu;

const wordsOf = (text: string) => text.toLowerCase().split(/[^\p{L}]+/u);

/** All that is summed up, and that invoices are paid by it: "sawa zifunge zote mbili", "yes, mark all three as paid" */
const ALL_OF_THEM =
  /(?<!\p{L})(?:(?:kwa|for|on|to)\s+)?(?:(?:zote|yote|hizo|all|both|the)(?:\s+(?:mbili|mawili|tatu|matatu|nne|manne|of them|two|three|four))?|them)(?!\p{L})/giu;
const ARE_PAID = /(?<!\p{L})(?:(?:kama\s+)?zimelipwa|mark(?:ed)?|(?:as\s+)?paid)(?!\p{L})/giu;

/** "Ndio zote", where one yes books several, or others follow: each of these comes with its own summary. */
export function asPlainYes(words: string, session: AssistantSession): string {
  const { laterRequests, batchInvoicePayDraft, monthlyExpenseDraft } = session;
  const { says, rest } = readOpening(words);
  const isOfSeveral =
    laterRequests.length > 0 ||
    [batchInvoicePayDraft, monthlyExpenseDraft].some((draft) => recordsIn(draft?.payments).length > 1);
  const isForAll =
    readAnswer(words) === 'yes' ||
    (says === 'yes' && (/^mbili\W*$/i.test(rest) || readAnswer(`ndio ${withoutAll(rest, session)}`) === 'yes'));
  const isExplained = waitingIn(session) !== null && isYesToAnother(words);
  return (isOfSeveral && isForAll) || isExplained ? 'ndio' : words;
}

function withoutAll(words: string, { batchInvoicePayDraft }: AssistantSession): string {
  return (batchInvoicePayDraft ? words.replace(ARE_PAID, ' ') : words).replace(ALL_OF_THEM, ' ').trim();
}

/** What a reply says of the requests that wait behind a draft. */
export interface SaidOfLater {
  readonly requests: readonly LaterRequest[];
  /** They are dropped. Else they come in their turn, and never take the place of the draft. */
  readonly isOut: boolean;
  /** "HC-0365 bado, iondoe" below its summary */
  readonly isOpenOut: boolean;
  /** "Zote ni za jana", of all that are summed up together, also of the first */
  readonly isOfAll?: true;
  /** What is said of them, with their names in the place of "ya pili"; empty where each of them would need words of its own. */
  readonly said: string;
}

/** "Zote zitoke fuel float", "both were yesterday"; an amount may be that of each, or of all. */
function saidOfAll(later: readonly LaterRequest[], { words, session }: Turn): SaidOfLater | null {
  const said = words.replace(ALL_OF_THEM, ' ').trim();
  const isOfAll = session.areLaterSummedUp && said !== words && /\p{L}{3}/u.test(said);
  const isLeftOut = SAYS_WHO_NOT.test(words) && !TAKES_FROM.test(words);
  return !isOfAll || isLeftOut || readAnswer(words) !== null || readNamedAmounts(words).length > 0
    ? null
    : { requests: later, isOut: false, isOpenOut: false, isOfAll, said };
}

const DROPS = new RegExp(
  `(?<!\\p{L})(?:(?:u?(?:mu?|wa|i|zi|li|ya))?(?:to|ondo|ach|ruk|fut)[ea]|achana|leave|skip|remove|drop|exclude|${NOT_THERE})(?!\\p{L})`,
  'iu',
);
/** "Sio Nassoro, ni Ibrahim" puts one in the place of the other. */
const PUTS_IN_PLACE = /(?<!\p{L})(?:sio|siyo|not|badala ya|instead of)(?!\p{L})/iu;

/** "Ya Kasumbalesa tu" */
const ONLY = /^(?=.*(?<!\p{L})(?:tu|pekee|peke yake|only|just)(?!\p{L}))\W*(?:[\p{L}\d’'-]+\W+){0,4}[\p{L}’']+\W*$/iu;

/** Who or what an open draft is for */
const isFor = (draft: JsonRecord) =>
  [draft.invoiceNumber, draft.ownerLabel, draft.supplierLabel, draft.toSupplierLabel].map(fieldText).filter(Boolean);

/**
 * Whoever, or whichever invoice, tells one request from all others is meant by its name, that of the open draft included,
 * and so is "ya pili". Each clause of a reply may speak of another one: "ya pili bado, weka ya kwanza tu".
 */
export async function saidOfLater(later: readonly LaterRequest[], turn: Turn): Promise<SaidOfLater | null> {
  const { words, session } = turn;
  const isNoted = readNote(words).note !== null && !session.areLaterSummedUp;
  if (later.length === 0 || hasQuestionWord(words) || isNoted) return null;
  const ofAll = saidOfAll(later, turn);
  if (ofAll) return ofAll;
  // A yes, or a no, needs no lists.
  const names = readAnswer(words) === 'yes' ? null : await partyNames(turn).catch(() => null);
  if (!names) return null;
  const [open] = openDrafts(session).flatMap((slot) => isFor(session[slot] ?? {}));
  const nameOf = (request: string) =>
    invoiceRefsIn(request)[0] ?? piecesIn(request, names).find(({ party }) => party && !isAccount(party))?.party?.name;
  // Once the first is booked, nobody knows from where it is counted.
  const isCounted = session.lastOrder?.isNew !== true;
  const said = isCounted ? withPlacesNamed(words, [open, ...later.map((each) => nameOf(each.words))]) : words;
  const clauses = clausesOf(said);
  const each = clauses.flatMap((clause) => saidIn(clause, later, names, session) ?? []);
  const { says, rest } = readOpening(said);
  const order = says === 'yes' ? rest : said;
  if (clauses.length < 2 || each.length < clauses.length || !each.every(({ isOut }) => isOut)) {
    const whole = saidIn(readNote(said).rest, later, names, session);
    return whole && { ...whole, said: whole.requests.length > 0 ? order : '' };
  }
  const isNamed = (request: LaterRequest) => each.some(({ requests }) => requests.includes(request));
  return {
    requests: later.filter(isNamed),
    isOut: true,
    isOpenOut: each.some(({ isOpenOut }) => isOpenOut),
    said: order,
  };
}

const isAccount = ({ sorts }: { readonly sorts: readonly string[] }) => sorts.join() === 'account';

const BESIDE_NAME = /^\W*(?:(?:ni|kwa|[ywlz]a|hiyo|ile|the|for|one)(?:\W+|$))*$/i;

function isNameAlone(words: string, names: PartyNames): boolean {
  const { rest } = readOpening(words);
  const pieces = piecesIn(rest, names);
  const besides = pieces.reduceRight((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, rest);
  return pieces.length === 1 && pieces[0]?.party !== undefined && BESIDE_NAME.test(besides);
}

function saidIn(
  words: string,
  later: readonly LaterRequest[],
  names: PartyNames,
  session: AssistantSession,
): Omit<SaidOfLater, 'said'> | null {
  const partiesIn = (text: string) => piecesIn(text, names).flatMap(({ party }) => party ?? []);
  const hasAmount = readNamedAmounts(words).some(({ isDoubtful }) => !isDoubtful);
  const isOut = SAYS_WHO_NOT.test(words) && !TAKES_FROM.test(words) && !hasAmount;
  // "Ndio ya kwanza", below several that one yes would book
  const isChosen = session.areLaterSummedUp && isNameAlone(words, names);
  const isOnly = (ONLY.test(words) || isChosen) && !isOut && !hasAmount;
  const invoicesIn = (text: string) => invoiceRefsIn(text).map(normalizeAssistantText);
  /** A part of a name is enough for one of those that are shown, and to leave somebody out, or all others. */
  const isPart = isOut || isOnly || session.areLaterSummedUp;
  const signsOf = (text: string) => [
    ...invoicesIn(text),
    ...partiesIn(text).flatMap(({ name, sorts }) => {
      if (isAccount({ sorts }) && !isOut && !isOnly) return [];
      return isPart ? wordsOf(name).filter((word) => word.length > 2) : name.toLowerCase();
    }),
  ];
  const signsOfLater = (request: LaterRequest) => signsOf(request.words);
  const said = [...(isPart ? wordsOf(words) : []), ...signsOf(words)];
  const drafts = openDrafts(session).map((slot) => session[slot] ?? {});
  const ofOpen = drafts.flatMap((draft) =>
    Object.values(draft).flatMap((value) => {
      const text = fieldText(value);
      return [...wordsOf(text), text.toLowerCase(), normalizeAssistantText(text)];
    }),
  );
  const requests = later.filter((request) => {
    const ofOthers = [...ofOpen, ...later.filter((other) => other !== request).flatMap(signsOfLater)];
    return signsOfLater(request).some((sign) => said.includes(sign) && !ofOthers.includes(sign));
  });
  const own = drafts.flatMap(({ invoiceNumber, ownerLabel, supplierLabel }) =>
    [
      ...wordsOf([ownerLabel, supplierLabel].map(fieldText).join(' ')),
      normalizeAssistantText(fieldText(invoiceNumber)),
    ].filter((word) => word.length > 2 && !later.flatMap(signsOfLater).includes(word)),
  );
  const namesOpen = own.some((word) => said.includes(word));
  const isOpenOut = namesOpen && DROPS.test(words);
  const isClear = namesOpen ? isOpenOut && requests.length === 0 : requests.length > 0;
  if (PUTS_IN_PLACE.test(words) && (namesOpen || !isOut)) return null;
  if (isOut && isClear) return { requests, isOut, isOpenOut };
  if (isOnly && namesOpen !== requests.length > 0) {
    return { requests: later.filter((request) => !requests.includes(request)), isOut: true, isOpenOut: !namesOpen };
  }
  // "Mkuki 3m na Morogoro 1m": none of them is meant by all of it.
  const isOfSeveral = session.areLaterSummedUp && requests.length + (namesOpen ? 1 : 0) > 1;
  if (isOfSeveral) return { requests: [], isOut: false, isOpenOut: false };
  const isYes = readOpening(words).says === 'yes' && !session.areLaterSummedUp;
  const isWaiting = waitingIn(session) !== null && !isYes;
  return requests.length > 0 && isWaiting ? { requests, isOut: false, isOpenOut: false } : null;
}
