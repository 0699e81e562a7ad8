import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { canChangeMeaning, type UnexplainedText } from '../../reading/findUnexplainedWords';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { readReplyAmount } from '../../reading/readReplyAmount';
import { unusedWordsNote } from '../../reading/unusedWordsNote';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import type { MoneyConversationConfig } from '../moneyConversationConfig';
import { isAmbiguousNameError } from '../moneyTextReader';
import { replaceShareByAmount } from '../shareOfAmount';
import { draftAmountSuggestions, loadDraftSlipWarnings, withSlipAmount } from '../slips/slipsOfDraft';
import { unconfirmedSummaryNote } from '../unconfirmedMessages';
import { type DraftStore, type OpenDraft, UNKNOWN_NAME } from './draftStore';
import { loadDraftWarnings } from './loadDraftWarnings';
import { changeReplyExample, draftModuleTitle, joinParagraphs, readMoneyTexts, SUMMARY_ANSWERS } from './moneyTexts';

export const UNCLEAR_WORDS_MESSAGE =
  'Sijui maneno hayo yanabadilisha nini. Andika "ndio" kuona muhtasari bila maneno hayo, au andika unachotaka kubadilisha, mfano';
const TURNS_ROUND =
  'Sijarekodi kitu, kwa sababu maneno hayo yanaweza kubadilisha maana ya ulichoomba. Niandikie tena kwa maneno mengine.';
const TRY_AGAIN = 'Andika "ndio" kujaribu tena, au "ghairi".';

/** `before` is the draft before the reply. `left` has the words of the reply that weren't understood. */
export type NextStep<Draft> = (
  draft: Draft,
  turn: Turn,
  before: OpenDraft<Draft> | null,
  left?: readonly UnexplainedText[],
) => Promise<AssistantTurnResult | null>;

/**
 * Finds the records for the names in a draft, and answers with the next question, or with the summary that waits for a
 * yes.
 */
export function createNextStep<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
  drafts: DraftStore<Draft>,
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
      message: joinParagraphs(untaken, beside(message, left, asked !== null)),
      suggestions: asked === null ? SUMMARY_ANSWERS : names.slice(0, 4),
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
      const found = { ...resolved, draft: withSlipAmount(resolved.draft, before?.papers) };
      const words = found.errors.length === 0 && !draft.amount ? partOf(found.draft, left) : null;
      if (words)
        return next(kind.merge(found.draft, { ...turn, typedText: words, normalizedText: words }), turn, before);
      // Without a word such as "isipokuwa" (except), the draft would mean the opposite. So we ask for another wording
      // at once.
      const lacking = kind.missing(found.draft);
      const isForgotten = before === null || (found.errors.length === 0 && lacking !== null);
      // "500000 au 600000" (500000 or 600000) is settled by the question for the amount.
      const isAsked = (text: string) => lacking === 'amount' && readMentionedAmounts(text).length > 0;
      if (isForgotten && left.some(({ text, isTold }) => !isTold && canChangeMeaning(text) && !isAsked(text))) {
        return { message: beside(TURNS_ROUND, left, false), session: turn.session };
      }
      if (found.errors.length > 0) {
        const namesakes = found.errors.every(isAmbiguousNameError) ? found.names : [];
        return reply(found.errors.join('\n'), found.draft, UNKNOWN_NAME, found.names, namesakes);
      }
      const field = lacking;
      const isFirst = before === null || kind.isBareStart?.(turn) === true;
      const onSlips = field === 'amount' ? draftAmountSuggestions(found.draft, before?.papers) : [];
      if (field) return reply(kind.prompt(field, found, isFirst), found.draft, field, [...onSlips, ...found.names]);
      const checked = (await kind.lastCheck?.(found, turn)) ?? found;
      if (checked.errors.length > 0) {
        const asked = kind.missing(checked.draft) ?? UNKNOWN_NAME;
        return reply(checked.errors.join('\n'), checked.draft, asked, checked.names);
      }
      // Important words would be missing from the summary, and the user might say yes without noticing.
      if (before === null && left.some(({ mayChangeMeaning, isTold }) => mayChangeMeaning && !isTold)) {
        return { message: beside(TURNS_ROUND, left, false), session: turn.session };
      }
      const isUnclear = untaken !== '' && (left.length > 0 || before?.isWaiting === true);
      if (isUnclear || left.some(({ mayChangeMeaning }) => mayChangeMeaning)) {
        return {
          ...reply(`${UNCLEAR_WORDS_MESSAGE} ${changeReplyExample(kind)}.`, checked.draft, UNKNOWN_NAME),
          suggestions: SUMMARY_ANSWERS,
        };
      }
      const doubts = await loadDraftWarnings(kind, checked.draft, turn);
      const moduleId = kind.moduleOf?.(checked.draft) ?? kind.modules[0];
      const payee = kind.paidTo?.(checked.draft);
      const ofSlips = await loadDraftSlipWarnings(before?.papers, checked.draft, { payee, moduleId }, turn);
      const unconfirmed = before ? unconfirmedSummaryNote(before.id, draftModuleTitle(kind, checked.draft)) : '';
      return reply(joinParagraphs(unconfirmed, ...doubts, ...ofSlips, kind.summary(checked)), checked.draft, null);
    } catch (error) {
      // The draft stays open after a failure.
      const sentence = parseApiError(error, readMoneyTexts(kind, draft).failed);
      return reply(joinParagraphs(sentence, TRY_AGAIN), draft, before?.asked || UNKNOWN_NAME, SUMMARY_ANSWERS);
    }
  };
  return next;
}

/** For "lipa HL-0382 nusu nmb" (pay half of HL-0382, NMB), a reply with half of what is owed. */
function partOf(draft: JsonRecord, left: readonly UnexplainedText[]): string | null {
  const [only, another] = left;
  const isPart = only && !another && only.text.split(/\s+/).filter(canChangeMeaning).length === 1;
  const reply = isPart ? replaceShareByAmount(draft, only.text) : null;
  const owed = Number(draft.amountUsd) || Number(draft.amount);
  return reply !== null && (readReplyAmount(reply) ?? owed) < owed ? reply : null;
}

const mayBeNoted = ({ text, mayChangeMeaning }: UnexplainedText) => !mayChangeMeaning && !canChangeMeaning(text);

/**
 * Puts words that fit no other field into the note, as typed. Null if there are no such words, or the draft has no
 * note.
 */
function withNoted<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
  draft: Draft,
  left: readonly UnexplainedText[],
  turn: Turn,
): Draft | null {
  const hasNote = kind.frames?.some(({ isNoted, isOf }) => isNoted && (isOf?.(draft) ?? true));
  if (left.length === 0 || !hasNote) return null;
  const { description, notes, note }: JsonRecord = draft;
  const said = [description ?? notes ?? note, ...left.map(({ text }) => text)].filter(Boolean).join(', ');
  return kind.merge(draft, { ...turn, typedText: `maelezo ${said}`, normalizedText: `maelezo ${said}` });
}

/** Adds the words that weren't understood: above a summary, but below a question. */
function beside(message: string, left: readonly UnexplainedText[], isQuestion: boolean): string {
  const isAboutThem = !isQuestion || message.startsWith(UNCLEAR_WORDS_MESSAGE);
  const told = left.filter(({ text, isTold }) => isAboutThem || isTold || !message.includes(text));
  const [note = ''] = unusedWordsNote(
    'Sijachukua',
    told.map(({ text }) => text),
  );
  return isAboutThem ? joinParagraphs(note, message) : joinParagraphs(message, note);
}
