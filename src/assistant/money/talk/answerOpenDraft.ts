/*
 * Decides what a reply does to a draft that is still open. Replies that are clear as a whole are
 * settled first; any other is cut down to what it gives, read, and merged into a changed draft.
 * Then a question may have to come first, or the summary is repeated with a note, or the
 * conversation goes on with the change. Each check relies on the ones before it having let the
 * reply pass, so their order matters.
 */
import { comesBesides, pointsAtAnother } from '@/assistant/money/draft-changes/additions';
import { knownNames } from '@/assistant/money/names/knownNames';
import { namesOtherSum } from '@/assistant/money/talk/changes-nothing/otherSum';
import { holdsSeveral, mayName, undoesYes } from '@/assistant/money/talk/changes-nothing/plainReply';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { endsAfterAll } from '@/assistant/money/talk/clauses/endsAfterAll';
import { askWhichWay } from '@/assistant/money/talk/names-notes/openChoice';
import { saysWrong } from '@/assistant/money/talk/names-notes/wrongFields';
import { SUMMARY_AGAIN, tellNotSeen, tellNotTaken } from '@/assistant/money/talk/unheard/notTaken';
import { isNumber, moneyTokens } from '@/assistant/reading/amounts-days/moneyTokens';
import { leavesOutSum } from '@/assistant/reading/amounts-days/readReplyAmount';
import { withClausesTold } from '@/assistant/reading/words-left/clausesLeftOut';
import { namePlacesIn, turnsRound } from '@/assistant/reading/words-left/wordAccount';
import { callsOff, isPolite, readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { tellsOnlyOfRest } from '../../reading/moneyWords';
import type { AssistantTurnResult } from '../../turn/turn';
import { type Change, changeBy, hearGiven, type ReadGiven } from './changeByReply';
import { type Given, isNobodyTold, readGiven, wordsGiven } from './givenInReply';
import { A_NAME } from './heldDrafts';
import { ANSWERS, AS_IT_WAS, exampleOf, paragraphs, whatIsBooked } from './moneyTexts';
import { WHAT_IS_LEFT } from './nextStep';
import { type Answered, type OpenReply, type ReplySteps, saying } from './replySteps';
import { restOf } from './restOfReply';

const PART_IS_BOOKED = 'Sehemu imerekodiwa tayari. Andika ndio kuendelea na zilizobaki, au ghairi kuacha hapo.';
/**
 * Said where nothing of the draft counts as booked yet, but an earlier attempt may have gone
 * through. Sending it again as it was or ending it must come before another.
 */
const TRY_MAY_BE_BOOKED =
  'Jaribio la awali huenda limerekodiwa: jibu la server halikufika. Andika ndio kulituma tena kama lilivyo, au ghairi kabla ya kuanza lingine.';

const ONLY_YES = 'Andika ndio pekee kuthibitisha.';
export const WAITS = 'Sawa, nasubiri.';
/**
 * Matches anywhere in a reply, but on whole words only: the lookarounds on `\p{L}` keep it from
 * matching inside a longer word. Together with a yes it lets `askFirst` pass over a choice that is
 * still open.
 */
export const KEEPS_IT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      kama (?:ilivyo|hivyo)|as (?:it is|is|shown)|no changes?|hakuna mabadiliko|
      it(?: is|['’]s) (?:right|fine|correct)|(?:ni|iko|ipo) (?:sawa|sahihi)
    )(?!\p{L})
  `,
  'iu',
);

/** "Yes both", where one is summed up: the other would be missing in the books. */
const MEANS_MORE =
  /(?<!\p{L})(?:both|(?:zote|yote|hizo) (?:mbili|tatu|mawili|matatu)|(?:all|the) (?:two|three))(?!\p{L})/iu;
const ONLY_ONE = `Hapa kuna moja tu. Taja na nyingine, mfano "na ya … pia". ${SUMMARY_AGAIN}`;

/** A reply to an open draft books it, ends it or changes it; else the user is asked. */
export async function answerOpenDraft<Draft extends JsonRecord>(
  reply: OpenReply<Draft>,
  steps: ReplySteps<Draft>,
): Promise<AssistantTurnResult | null> {
  const { open, turn, words } = reply;
  const { endings, goOn } = steps;
  // The answer comes wrapped, because its result may itself be null. A bare null means that the
  // reply has to be read further.
  const atOnce = await answerAtOnce(reply, steps);
  if (atOnce) return atOnce.result;
  const typed = await wordsGiven(reply, steps);
  if (isNobodyTold(reply, typed)) return goOn(open.draft, turn, open);
  const given = await readGiven(reply, typed, steps);
  // A "no" ends the draft only if nothing else is given, or if the rest is itself a refusal or a
  // courtesy. With anything more behind it, it is read on as a correction.
  const isEnd = !given.reply || callsOff(words) || readAnswer(given.reply) === 'no' || isPolite(given.reply);
  if (readAnswer(words) === 'no' && isEnd) return endings.cancel(open, turn);
  const heard = await hearGiven(reply, given.reply, steps);
  // A yes books only what is summed up and waiting. If the kind heard something of its own in the
  // same words, that has to reach the draft first, so the reply goes on to `changeBy`.
  if (readAnswer(words) === 'yes' && open.isWaiting && !heard.own) return endings.book(open, turn);
  const change = await changeBy(reply, given.reply, heard);
  const understood = { given, heard, change };
  const asked = askFirst(reply, understood, steps);
  if (asked) return asked;
  return open.isWaiting && isNothingHeard(reply, understood)
    ? keepSummary(reply, understood, steps)
    : goOnChanged(reply, understood, steps);
}

/** Replies that are understood as a whole: a plain yes, an end, one about something else. */
async function answerAtOnce<Draft extends JsonRecord>(
  reply: OpenReply<Draft>,
  steps: ReplySteps<Draft>,
): Promise<Answered | null> {
  const { open, turn, words } = reply;
  const { kind, endings, goOn, readPlainReply } = steps;
  const isYes = readAnswer(words) === 'yes';
  if (!isYes && kind.frames && (await endsAfterAll(words, open.draft, turn))) {
    return { result: await endings.cancel(open, turn) };
  }
  // Has to come before the plain yes below, which would book the single draft and lose the other
  // one the user means.
  if (open.isWaiting && isYes && MEANS_MORE.test(words) && !holdsSeveral(open)) {
    return { result: tellNotTaken(reply, steps, ONLY_ONE) };
  }
  const plain = await readPlainReply(open, turn, words);
  // A yes that may not book, because the summary is past or the words were overheard, falls
  // through to the next branch and has the draft shown again.
  if (plain === 'yes' && !turn.session.isSummaryPast && !turn.options.isOverheard) {
    return { result: await endings.book(open, turn) };
  }
  if (plain) {
    const again = await goOn(open.draft, saying(turn), open);
    return { result: again && plain === 'wait' ? { ...again, message: paragraphs(WAITS, again.message) } : again };
  }
  return open.isWaiting && (await isOfOther(reply)) ? { result: tellNotSeen(reply, steps) } : null;
}

/** Of what, or which other one, nobody has said. */
const isOfOther = async <Draft extends JsonRecord>({ open, turn, words }: OpenReply<Draft>): Promise<boolean> =>
  leavesOutSum(words) ||
  tellsOnlyOfRest(words) ||
  pointsAtAnother(words) ||
  (await namesOtherSum(restOf(turn), open.draft, turn));

/** All that is known of a reply once it is read. */
interface Understood<Draft> {
  readonly given: Given;
  readonly heard: ReadGiven<Draft>;
  readonly change: Change<Draft>;
}

/** What has to be settled before a draft may change. */
function askFirst<Draft extends JsonRecord>(
  { open, turn, words }: OpenReply<Draft>,
  { given: { amounts, choice }, heard: { own, read }, change }: Understood<Draft>,
  { drafts }: ReplySteps<Draft>,
): AssistantTurnResult | null {
  const { session } = turn;
  const isPartBooked = open.booked.length > 0;
  // What is in the books, or may be, must have its end before anything else is booked beside it.
  if (isPartBooked || drafts.isBeside(open, change.draft)) {
    const message = paragraphs(isPartBooked ? PART_IS_BOOKED : TRY_MAY_BE_BOOKED, whatIsBooked(open.booked));
    // Holds `open`, not `change.draft`: what the reply would have changed is dropped, so the
    // unfinished booking keeps its contents.
    return { message, session: drafts.holding(session, open), suggestions: ANSWERS };
  }
  if (own?.message) {
    // The changed draft is held, so what was heard isn't lost while a name is asked for. With
    // `isWaiting` off, a yes doesn't book it in `answerOpenDraft`.
    const asking = { ...open, draft: change.draft, asked: A_NAME, isWaiting: false };
    return { message: own.message, session: drafts.holding(session, asking) };
  }
  // The first list with at least two readings is asked about. A single other reading, such as "45"
  // for 45,000, isn't: `changeBy` has already put it into the draft.
  const ways = [amounts, change.otherWays, read?.ways ?? []].find(({ length }) => length > 1) ?? [];
  if (ways.length > 0) return askWhichWay(drafts, open, session, ways);
  // A yes chooses nothing, and what was said must not be lost by it.
  const isShown = readAnswer(words) === 'yes' && open.asked === '';
  if (!choice.isOpen || (isShown && KEEPS_IT.test(words))) return null;
  const asking = askWhichWay(drafts, { ...open, draft: change.draft }, session, open.ways ?? []);
  // Whoever said yes to the draft as shown can also choose to leave it that way.
  return isShown ? { ...asking, suggestions: [...(asking.suggestions ?? []), AS_IT_WAS] } : asking;
}

/**
 * Tells whether a waiting draft got a reply that nothing was made of. An empty reply, a yes, a
 * bare "wait" and what the kind itself understood don't count as unheard.
 */
function isNothingHeard<Draft extends JsonRecord>(
  { words }: OpenReply<Draft>,
  { given, heard: { own, read }, change }: Understood<Draft>,
): boolean {
  const { says } = readOpening(words);
  const isSilent = own || readAnswer(words) === 'yes' || !words || (says === 'wait' && !given.reply);
  // A reading that wasn't taken is still clear enough if it missed nothing and the reply had no
  // opening such as a yes. `goOnChanged` then tells what is left over.
  const isUnclear = !read?.isTaken && (!read || read.isMissed || says !== null);
  return !isSilent && (change.isOnlyRemark || isUnclear);
}

/** The summary stays as it was, and the reply says what of the words has changed nothing. */
async function keepSummary<Draft extends JsonRecord>(
  reply: OpenReply<Draft>,
  { given, heard: { read } }: Understood<Draft>,
  steps: ReplySteps<Draft>,
): Promise<AssistantTurnResult | null> {
  const { open, turn, words } = reply;
  const { says, rest } = readOpening(words);
  if (!says) return tellNotSeen(reply, steps);
  // "Subiri, wametuma invoice ya 870k" says more than to wait.
  const isMore =
    says === 'wait'
      ? moneyTokens(given.reply).some(isNumber) || mayName(given.reply)
      : await saysMore(rest, reply, steps);
  if (isMore) {
    return tellNotTaken(reply, steps, `Sijaelewa: ${rest}. ${WHAT_IS_LEFT} ${exampleOf(steps.kind)}.`);
  }
  // Goes on with `open.draft`, so a change that was read but not accepted never gets into the
  // summary.
  const next = await steps.goOn(open.draft, turn, open);
  const note = read?.note ?? (says === 'wait' ? WAITS : `Sijaelewa: ${rest}. ${ONLY_YES}`);
  return next && { ...next, message: paragraphs(note, next.message) };
}

/** "Risiti nitaipeleka kesho", "ya asubuhi ilikuwa nusu": what is still to be done, or was before, turns nothing of it round. */
const OF_OTHER_TIME =
  /(?<!\p{L})(?:(?:ni|tu|a|wa)ta\p{L}{3,}|(?:i|we|he|she|they)(?:['’]ll| will)|(?:i|zi|ya|li)likuwa|was|were)(?!\p{L})/iu;
/**
 * The tense excuses only words that turn something round. A clause that calls something wrong,
 * undoes the yes or adds something counts in any tense.
 */
const mayTurn = (clause: string) =>
  saysWrong(clause) || undoesYes(clause) || comesBesides(clause) || (turnsRound(clause) && !OF_OTHER_TIME.test(clause));

/**
 * "Ndio malizia" says no more than yes, nor does "ndio, wametuma kama walivyoahidi"; "ndio ila PUMA isiwe" and "ndio tatu" do,
 * in whatever words.
 */
async function saysMore<Draft extends JsonRecord>(
  words: string,
  { open, turn }: OpenReply<Draft>,
  { readings }: ReplySteps<Draft>,
): Promise<boolean> {
  if (moneyTokens(words).some(isNumber) || namePlacesIn(words, await knownNames(turn)).length > 0) return true;
  // Several words are judged clause by clause. A single word has no clause to weigh, so it says
  // more if the readings leave it over as anything but plain.
  return /\s/.test(words.trim())
    ? clausesOf(words).some(mayTurn)
    : readings.leaves(words, open.draft).some(({ isPlain }) => !isPlain);
}

/**
 * Passes on the draft with the reply's change, along with the words that found no place in it.
 */
async function goOnChanged<Draft extends JsonRecord>(
  { open, words }: OpenReply<Draft>,
  { given, heard: { typed, own, read }, change }: Understood<Draft>,
  { goOn }: ReplySteps<Draft>,
): Promise<AssistantTurnResult | null> {
  const { draft, remark } = change;
  // Marked as told and of no weight: the remark is handed on, though it didn't become a note.
  const passed = remark ? [{ text: remark, isWeighty: false, isPlain: true, isTold: true as const }] : [];
  const left = [...passed, ...withClausesTold(given.reply, read?.left ?? []), ...(own?.left ?? [])];
  // The turn that the reading returns takes precedence over the typed one. A null from `goOn` is
  // passed on without a note.
  const next = await goOn(draft, read?.turn ?? typed, open, left);
  const isWait = readOpening(words).says === 'wait' && !given.reply;
  const note = own?.note ?? read?.note ?? (isWait ? WAITS : '');
  return next && { ...next, message: paragraphs(note, next.message) };
}
