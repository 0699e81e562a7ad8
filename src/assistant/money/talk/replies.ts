import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { withClausesTold } from '../../reading/clausesLeftOut';
import { isNumber, moneyTokens } from '../../reading/moneyTokens';
import { tellsOnlyOfRest, withoutRestLater } from '../../reading/moneyWords';
import { callsOff, isPolite, readAnswer, readOpening } from '../../reading/readAnswer';
import { readPurpose } from '../../reading/readNote';
import { leavesOutSum, readReplyAmount } from '../../reading/readReplyAmount';
import { platesIn } from '../../reading/readReplyPlate';
import { afterNo } from '../../reading/replyWords';
import { costCalledIn } from '../../reading/standingCosts';
import { namePlacesIn } from '../../reading/wordAccount';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { comesBesides, pointsAtAnother, saysAlso } from '../additions';
import {
  changesAmount,
  clearsNote,
  isAddition,
  withoutApproval,
  withoutChangeWord,
  withoutNoBeforeNot,
  withoutReport,
} from '../corrections';
import { knownNames, partyNames } from '../knownNames';
import type { MoneyKind } from '../moneyKind';
import { booksSame, isSameButNotes, notesIn, type Readings } from '../moneyReadings';
import type { ReadReply } from '../readReply';
import {
  amountsIn,
  inItsDollars,
  inShort,
  numberCorrected,
  otherWaysToRead,
  takesOnly,
  withShareAsAmount,
} from '../shareOfAmount';
import { announcedNote } from './clausesOf';
import type { Endings } from './endings';
import { endsAfterAll } from './endsAfterAll';
import { unheardIn } from './everyPartHeard';
import { A_NAME, type HeldDrafts, type Open, WHAT_IS_RIGHT } from './heldDrafts';
import { knownSoFar } from './knownSoFar';
import { ANSWERS, AS_IT_WAS, exampleOf, paragraphs, whatIsBooked } from './moneyTexts';
import { beginsWithName, notesOf, remarkIn, withNamesHeld } from './namesNoted';
import { type NextStep, WHAT_IS_LEFT } from './nextStep';
import { asksToNote, asNote, isCostAt, isIntroduced, joinedNotes, mayBeNoted, noteInstead } from './notedReply';
import { askWhichWay, chosenNamesake, readChoice } from './openChoice';
import { namesOtherSum } from './otherSum';
import { holdsSeveral, mayName, type ReadPlainReply, withSameNames } from './plainReply';
import { type SharedOut, sharedOut } from './sharedOut';
import { stillWrong, unheardAfter } from './unheard';
import { deniesMoney, refuses, saysWrong, withoutField, wrongFieldChips, wrongFieldsIn } from './wrongFields';

const PART_IS_BOOKED = 'Sehemu imerekodiwa tayari. Andika ndio kuendelea na zilizobaki, au ghairi kuacha hapo.';
const TRY_MAY_BE_BOOKED =
  'Jaribio la awali huenda limerekodiwa: jibu la server halikufika. Andika ndio kulituma tena kama lilivyo, au ghairi kabla ya kuanza lingine.';
const UNCHANGED = 'Sikuona cha kubadilisha kwa';
const HOW_TO_CHANGE = 'Anza na unachobadilisha, mfano';
/** "Ndio, na 200000 …" asks for another record, "ndio na maelezo …" doesn't. */
const IN_ADDITION = /^(?:na|and|plus|pia|also|kisha|then|halafu)\b(?!\s+(?:maelezo|notes?|tarehe|date)\b)/i;
const SUMMARY_AGAIN = 'Andika ndio kuona muhtasari tena.';
const ONLY_YES = 'Andika ndio pekee kuthibitisha.';
const WAITS = 'Sawa, nasubiri.';
const KEEPS_IT =
  /(?<!\p{L})(?:kama (?:ilivyo|hivyo)|as (?:it is|is|shown)|no changes?|hakuna mabadiliko|it(?: is|['’]s) (?:right|fine|correct)|(?:ni|iko|ipo) (?:sawa|sahihi))(?!\p{L})/iu;
/** "Sio ya Dar", "hapana, ile nyingine" */
const PUTS_RIGHT = /(?<!\p{L})(?:sio|siyo|not|hapana|no)(?!\p{L})/iu;
/** "Hapana, Agnes mwingine" */
const NAMES_OTHER = /(?<!\p{L})(?:sio|siyo|not|hapana|no|mwingine|nyingine|(?:an)?other)(?!\p{L})/iu;
const DESCRIBES = /^(?:ni\s+)?(?:yule|huyu|ambaye|the one|the other)\b/i;
const BUT = /\b(?:ila|lakini|but)\b/i;

/** "Cancel that and do 350,000 instead" */
const CANCELS_FIRST =
  /^\s*(?:futa|ghairi|acha|cancel|forget|scratch)\s+(?:(?:hiyo|hii|hilo|that|it|this)\s*)?(?:[,.;–—-]\s*|(?:and|na|badala yake)\s+)+(?=\D{0,20}\d)/iu;

/** "It isn't for tyres, …" */
const IT_IS_NOT =
  /(?<!\p{L})(?:it|this|that)(?:\s+(?:is|was)\s+not|\s+(?:is|was)n['’]?t|['’]s\s+not)(?:\s+for)?(?=\s+\p{L})/iu;

/** What a reply says to the open draft, without the yes or no before it. */
export function restOf(turn: Turn): string {
  const words = withoutNoBeforeNot(turn.words.replace(IT_IS_NOT, 'not'));
  const anew = words.replace(CANCELS_FIRST, '').replace(/\s+(?:instead|badala yake)\W*$/i, '');
  if (CANCELS_FIRST.test(words) && changesAmount(anew)) return withoutChangeWord(anew);
  return withoutApproval(withoutReport((readAnswer(words) === 'no' ? afterNo(words) : readOpening(words).rest).trim()));
}

/** "Nusu nmb": somebody, or an account, stands beside the share. */
export async function shareBeside(reply: string, draft: JsonRecord, turn: Turn): Promise<readonly string[]> {
  const meant = withShareAsAmount(draft, reply);
  return meant !== null && namePlacesIn(reply, await knownNames(turn)).length > 0 ? [meant] : [];
}

/** "Petty cash Tunduma pia" takes nobody's place, and neither does "na Charles 520,000", with an amount of its own. */
const addsName = (words: string, isOtherAmount: boolean) =>
  (saysAlso(words) || (isOtherAmount && comesBesides(words))) &&
  !/(?<!\p{L})(?:badil\p{L}*|change|make|tumia|use|ni|is)(?!\p{L})/iu.test(words);

/** "Na parking ya T 783 DXA 30k" below a payment says nothing of how much that is. */
const addsCost = (words: string) => comesBesides(words) && costCalledIn(words) !== '';

const replacesName = (before: JsonRecord, now: JsonRecord) =>
  Object.keys(before).some(
    (field) =>
      /(?:upplier|ccount|owner)Label$/.test(field) && before[field] && now[field] && before[field] !== now[field],
  );

/** "Ilishalipwa na boss" is the name of no cost, "wheel alignment" is. */
const isCalledDeed = (before: JsonRecord, now: JsonRecord) =>
  Boolean(before.expenseName) &&
  before.expenseName !== now.expenseName &&
  /(?<!\p{L})(?:ni|tu|a|wa|i|zi|li|ya)(?:me|li|ta)(?:sha)?\p{L}{2,}[aeiu](?!\p{L})/iu.test(fieldText(now.expenseName));

/** "Yes both", where one is summed up: the other would be missing in the books. */
const MEANS_MORE =
  /(?<!\p{L})(?:both|(?:zote|yote|hizo) (?:mbili|tatu|mawili|matatu)|(?:all|the) (?:two|three))(?!\p{L})/iu;
const ONLY_ONE = `Hapa kuna moja tu. Taja na nyingine, mfano "na ya … pia". ${SUMMARY_AGAIN}`;

interface Said {
  /** The user's own, with the records that he only points at. */
  readonly words: string;
  /** As he reads them again. */
  readonly typed: string;
}

interface Steps<Draft extends JsonRecord> {
  readonly drafts: HeldDrafts<Draft>;
  readonly readings: Readings<Draft>;
  readonly readReply: (draft: Draft, turn: Turn) => Promise<ReadReply<Draft>>;
  /** Null where it has only one, or one that isn't understood. */
  readonly readClauses: (draft: Draft, turn: Turn) => Promise<ReadReply<Draft> | null>;
  readonly readPlainReply: ReadPlainReply<Draft>;
  readonly goOn: NextStep<Draft>;
  readonly endings: Endings<Draft>;
}

/** A reply to an open draft books it, ends it or changes it; else the user is asked. */
export function replyAnswers<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  { drafts, readings, readReply, readClauses, readPlainReply, goOn, endings }: Steps<Draft>,
) {
  const { holding, isBeside } = drafts;
  const holdNames = withNamesHeld(drafts, goOn);
  const example = exampleOf(kind);
  const notSeen = (words: string) => `${UNCHANGED} "${words}". ${HOW_TO_CHANGE} ${example}. ${SUMMARY_AGAIN}`;

  /** "Ndio malizia" says no more than yes; "ndio ila PUMA isiwe" and "ndio tatu" do, in whatever words. */
  async function saysMore(words: string, { draft }: Open<Draft>, turn: Turn): Promise<boolean> {
    if (/\s/.test(words.trim()) || moneyTokens(words).some(isNumber)) return true;
    const isName = namePlacesIn(words, await knownNames(turn)).length > 0;
    return isName || readings.leaves(words, draft).some(({ isPlain }) => !isPlain);
  }

  /** "Ulinzi escort" tells who gets it, where nobody does yet, and "ya Oktoba" which cost is paid: neither is a note. */
  async function saysFact(draft: Draft, turn: Turn): Promise<boolean> {
    const { merged, isTaken, left, saysNote } = await readReply(draft, turn);
    const isWhole = left.every(({ isTold }) => isTold);
    // "Weighbridge subscription, Mizani Weighbridge Agents" says both.
    const isMore = saysNote === true && !isSameButNotes(merged, draft);
    const isFact = isMore || isSameData(notesIn(merged), notesIn(draft));
    return isTaken && isWhole && !booksSame(merged, draft) && isFact;
  }

  /** What needs no merge: "futa maelezo", and replies that only the kind knows. */
  async function ownAnswer(draft: Draft, turn: Turn): ReturnType<NonNullable<typeof kind.own>> {
    if (clearsNote(turn.words)) return { draft: kind.read({ ...draft, ...notesOf(draft, {}) }) };
    return (await kind.own?.(draft, turn)) ?? null;
  }

  /** Nothing of what was said is in the draft: a yes has to be said again, to a new summary. */
  function tellNotTaken(open: Open<Draft>, { session }: Turn, message: string): AssistantTurnResult {
    return { message, session: holding(session, { ...open, isWaiting: false }), suggestions: ANSWERS };
  }

  async function answerOpen(open: Open<Draft>, turn: Turn, words: string): Promise<AssistantTurnResult | null> {
    if (readAnswer(words) !== 'yes' && kind.frames && (await endsAfterAll(words, open.draft, turn))) {
      return endings.cancel(open, turn);
    }
    if (open.isWaiting && readAnswer(words) === 'yes' && MEANS_MORE.test(words) && !holdsSeveral(open)) {
      return tellNotTaken(open, turn, ONLY_ONE);
    }
    const plain = await readPlainReply(open, turn, words);
    if (plain === 'yes' && !turn.session.isSummaryPast && !turn.options.isOverheard) return endings.book(open, turn);
    if (plain) {
      const again = await goOn(open.draft, { ...turn, words: '', text: '' }, open);
      return again && plain === 'wait' ? { ...again, message: paragraphs(WAITS, again.message) } : again;
    }
    // Of what, or which other one, nobody has said.
    const isOfOther = async () =>
      leavesOutSum(words) ||
      tellsOnlyOfRest(words) ||
      pointsAtAnother(words) ||
      (await namesOtherSum(restOf(turn), open.draft, turn));
    if (open.isWaiting && (await isOfOther())) return tellNotTaken(open, turn, notSeen(words));
    const said = readAnswer(words);
    const { says, rest } = readOpening(words);
    const typedRest = restOf(turn);
    const names = typedRest ? await partyNames(turn) : undefined;
    // "Ok ila chai na vitafunwa"
    const purpose =
      says && !BUT.test(words) && !asksToNote(typedRest)
        ? null
        : (asNote(typedRest, open, names) ?? noteInstead(words, open, names));
    const asTyped = { ...turn, words: typedRest, text: typedRest };
    // "Ya August kwanza" chooses one of several costs.
    const isFact = async () => (await kind.own?.(open.draft, asTyped)) || (await saysFact(open.draft, asTyped));
    const isNote = purpose !== null && (isCostAt(typedRest) || !(await isFact()));
    const short =
      takesOnly(words) ??
      numberCorrected(open.draft, words) ??
      inShort(open.draft, typedRest) ??
      announcedNote(typedRest) ??
      (isNote ? purpose : null);
    const given = chosenNamesake(open, typedRest) ?? short ?? typedRest;
    // "Yule ambaye hana gari" tells nothing apart: they are asked about again.
    const isUntold =
      (open.namesakes ?? []).length > 0 && !says && DESCRIBES.test(given) && platesIn(given).length === 0;
    if (isUntold && !open.namesakes?.includes(given)) return goOn(open.draft, turn, open);
    const choice = await readChoice(open, { ...turn, words: given, text: given }, readings, readReply);
    const typedReply = choice.way ?? given;
    const shares = said === 'yes' ? [] : amountsIn(typedReply, open.draft);
    const amounts = said === 'yes' || shares.length > 0 ? shares : await shareBeside(typedReply, open.draft, turn);
    const reply = amounts.length === 1 ? (amounts[0] ?? '') : isAddition(typedReply) ? '' : typedReply;
    const isEnd = !reply || callsOff(words) || readAnswer(reply) === 'no' || isPolite(reply);
    if (said === 'no' && isEnd) return endings.cancel(open, turn);
    const typed = said === 'yes' ? turn : { ...turn, words: reply, text: reply };
    const isPartBooked = open.booked.length > 0;
    const isAnother =
      says === 'yes' &&
      IN_ADDITION.test(reply) &&
      !/\b(?:instead|badala)\b/i.test(reply) &&
      !kind.adjusts?.(open.draft, reply);
    const isSilentReply = said === 'yes' || !reply || isAnother;
    const inClauses = isPartBooked || isSilentReply ? null : await readClauses(open.draft, typed);
    const own = isPartBooked || inClauses ? null : await ownAnswer(open.draft, typed);
    if (said === 'yes' && open.isWaiting && !own) return endings.book(open, turn);

    const read = inClauses ?? (own || isSilentReply ? null : await readReply(open.draft, typed));
    const heard = read?.merged ?? open.draft;
    const merged = own?.draft ?? (NAMES_OTHER.test(words) ? heard : withSameNames(heard, open.draft));
    const saysNote = read?.saysNote || readPurpose(reply).note !== null;
    const remark = own || !open.isWaiting || saysNote ? '' : remarkIn(merged, open.draft);
    // "Ada ya shule, itoke ops" says what for.
    const isNoted =
      remark === '' ||
      mayBeNoted(remark, open) ||
      (isIntroduced(remark, reply) && !beginsWithName(remark, await partyNames(turn)));
    const otherWays = otherWaysToRead(open.draft.amount, merged.amount, reply);
    const [inThousands = ''] = otherWays.length === 1 ? otherWays : [];
    const amount = inThousands ? { amount: readReplyAmount(inThousands) ?? undefined } : {};
    // Once it is summed up, a remark such as "sifuri moja imezidi" is no note: whoever wants one says so.
    const notes = isNoted ? joinedNotes(merged, open.draft, words) : notesOf(merged, open.draft);
    const changed = { ...merged, ...amount, ...notes };
    const isOnlyRemark = !isNoted && isSameData(changed, open.draft) && !isSameData(merged, open.draft);
    // What is in the books, or may be, must have its end before anything else is booked beside it.
    if (isPartBooked || isBeside(open, changed)) {
      const message = paragraphs(isPartBooked ? PART_IS_BOOKED : TRY_MAY_BE_BOOKED, whatIsBooked(open.booked));
      return { message, session: holding(turn.session, open), suggestions: ANSWERS };
    }
    if (own?.message) {
      const asking = { ...open, draft: changed, asked: A_NAME, isWaiting: false };
      return { message: own.message, session: holding(turn.session, asking) };
    }
    const ways = [amounts, otherWays, read?.ways ?? []].find(({ length }) => length > 1) ?? [];
    if (ways.length > 0) return askWhichWay(drafts, open, turn.session, ways);
    // A yes chooses nothing, and what was said must not be lost by it.
    const isDismissed = said === 'yes' && open.asked === '' && KEEPS_IT.test(words);
    if (choice.isOpen && !isDismissed) {
      const asking = askWhichWay(drafts, { ...open, draft: changed }, turn.session, open.ways ?? []);
      const isShown = said === 'yes' && open.asked === '';
      return isShown ? { ...asking, suggestions: [...(asking.suggestions ?? []), AS_IT_WAS] } : asking;
    }
    const isSilent = own || said === 'yes' || !words || (says === 'wait' && !reply);
    const isUnclear = !read?.isTaken && (!read || read.isMissed || says !== null);
    const isMissed = !isSilent && (isOnlyRemark || isUnclear);
    if (open.isWaiting && isMissed && !says) {
      return tellNotTaken(open, turn, notSeen(words));
    }
    const isKept = open.isWaiting && isMissed;
    // "Subiri, wametuma invoice ya 870k" says more than to wait.
    const isMore = async () =>
      says === 'wait' ? moneyTokens(reply).some(isNumber) || mayName(reply) : saysMore(rest, open, turn);
    if (isKept && says && (await isMore())) {
      return tellNotTaken(open, turn, `Sijaelewa: ${rest}. ${WHAT_IS_LEFT} ${example}.`);
    }
    const passed = isNoted ? [] : [{ text: remark, isWeighty: false, isPlain: true, isTold: true as const }];
    const left = [...passed, ...withClausesTold(reply, read?.left ?? []), ...(own?.left ?? [])];
    const next = await (isKept ? goOn(open.draft, turn, open) : goOn(changed, read?.turn ?? typed, open, left));
    const unclear = isKept ? `Sijaelewa: ${rest}. ${ONLY_YES}` : '';
    const note = own?.note ?? read?.note ?? (says === 'wait' && (isKept || !reply) ? WAITS : unclear);
    return next && { ...next, message: paragraphs(note, next.message) };
  }

  /** Of the one field that is called wrong, another value is asked for; else which field it is. */
  async function askWhatIsRight(open: Open<Draft>, turn: Turn, said: string): Promise<AssistantTurnResult> {
    const [wrong, another] = wrongFieldsIn(said, open.draft);
    const anew =
      wrong && !another ? await goOn(withoutField(open.draft, wrong), { ...turn, words: '', text: '' }, open) : null;
    if (anew && drafts.openIn(anew.session)?.isWaiting === false) return anew;
    const unheard = [...(open.unheard ?? []).filter((text) => text !== said), said];
    const asking = { ...open, asked: WHAT_IS_RIGHT, isWaiting: false, unheard };
    return {
      message: `Umesema "${said}", lakini sijui iwe nini badala yake. Taja kilicho sahihi, mfano ${example}, au gusa kisicho sahihi. Kama hakuna cha kubadilisha, andika "${AS_IT_WAS}".`,
      session: holding(turn.session, asking),
      suggestions: [AS_IT_WAS, ...wrongFieldChips(open.draft), 'ghairi'],
    };
  }

  /** The first part is summed up, the others follow behind its end. */
  async function answerShared(open: Open<Draft>, turn: Turn, { draft, orders }: SharedOut<Draft>) {
    const first = await goOn(draft, { ...turn, words: '', text: '' }, open);
    if (!first) return null;
    const later = `Baada ya hii: ${orders.map((order) => `"${order}"`).join(', ')}.`;
    const laterRequests = [...first.session.laterRequests, ...orders];
    return { ...first, message: paragraphs(first.message, later), session: { ...first.session, laterRequests } };
  }

  async function answerReply(held: Open<Draft>, typed: Turn, said: string): Promise<AssistantTurnResult | null> {
    const { papers, draft } = held;
    const words = inItsDollars(draft, said);
    const turn = { ...typed, words: inItsDollars(draft, typed.words), text: inItsDollars(draft, typed.text) };
    const open = papers && clearsNote(turn.words) ? { ...held, papers: { ...papers, isUnnoted: true as const } } : held;
    const isSettled = KEEPS_IT.test(words);
    const wrong = stillWrong(open, open.draft, words);
    if (wrong && (!words || readAnswer(words) === 'yes')) return askWhatIsRight(open, turn, wrong);
    // A yes answers the reply above it: behind another one, it only brings the summary back.
    if (turn.session.isSummaryPast && readAnswer(words) === 'yes') {
      return answerOpen(open, { ...turn, words: '', text: '' }, '');
    }
    if (open.proposed && readAnswer(words) === 'yes') {
      const { proposed } = open;
      return answerOpen({ ...open, proposed: '' }, { ...turn, words: proposed, text: proposed }, proposed);
    }
    const shared = open.isWaiting && open.booked.length === 0 ? await sharedOut(kind, open.draft, turn) : null;
    if (shared) return answerShared(open, turn, shared);
    const result = await answerOpen(open, turn, words);
    const next = result && drafts.openIn(result.session);
    if (!next || open.booked.length > 0) return result;
    if (next.isWaiting && refuses(words, open.draft, next.draft)) return askWhatIsRight(open, turn, words);
    const asked = await holdNames(result, open.draft, { ...turn, words });
    if (asked !== result) return asked;
    const isLost =
      (addsName(words, open.draft.amount !== next.draft.amount) && replacesName(open.draft, next.draft)) ||
      (addsCost(words) && !('expenseName' in open.draft) && open.draft.amount !== next.draft.amount) ||
      isCalledDeed(open.draft, next.draft);
    if (next.isWaiting && isLost) {
      return tellNotTaken(open, turn, notSeen(words));
    }
    const unheard =
      kind.frames && next.isWaiting && readAnswer(words) !== 'yes'
        ? await unheardIn(withoutRestLater(words), { before: open.draft, now: next.draft }, turn)
        : [];
    const denied = unheard.find(({ isDenied }) => isDenied);
    // "Siyo Rusumo" has to say who it is: until then no yes counts.
    if (denied) return askWhatIsRight({ ...open, draft: next.draft, id: next.id }, turn, denied.text);
    if (unheard.length > 0) {
      const left = unheard.map(({ text }) => ({ text, isWeighty: true, isPlain: false }));
      return goOn(next.draft, { ...turn, words: '', text: '' }, open, left);
    }
    const isWrong = next.isWaiting ? stillWrong(open, next.draft, words) : null;
    if (isWrong) {
      const asking = await askWhatIsRight({ ...open, draft: next.draft, id: next.id }, turn, isWrong);
      const heard = booksSame(open.draft, next.draft) ? '' : knownSoFar(next.draft);
      return { ...asking, message: paragraphs(readOpening(words).says === 'wait' ? WAITS : heard, asking.message) };
    }
    const isAsked = (next.ways ?? []).length + (next.namesakes ?? []).length > 0;
    if (isAsked || isSettled || !booksSame(open.draft, next.draft)) return result;
    const isUnplaced =
      (open.isWaiting || open.asked === WHAT_IS_RIGHT) &&
      (wrongFieldsIn(words, open.draft).length > 0 ||
        saysWrong(words) ||
        deniesMoney(words) ||
        (!next.isWaiting && PUTS_RIGHT.test(words)));
    return isUnplaced ? askWhatIsRight(open, turn, words) : result;
  }

  return async (open: Open<Draft>, turn: Turn, { words, typed }: Said): Promise<AssistantTurnResult | null> => {
    if (open.asked === WHAT_IS_RIGHT && KEEPS_IT.test(words)) {
      return goOn(open.draft, turn, { ...open, asked: '', unheard: [] });
    }
    const result = await answerReply(open, turn, words);
    const next = result && drafts.openIn(result.session);
    if (!next || !words || readAnswer(words) === 'yes') return result;
    const unheard = unheardAfter(open, next, typed);
    const { session } = result;
    const isWrong = !next.isWaiting && stillWrong(open, next.draft, typed) !== null;
    const asked = isWrong ? WHAT_IS_RIGHT : next.asked;
    return { ...result, session: { ...session, [kind.slot]: { ...session[kind.slot], unheard, asked } } };
  };
}
