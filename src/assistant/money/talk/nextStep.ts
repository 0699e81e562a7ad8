import { asksWhich, booksSame } from '@/assistant/money/draft-changes/moneyReadings';
import { withShareAsAmount } from '@/assistant/money/draft-changes/shareOfAmount';
import { tellNeverPaid } from '@/assistant/money/slips/refused/neverPaid';
import { wrongFieldChips } from '@/assistant/money/talk/names-notes/wrongFields';
import { stillUnheard } from '@/assistant/money/talk/unheard/stillUnheard';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import { tellsStory } from '@/assistant/reading/words-left/mayBePurpose';
import { namedBack } from '@/assistant/reading/words-left/namedBack';
import { type LeftWords, turnsRound } from '@/assistant/reading/words-left/wordAccount';
import { parseApiError } from '@/core/http/errorSentences';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { literally, tidy } from '../../language/phrases';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import type { MoneyKind, Resolved } from '../moneyKind';
import { answersOnSlips, askInOwnMoney, tellOfSlips, withMoneyOfSlips, withNoteOfSlips } from '../slips/slipsOfDraft';
import { doubtsAbout, tellInBooks } from './doubts';
import { A_NAME, type HeldDrafts, type Open, WHAT_IS_RIGHT } from './heldDrafts';
import { knownSoFar } from './knownSoFar';
import { ANSWERS, AS_IT_WAS, exampleOf, paragraphs, textsOf } from './moneyTexts';
import { saying } from './replySteps';

export const WHAT_IS_LEFT =
  'Sijui maneno hayo yanabadilisha nini, kwa hiyo bado hakuna cha kuthibitisha. Andika ndio kuona muhtasari bila hayo, au badilisha, mfano';
const TURNS_ROUND =
  'Maneno hayo yanaweza kugeuza maana, kwa hiyo sijaandaa wala kurekodi chochote. Andika agizo upya kwa maneno mengine.';
const TRY_AGAIN = 'Andika ndio kujaribu tena, au ghairi.';

/** `before` is the draft as it was open, `left` what nobody has understood of the reply. */
export type NextStep<Draft> = (
  draft: Draft,
  turn: Turn,
  before: Open<Draft> | null,
  left?: readonly LeftWords[],
) => Promise<AssistantTurnResult | null>;

/** What is asked next of a draft, or its summary. */
interface NextReply<Draft> {
  readonly message: string;
  readonly draft: Draft;
  /** The field that is asked for; a summary asks for none. */
  readonly asked?: string;
  readonly chips?: readonly string[];
  readonly namesakes?: readonly string[];
  /** What a yes to the question says. */
  readonly proposed?: string;
  readonly unsure?: string;
}

/** A reply, and the draft as it was open before it. */
interface Said<Draft> {
  readonly turn: Turn;
  readonly before: Open<Draft> | null;
  readonly left: readonly LeftWords[];
  /** What the draft itself says that it can't take. */
  readonly untaken: string;
}

/** Names become records; then comes the next question, or the summary that waits for a yes. */
export function nextStepOf<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  drafts: HeldDrafts<Draft>,
): NextStep<Draft> {
  const next: NextStep<Draft> = async (filled, turn, before, left = []) => {
    const draft = withPlainNotes(filled);
    const said = { turn, before, left, untaken: fieldText(draft.untaken) };
    const reply = (step: NextReply<Draft>) => {
      const neverPaid = before ? '' : tellNeverPaid(step.draft, kind.paidTo?.(step.draft), turn);
      const result = replyWith(drafts, step, said);
      return { ...result, message: paragraphs(neverPaid, result.message) };
    };
    const refuse = () => ({ message: beside(TURNS_ROUND, left, false), session: turn.session });
    try {
      const resolved = await kind.resolve(draft, turn);
      if (!resolved) return null;
      const found = { ...resolved, draft: withMoneyOfSlips(resolved.draft, before?.papers) };
      const words = found.errors.length === 0 && !draft.amount ? partOf(found.draft, left) : null;
      if (words) return next(kind.merge(found.draft, saying(turn, words)), turn, before);
      if (isTurnedRound(found, kind.missing(found.draft), said)) return refuse();
      const question = await questionAbout(kind, found, said);
      if (question) return reply(question);
      const checked = (await kind.lastCheck?.(found, turn)) ?? found;
      if (checked.errors.length > 0) {
        const asked = kind.missing(checked.draft) ?? A_NAME;
        return reply({ message: checked.errors.join('\n'), draft: checked.draft, asked, chips: checked.names });
      }
      // Below a summary without it, a yes would come all the same.
      if (before === null && left.some(({ isWeighty, isTold }) => isWeighty && !isTold)) return refuse();
      return reply(doubtAbout(kind, checked, said) ?? (await summaryOf(kind, checked, said)));
    } catch (error) {
      // What was typed stays.
      const sentence = parseApiError(error, textsOf(kind, draft).failed);
      const message = paragraphs(sentence, TRY_AGAIN);
      return reply({ message, draft, asked: before?.asked || A_NAME, chips: ANSWERS });
    }
  };
  return next;
}

/** The step as the user reads it, with the draft as the session holds it from here on. */
function replyWith<Draft extends JsonRecord>(
  drafts: HeldDrafts<Draft>,
  step: NextReply<Draft>,
  { turn, before, left, untaken }: Said<Draft>,
): AssistantTurnResult {
  const { message, draft, asked, chips, namesakes = [], proposed = '', unsure = '' } = step;
  const isQuestion = asked !== undefined;
  // Another question shows by itself that the one before was answered.
  const tellsKnown = message.startsWith(WHAT_IS_LEFT)
    ? before && !booksSame(before.draft, draft)
    : unsure || before?.papers || (before?.asked === asked && !isSameData(before?.draft, draft));
  return {
    message: paragraphs(
      untaken && `Sijachukua ${untaken}.`,
      isQuestion && tellsKnown ? knownSoFar(draft) : '',
      beside(message, left, isQuestion),
    ),
    suggestions: (chips ?? (isQuestion ? [] : ANSWERS)).slice(0, 4),
    session: drafts.holding(turn.session, {
      draft,
      id: drafts.idOf(before, draft),
      asked: asked ?? '',
      isWaiting: !isQuestion,
      booked: [],
      slips: before?.slips ?? [],
      papers: before?.papers,
      namesakes,
      proposed,
      unheard: before?.unheard,
      unsure,
    }),
  };
}

/** Without "isipokuwa", a yes would book just what is not meant: after another question, nobody would remember it. */
function isTurnedRound<Draft extends JsonRecord>(
  { errors }: Resolved<Draft>,
  lacking: string | null,
  { before, left }: Said<Draft>,
): boolean {
  const isForgotten = before === null || (errors.length === 0 && lacking !== null);
  // "500000 au 600000": the question for the amount is still to come.
  const isAsked = (text: string) => lacking === 'amount' && readNamedAmounts(text).length > 0;
  return isForgotten && left.some(({ text, isTold }) => !isTold && turnsRound(text) && !isAsked(text));
}

/** Asks for what the draft lacks, or what can't be booked as it was said. */
async function questionAbout<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  found: Resolved<Draft>,
  { turn, before }: Said<Draft>,
): Promise<NextReply<Draft> | null> {
  const { draft, errors, names } = found;
  if (errors.length > 0) {
    const namesakes = errors.every(asksWhich) ? names : [];
    return { message: errors.join('\n'), draft, asked: A_NAME, chips: names, namesakes };
  }
  const lacking = kind.missing(draft);
  const foreign = await askInOwnMoney(draft, before?.papers, turn.options.token ?? '', lacking === 'amount');
  if (foreign) {
    const { message, suggestions, proposed } = foreign;
    return { message, draft: { ...draft, amount: undefined }, asked: 'amount', chips: suggestions, proposed };
  }
  if (!lacking) return null;
  const isFirst = before === null || kind.isBareStart?.(turn) === true;
  const { told, suggestions, proposed } = await answersOnSlips(lacking, draft, before?.papers, turn);
  const message = [kind.prompt(lacking, found, isFirst), told].filter(Boolean).join('\n');
  return { message, draft, asked: lacking, chips: [...suggestions, ...names], proposed };
}

/** Nothing is missing, but a summary might not show what its user means. */
function doubtAbout<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  { draft, unsure }: Resolved<Draft>,
  { before, left, untaken }: Said<Draft>,
): NextReply<Draft> | null {
  const isUnclear = untaken !== '' && (left.length > 0 || before?.isWaiting === true);
  if (isUnclear || left.some(({ isWeighty }) => isWeighty)) {
    // "Nusu yake iende Morogoro" without its half would be something else.
    const isTurned = before?.isWaiting === true && left.some(({ text, isTold }) => !isTold && turnsRound(text));
    const kept = isTurned ? before.draft : kind.read(withNotesBefore(draft, before?.draft, left));
    return { message: `${WHAT_IS_LEFT} ${exampleOf(kind)}.`, draft: kept, asked: A_NAME, chips: ANSWERS };
  }
  if (!unsure || (before?.unsure === unsure && before.asked === '')) return null;
  const message = `${unsure} Taja kilicho sahihi, au andika "${AS_IT_WAS}".`;
  return { message, draft, asked: WHAT_IS_RIGHT, chips: [AS_IT_WAS, ...wrongFieldChips(draft)], unsure };
}

/** What a yes will book, below all that speaks against it. */
async function summaryOf<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  checked: Resolved<Draft>,
  { turn, before }: Said<Draft>,
): Promise<NextReply<Draft>> {
  const { draft, unsure } = checked;
  const paidFrom = kind.paidFrom?.(draft);
  const doubts = await doubtsAbout(draft, paidFrom, turn);
  const moduleId = kind.moduleOf?.(draft) ?? kind.modules[0];
  const payee = kind.paidTo?.(draft);
  const { inBooks, doubts: ofSlips } = await tellOfSlips(before?.papers, draft, { payee, moduleId }, turn);
  const like = paidFrom && !inBooks ? await tellInBooks(draft, paidFrom, payee, turn) : { isSame: false, told: '' };
  const shown = { ...checked, draft: withNoteOfSlips(draft, before?.papers) };
  const [unheard] = namedBack('Haijabadilishwa', before ? stillUnheard(before, draft, turn.words) : []);
  const message = paragraphs(unheard, ...doubts, inBooks, like.told, ...ofSlips, kind.summary(shown));
  // Nobody taps a payment into the books twice.
  return { message, draft, unsure, chips: inBooks || like.isSame ? ['ghairi'] : ANSWERS };
}

/** "Lipa HL-0382 nusu nmb": a part of what the records say is owed, as a reply that names the amount. */
function partOf(draft: JsonRecord, left: readonly LeftWords[]): string | null {
  const [only, another] = left;
  const isPart = only && !another && only.text.split(/\s+/).filter(turnsRound).length === 1;
  const reply = isPart ? withShareAsAmount(draft, only.text) : null;
  const owed = Number(draft.amountUsd) || Number(draft.amount);
  return reply !== null && (readReplyAmount(reply) ?? owed) < owed ? reply : null;
}

const NOTES: readonly string[] = ['description', 'notes'];

/** "Ni ya cement, weka building materials": the verb only asks for the note. */
const ASKS_BETWEEN = /(?<=[,;]\s*)(?:i?andik[ae]|i?wek[ae]|write|put)\s+(?=\p{L}{3})/giu;

function withPlainNotes<Draft extends JsonRecord>(draft: Draft): Draft {
  const notes = NOTES.flatMap((field) => {
    const note = draft[field];
    return typeof note === 'string' ? [[field, note.replace(ASKS_BETWEEN, '')]] : [];
  });
  return { ...draft, ...Object.fromEntries(notes) };
}

/** What is said not to be taken stands in no note either: the next summary comes without it. */
function withNotesBefore(draft: JsonRecord, before: JsonRecord | undefined, left: readonly LeftWords[]): JsonRecord {
  const fields = Object.entries(draft).map(([field, value]) => {
    const isNewNote = NOTES.includes(field) && value !== before?.[field];
    if (!isNewNote || typeof value !== 'string') return [field, value];
    const without = (note: string, { text }: LeftWords) =>
      note.replace(new RegExp(`(?:\\b(?:[ywlz]a|cha|kwa|na|for|to|of)\\s+)?${literally(text)}`), ' ');
    const rest = tidy(left.reduce(without, value));
    return [field, rest || before?.[field]];
  });
  return Object.fromEntries(fields);
}

/** Could a booking be another one with these words? Who names all others back is soon not read any more. */
const mayChange = ({ text, isWeighty, isNamed, isMissed }: LeftWords) =>
  isWeighty ||
  isNamed ||
  isMissed ||
  /\d/.test(text) ||
  turnsRound(text) ||
  (!tellsStory(text) && text.split(/\s+/).some(isOrdinaryWord));

/** A summary stands below what it lacks. After a question, it is named behind. */
function beside(message: string, left: readonly LeftWords[], isQuestion: boolean): string {
  const isAboutThem = !isQuestion || message.startsWith(WHAT_IS_LEFT);
  const told = left.filter((each) => mayChange(each) && (isAboutThem || each.isTold || !message.includes(each.text)));
  const [note = ''] = namedBack(
    'Sijachukua',
    told.map(({ text }) => text),
  );
  return isAboutThem ? paragraphs(note, message) : paragraphs(message, note);
}
