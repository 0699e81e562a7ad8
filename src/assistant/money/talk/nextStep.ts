import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { readNamedAmounts } from '../../reading/namedAmounts';
import { readReplyAmount } from '../../reading/readReplyAmount';
import { unusedWordsNote } from '../../reading/unusedWordsNote';
import { type LeftWords, mayChangeMeaning } from '../../reading/wordAccount';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import type { MoneyKind } from '../moneyKind';
import { asksWhich } from '../moneyReadings';
import { withShareAsAmount } from '../shareOfAmount';
import { amountsToTap, tellOfSlips, withMoneyOfSlips } from '../slips/slipsOfDraft';
import { doubtsAbout } from './doubts';
import { type HeldDrafts, type OpenDraft, UNKNOWN_NAME } from './heldDrafts';
import { ANSWERS, exampleOf, paragraphs, textsOf } from './moneyTexts';

export const WHAT_IS_LEFT =
  'Sijui maneno hayo yanabadilisha nini. Andika "ndio" kuona muhtasari bila maneno hayo, au andika unachotaka kubadilisha, mfano';
const TURNS_ROUND =
  'Sijarekodi kitu, kwa sababu maneno hayo yanaweza kubadilisha maana ya ulichoomba. Niandikie tena kwa maneno mengine.';
const TRY_AGAIN = 'Andika "ndio" kujaribu tena, au "ghairi".';

/** `before` is the draft before the reply. `left` has the words of the reply that weren't understood. */
export type NextStep<Draft> = (
  draft: Draft,
  turn: Turn,
  before: OpenDraft<Draft> | null,
  left?: readonly LeftWords[],
) => Promise<AssistantTurnResult | null>;

/**
 * Finds the records for the names in a draft, and answers with the next question, or with the summary that waits for a
 * yes.
 */
export function nextStepOf<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  drafts: HeldDrafts<Draft>,
): NextStep<Draft> {
  const next: NextStep<Draft> = async (typed, turn, before, said = []) => {
    const noted = before ? null : withNoted(kind, typed, said.filter(mayBeNoted), turn);
    const draft = noted ?? typed;
    const left = noted ? said.filter((each) => !mayBeNoted(each)) : said;
    const untaken = draft.untaken ? `Sijachukua ${draft.untaken}.` : '';
    const reply = (
      message: string,
      filled: Draft,
      asked: string | null,
      names: readonly string[] = [],
      namesakes: readonly string[] = [],
    ) => ({
      message: paragraphs(untaken, beside(message, left, asked !== null)),
      suggestions: asked === null ? ANSWERS : names.slice(0, 4),
      session: drafts.holding(turn.session, {
        draft: filled,
        id: drafts.idOf(before, filled),
        asked: asked ?? '',
        isWaiting: asked === null,
        booked: [],
        slips: before?.slips ?? [],
        papers: before?.papers,
        namesakes,
      }),
    });
    try {
      const resolved = await kind.resolve(draft, turn);
      if (!resolved) return null;
      const found = { ...resolved, draft: withMoneyOfSlips(resolved.draft, before?.papers) };
      const words = found.errors.length === 0 && !draft.amount ? partOf(found.draft, left) : null;
      if (words) return next(kind.merge(found.draft, { ...turn, words, text: words }), turn, before);
      // Without a word such as "isipokuwa" (except), the draft would mean the opposite. So we ask for another wording
      // at once.
      const lacking = kind.missing(found.draft);
      const isForgotten = before === null || (found.errors.length === 0 && lacking !== null);
      // "500000 au 600000" (500000 or 600000) is settled by the question for the amount.
      const isAsked = (text: string) => lacking === 'amount' && readNamedAmounts(text).length > 0;
      if (isForgotten && left.some(({ text, isTold }) => !isTold && mayChangeMeaning(text) && !isAsked(text))) {
        return { message: beside(TURNS_ROUND, left, false), session: turn.session };
      }
      if (found.errors.length > 0) {
        const namesakes = found.errors.every(asksWhich) ? found.names : [];
        return reply(found.errors.join('\n'), found.draft, UNKNOWN_NAME, found.names, namesakes);
      }
      const field = lacking;
      const isFirst = before === null || kind.isBareStart?.(turn) === true;
      const onSlips = field === 'amount' ? amountsToTap(found.draft, before?.papers) : [];
      if (field) return reply(kind.prompt(field, found, isFirst), found.draft, field, [...onSlips, ...found.names]);
      const checked = (await kind.lastCheck?.(found, turn)) ?? found;
      if (checked.errors.length > 0) {
        const asked = kind.missing(checked.draft) ?? UNKNOWN_NAME;
        return reply(checked.errors.join('\n'), checked.draft, asked, checked.names);
      }
      // Important words would be missing from the summary, and the user might say yes without noticing.
      if (before === null && left.some(({ isWeighty, isTold }) => isWeighty && !isTold)) {
        return { message: beside(TURNS_ROUND, left, false), session: turn.session };
      }
      const isUnclear = untaken !== '' && (left.length > 0 || before?.isWaiting === true);
      if (isUnclear || left.some(({ isWeighty }) => isWeighty)) {
        return { ...reply(`${WHAT_IS_LEFT} ${exampleOf(kind)}.`, checked.draft, UNKNOWN_NAME), suggestions: ANSWERS };
      }
      const doubts = await doubtsAbout(kind, checked.draft, turn);
      const moduleId = kind.moduleOf?.(checked.draft) ?? kind.modules[0];
      const payee = kind.paidTo?.(checked.draft);
      const ofSlips = await tellOfSlips(before?.papers, checked.draft, { payee, moduleId }, turn);
      return reply(paragraphs(...doubts, ...ofSlips, kind.summary(checked)), checked.draft, null);
    } catch (error) {
      // The draft stays open after a failure.
      const sentence = parseApiError(error, textsOf(kind, draft).failed);
      return reply(paragraphs(sentence, TRY_AGAIN), draft, before?.asked || UNKNOWN_NAME, ANSWERS);
    }
  };
  return next;
}

/** For "lipa HL-0382 nusu nmb" (pay half of HL-0382, NMB), a reply with half of what is owed. */
function partOf(draft: JsonRecord, left: readonly LeftWords[]): string | null {
  const [only, another] = left;
  const isPart = only && !another && only.text.split(/\s+/).filter(mayChangeMeaning).length === 1;
  const reply = isPart ? withShareAsAmount(draft, only.text) : null;
  const owed = Number(draft.amountUsd) || Number(draft.amount);
  return reply !== null && (readReplyAmount(reply) ?? owed) < owed ? reply : null;
}

const mayBeNoted = ({ text, isWeighty }: LeftWords) => !isWeighty && !mayChangeMeaning(text);

/**
 * Puts words that fit no other field into the note, as typed. Null if there are no such words, or the draft has no
 * note.
 */
function withNoted<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  draft: Draft,
  left: readonly LeftWords[],
  turn: Turn,
): Draft | null {
  const hasNote = kind.frames?.some(({ isNoted, isOf }) => isNoted && (isOf?.(draft) ?? true));
  if (left.length === 0 || !hasNote) return null;
  const { description, notes, note }: JsonRecord = draft;
  const said = [description ?? notes ?? note, ...left.map(({ text }) => text)].filter(Boolean).join(', ');
  return kind.merge(draft, { ...turn, words: `maelezo ${said}`, text: `maelezo ${said}` });
}

/** Adds the words that weren't understood: above a summary, but below a question. */
function beside(message: string, left: readonly LeftWords[], isQuestion: boolean): string {
  const isAboutThem = !isQuestion || message.startsWith(WHAT_IS_LEFT);
  const told = left.filter(({ text, isTold }) => isAboutThem || isTold || !message.includes(text));
  const [note = ''] = unusedWordsNote(
    'Sijachukua',
    told.map(({ text }) => text),
  );
  return isAboutThem ? paragraphs(note, message) : paragraphs(message, note);
}
