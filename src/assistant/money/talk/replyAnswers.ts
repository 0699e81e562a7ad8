import { clearsNote } from '@/assistant/money/draft-changes/corrections';
import { booksSame } from '@/assistant/money/draft-changes/moneyReadings';
import { inItsDollars } from '@/assistant/money/draft-changes/shareOfAmount';
import { withNamesHeld } from '@/assistant/money/talk/names-notes/namesNoted';
import { type Part, sharedOut } from '@/assistant/money/talk/names-notes/sharedOut';
import { deniesMoney, refuses, saysWrong, wrongFieldsIn } from '@/assistant/money/talk/names-notes/wrongFields';
import { unheardIn } from '@/assistant/money/talk/unheard/everyPartHeard';
import { isLostBy } from '@/assistant/money/talk/unheard/lostInReply';
import { tellNotSeen } from '@/assistant/money/talk/unheard/notTaken';
import { stillWrong, unheardAfter } from '@/assistant/money/talk/unheard/stillUnheard';
import { askWhatIsRight } from '@/assistant/money/talk/unheard/whatIsRight';
import { withoutRestLater } from '@/assistant/reading/moneyWords';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { asOneSummary, type Ordered, oneByOne } from '@/assistant/turn/what-waits/summedUpTogether';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { answerOpenDraft, KEEPS_IT, WAITS } from './answerOpenDraft';
import { type Open, WHAT_IS_RIGHT } from './heldDrafts';
import { knownSoFar } from './knownSoFar';
import { paragraphs } from './moneyTexts';
import { type Answered, type OpenReply, type ReplySteps, saying } from './replySteps';

/** "Sio ya Dar", "hapana, ile nyingine" */
const PUTS_RIGHT = /(?<!\p{L})(?:sio|siyo|not|hapana|no)(?!\p{L})/iu;

interface Said {
  /** The user's own, with the records that he only points at. */
  readonly words: string;
  /** As he reads them again. */
  readonly typed: string;
}

/** Answers replies to an open draft. No yes counts before all that was said is in it, or is right after all. */
export function replyAnswers<Draft extends JsonRecord>(steps: ReplySteps<Draft>) {
  const { kind, drafts, goOn } = steps;
  return async (open: Open<Draft>, turn: Turn, { words, typed }: Said): Promise<AssistantTurnResult | null> => {
    if (open.asked === WHAT_IS_RIGHT && KEEPS_IT.test(words)) {
      return goOn(open.draft, turn, { ...open, asked: '', unheard: [] });
    }
    const result = await answerReply(inMoneyOfDraft({ open, turn, words }), steps);
    const next = result && drafts.openIn(result.session);
    if (!next || !words || readAnswer(words) === 'yes') return result;
    const unheard = unheardAfter(open, next, typed);
    const { session } = result;
    const isWrong = !next.isWaiting && stillWrong(open, next.draft, typed) !== null;
    const asked = isWrong ? WHAT_IS_RIGHT : next.asked;
    return { ...result, session: { ...session, [kind.slot]: { ...session[kind.slot], unheard, asked } } };
  };
}

function inMoneyOfDraft<Draft extends JsonRecord>({ open, turn, words }: OpenReply<Draft>): OpenReply<Draft> {
  const inDollars = (text: string) => inItsDollars(open.draft, text);
  return { open, words: inDollars(words), turn: { ...turn, words: inDollars(turn.words), text: inDollars(turn.text) } };
}

async function answerReply<Draft extends JsonRecord>(
  { open: held, turn, words }: OpenReply<Draft>,
  steps: ReplySteps<Draft>,
): Promise<AssistantTurnResult | null> {
  const { papers } = held;
  const open = papers && clearsNote(turn.words) ? { ...held, papers: { ...papers, isUnnoted: true as const } } : held;
  const isYes = readAnswer(words) === 'yes';
  const wrong = stillWrong(open, open.draft, words);
  if (wrong && (!words || isYes)) return askWhatIsRight({ open, turn, words: wrong }, steps);
  // A yes answers the reply above it: behind another one, it only brings the summary back.
  if (turn.session.isSummaryPast && isYes) return answerOpenDraft({ open, turn: saying(turn), words: '' }, steps);
  if (open.proposed && isYes) {
    const { proposed } = open;
    return answerOpenDraft({ open: { ...open, proposed: '' }, turn: saying(turn, proposed), words: proposed }, steps);
  }
  const shared = open.isWaiting && open.booked.length === 0 ? await sharedOut(steps.kind, open.draft, turn) : null;
  if (shared) return answerShared({ open, turn, words }, shared, steps);
  const result = await answerOpenDraft({ open, turn, words }, steps);
  const next = result && steps.drafts.openIn(result.session);
  return next && open.booked.length === 0 ? heldToWords({ open, turn, words }, { result, next }, steps) : result;
}

/** The parts are summed up together, each with its own name to the memory of submissions. */
async function answerShared<Draft extends JsonRecord>(
  { open, turn }: OpenReply<Draft>,
  parts: readonly Part<Draft>[],
  { goOn }: ReplySteps<Draft>,
): Promise<AssistantTurnResult | null> {
  const summedUp: Ordered[] = [];
  for (const { draft, order } of parts) {
    const result = await goOn(draft, saying(turn), summedUp.length === 0 ? open : null);
    if (!result) return null;
    summedUp.push({ words: order, result });
  }
  const [first, ...others] = summedUp;
  return first ? (asOneSummary(summedUp) ?? oneByOne([first, ...others])) : null;
}

/** An answer, and the draft that it leaves open. */
interface Answer<Draft> {
  readonly result: AssistantTurnResult;
  readonly next: Open<Draft>;
}

/** The answer, if it has taken up what was said; else what hasn't changed the draft, or has spoilt it, is asked about. */
async function heldToWords<Draft extends JsonRecord>(
  reply: OpenReply<Draft>,
  answer: Answer<Draft>,
  steps: ReplySteps<Draft>,
): Promise<AssistantTurnResult | null> {
  const { open, turn, words } = reply;
  const { result, next } = answer;
  if (next.isWaiting && refuses(words, open.draft, next.draft)) return askWhatIsRight(reply, steps);
  const asked = await withNamesHeld(steps.drafts, steps.goOn)(result, open.draft, { ...turn, words });
  if (asked !== result) return asked;
  if (next.isWaiting && isLostBy(words, open.draft, next.draft)) return tellNotSeen(reply, steps);
  const unheard = await askOfUnheard(reply, next, steps);
  if (unheard) return unheard.result;
  return isUnplaced(reply, next) ? askWhatIsRight(reply, steps) : result;
}

/** Parts of a reply that the new summary doesn't show, and what it still shows though it was called wrong. */
async function askOfUnheard<Draft extends JsonRecord>(
  { open, turn, words }: OpenReply<Draft>,
  next: Open<Draft>,
  steps: ReplySteps<Draft>,
): Promise<Answered | null> {
  if (!next.isWaiting) return null;
  const changed = { ...open, draft: next.draft, id: next.id };
  const unheard =
    steps.kind.frames && readAnswer(words) !== 'yes'
      ? await unheardIn(withoutRestLater(words), { before: open.draft, now: next.draft }, turn)
      : [];
  const denied = unheard.find(({ isDenied }) => isDenied);
  // "Siyo Rusumo" has to say who it is: until then no yes counts.
  if (denied) return { result: await askWhatIsRight({ open: changed, turn, words: denied.text }, steps) };
  if (unheard.length > 0) {
    const left = unheard.map(({ text }) => ({ text, isWeighty: true, isPlain: false }));
    return { result: await steps.goOn(next.draft, saying(turn), open, left) };
  }
  const wrong = stillWrong(open, next.draft, words);
  if (!wrong) return null;
  const asking = await askWhatIsRight({ open: changed, turn, words: wrong }, steps);
  const heard = booksSame(open.draft, next.draft) ? '' : knownSoFar(next.draft);
  const message = paragraphs(readOpening(words).says === 'wait' ? WAITS : heard, asking.message);
  return { result: { ...asking, message } };
}

/** Something is called wrong, and nothing has changed. */
function isUnplaced<Draft extends JsonRecord>({ open, words }: OpenReply<Draft>, next: Open<Draft>): boolean {
  const isAsked = (next.ways ?? []).length + (next.namesakes ?? []).length > 0;
  if (isAsked || KEEPS_IT.test(words) || !booksSame(open.draft, next.draft)) return false;
  const mayBeWrong = open.isWaiting || open.asked === WHAT_IS_RIGHT;
  const isWrong =
    wrongFieldsIn(words, open.draft).length > 0 ||
    saysWrong(words) ||
    deniesMoney(words) ||
    (!next.isWaiting && PUTS_RIGHT.test(words));
  return mayBeWrong && isWrong;
}
