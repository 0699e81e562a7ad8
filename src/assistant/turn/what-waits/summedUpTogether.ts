import { namedFacts } from '@/assistant/money/talk/knownSoFar';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { besideDrafts, hasClosableDraft, openSlots, waitingIn } from '@/assistant/turn/draftSlots';
import type { AssistantSession, LaterRequest } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { fieldText } from '@/core/json/jsonRecord';

/** Says something to a draft that waited behind others; without words it asks on, or sums up. */
export type AnswerKept = (
  kept: NonNullable<LaterRequest['kept']>,
  words: string,
  session: AssistantSession,
) => Promise<AssistantTurnResult>;

/** An order, and the reply that asks on or sums it up. */
export interface Ordered {
  readonly words: string;
  readonly result: AssistantTurnResult;
}

/** The order as it waits behind others: as the draft that it is, called by what that says where nobody has ordered it in words. */
export function asLater({ words, result: { session } }: Ordered): LaterRequest {
  const [slot] = openSlots(session, ['money']);
  const draft = slot && session[slot];
  return draft ? { words: words || namedFacts(draft), kept: { slot, draft } } : { words };
}

const ASKS_YES = /\n\nThibitisha\? [\s\S]*$/;
const IN_DOUBT = /⚠️|Angalia:|Sijachukua|Sijaelewa/;

/** Each of them stands above one question: a yes books them all. Null where one is in doubt. */
export function asOneSummary(orders: readonly Ordered[]): AssistantTurnResult | null {
  const [first, ...later] = orders;
  const isClear = ({ result: { message, session } }: Ordered) => waitingIn(session) !== null && !IN_DOUBT.test(message);
  if (!first || later.length === 0 || !orders.every(isClear)) return null;
  const question = `Thibitisha zote ${orders.length}? Jibu ndio. Moja tu? Andika "ya kwanza tu".`;
  const { result } = first;
  const { laterRequests } = result.session;
  return {
    ...result,
    message: paragraphs(
      ...orders.map((order) => order.result.message.replace(ASKS_YES, '')),
      question,
      tellLater(laterRequests),
    ),
    session: { ...result.session, laterRequests: [...later.map(asLater), ...laterRequests], areLaterSummedUp: true },
  };
}

/** The first is asked about, or summed up, and the others follow its end. */
export function oneByOne([first, ...others]: readonly [Ordered, ...Ordered[]]): AssistantTurnResult {
  const { result } = first;
  return others.length > 0 ? behind(result, others.map(asLater)) : result;
}

const tellLater = (later: readonly LaterRequest[]) =>
  later.length > 0 ? `Baada ya hii: ${later.map(({ words }) => `"${words}"`).join(', ')}.` : '';

function behind(result: AssistantTurnResult, later: readonly LaterRequest[]): AssistantTurnResult {
  const laterRequests = [...result.session.laterRequests, ...later];
  return {
    ...result,
    message: paragraphs(result.message, tellLater(later)),
    session: { ...result.session, laterRequests },
  };
}

/** Drafts that have waited are shown again, as they are. */
async function offer(
  requests: readonly LaterRequest[],
  session: AssistantSession,
  answer: AnswerKept,
): Promise<AssistantTurnResult | null> {
  const orders: Ordered[] = [];
  for (const { words, kept } of requests) {
    if (kept) orders.push({ words, result: await answer(kept, '', besideDrafts(session).session) });
  }
  const [first, ...others] = orders;
  return first ? (asOneSummary(orders) ?? oneByOne([first, ...others])) : null;
}

/**
 * One yes for several, whose first has had its answer: each of the others is booked as it stood there. One that is refused
 * keeps none of them back, and is offered again.
 */
async function bookOthers(
  first: AssistantTurnResult,
  later: readonly LaterRequest[],
  answer: AnswerKept,
): Promise<AssistantTurnResult> {
  const told: string[] = [];
  const refused: LaterRequest[] = [];
  let result = first;
  for (const [booked, next] of [null, ...later].entries()) {
    if (next?.kept) result = await answer(next.kept, 'ndio', besideDrafts(result.session).session);
    if (result.isRefused) {
      const again = asLater({ words: '', result });
      refused.push(again);
      told.push(`✗ ${again.words}\n${result.message}`);
      continue;
    }
    told.push(result.message);
    // Nobody knows what became of it, or the work behind it goes on: that is settled first.
    const isOpen = hasClosableDraft(result.session);
    if (isOpen) return behind({ ...result, message: told.join('\n\n') }, [...later.slice(booked), ...refused]);
  }
  const again = await offer(refused, result.session, answer);
  return again
    ? { ...result, ...again, message: paragraphs(...told, 'Zilizobaki:', again.message) }
    : { ...result, message: told.join('\n\n') };
}

const SOURCES = ['accountLabel', 'fromAccountLabel'];
const sourceIn = (draft: LaterRequest['kept']) =>
  SOURCES.map((field) => fieldText(draft?.draft[field])).find(Boolean) ?? '';

interface SaidOfAll {
  readonly before: AssistantSession;
  /** None where one of them was left out. */
  readonly words: string;
  /** What has become of the first, to which the reply was said. */
  readonly first: AssistantTurnResult;
  readonly later: readonly LaterRequest[];
  /** It speaks of these, and not of the first. */
  readonly spokenOf: readonly LaterRequest[];
}

/** A reply to several that were summed up together. Null where something else has taken the place of the first. */
export async function answerTogether(
  { before, words, first, later, spokenOf }: SaidOfAll,
  answer: AnswerKept,
): Promise<AssistantTurnResult | null> {
  const { ended, isRefused, session } = first;
  const says = readAnswer(words);
  if (ended?.outcome === 'cancelled') {
    const others = says === 'no' ? null : await offer(later, session, answer);
    return others ? { ...others, message: paragraphs(first.message, others.message) } : first;
  }
  // Only a plain yes is for all.
  if (ended || isRefused) return says === 'yes' ? bookOthers(first, later, answer) : null;
  const [was, is] = [before, session].map(
    (each) => asLater({ words: '', result: { message: '', session: each } }).kept,
  );
  if (!was || was.slot !== is?.slot) return null;
  // A question beside them leaves them as they are.
  const isShown = waitingIn(session) !== null && was.draft !== is.draft;
  if (!isShown) return { ...first, session: { ...session, laterRequests: later, areLaterSummedUp: true } };
  const shown: Ordered = { words: '', result: first };
  const others: Ordered[] = [];
  for (const request of later) {
    const { kept } = request;
    // "Hela ya QIM collections" has paid all that came from where the first did.
    const isOfAll = sourceIn(was) !== sourceIn(is) && sourceIn(was) === sourceIn(kept);
    const said = isOfAll || spokenOf.includes(request) ? words : '';
    const result = kept && (await answer(kept, said, besideDrafts(session).session));
    if (result) others.push({ words: said ? '' : request.words, result });
  }
  const together = asOneSummary([shown, ...others]);
  if (together) return together;
  // What is asked of the one that was spoken of comes first.
  const asked = others.find((_, at) => spokenOf.includes(later[at] ?? shown));
  return asked ? oneByOne([asked, shown, ...others.filter((each) => each !== asked)]) : oneByOne([shown, ...others]);
}
