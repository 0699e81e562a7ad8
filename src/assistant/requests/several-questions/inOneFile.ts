import { asksToHandOut, withoutWay } from '@/assistant/exports/handOutRequest';
import { handOutLastAnswer } from '@/assistant/exports/lastAnswer';
import { namesFileFormat, reportFormatFromText } from '@/assistant/language/report-requests/reportFormats';
import { lastReply } from '@/assistant/requests/answer-checks/toldAgain';
import { eachOneAsked, OF_TWO, requestsBefore } from '@/assistant/requests/follow-ups/allOfThem';
import { countedParts } from '@/assistant/requests/question-frame/countedParts';
import { readPart } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { beforeNarrowed } from '@/assistant/requests/spoken-of/narrowed';
import { NO_SUBJECT, SENDS } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { answerAlone, asOneReply } from './severalAnswers';

const WORD_FOR = { pdf: 'pdf', xlsx: 'excel', csv: 'csv', picture: 'picha' };
const HAS_PARTS = /[,.;:]\s|\s(?:na|and|pamoja)\s/i;

/** "Madeni ya wateja, na salio la benki, vyote kwa excel": one file holds the answers to all that was asked for. */
export async function answerInOneFile(
  turn: Turn,
  answer: (turn: Turn) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  if (!namesFileFormat(words) || !HAS_PARTS.test(words)) return null;
  const parts = await countedParts(turn);
  const asked = withoutWay(words);
  if (!parts && (asked === '' || namesFileFormat(asked))) return null;
  const told = await (parts ? answerAlone(parts, turn, answer) : answer({ ...turn, words: asked }));
  const lists = told?.session.lastDataSnapshot;
  const isOfSeveral = lists !== session.lastDataSnapshot && (lists?.beside ?? lists?.lacking ?? []).length > 0;
  const way = `toa ${WORD_FOR[reportFormatFromText(words)]}`;
  return told && isOfSeveral ? handOutLastAnswer({ ...turn, words: way, session: told.session }) : null;
}

const ALL = /(?<!\p{L})(?:[yzwv]y?ote|all|everything)(?!\p{L})/iu;
/** "List yote", "the whole list", but "zote" are those that stand there. */
const WHOLE_LIST =
  /(?<!\p{L})(?:(?:list|lista|orodha)\s+(?:yote|nzima|kamili)|(?:whole|full|entire|complete)\s+list)(?!\p{L})/iu;
const HAS_MORE = /… na \d+ zaidi/;
const ASKS: readonly string[] = NO_SUBJECT;

/** The later request only chooses among what the earlier one has asked for. */
const isPartOf = (later: AskedBefore, earlier: AskedBefore) =>
  earlier.says.every((said) => ASKS.includes(said) || later.says.includes(said)) &&
  earlier.names.every(({ name }) => later.names.some((each) => each.name === name)) &&
  earlier.plates.every((plate) => later.plates.includes(plate)) &&
  earlier.periods.every(({ from }) => later.periods.some((each) => each.from === from));

/** "Put all that in one pdf": several lists, and not only the rows of the last one. */
const ALL_THAT =
  /(?<!\p{L})(?:(?:[yz]ote|vyote)\s+h[iy]\p{L}*o|h[iay]\p{L}*o\s+(?:[yz]ote|vyote)|all(?:\s+of)?\s+(?:that|this|those|these)|everything)\s.*(?:\bone\s|\smoja)/iu;

/** "Bills zao wote kwenye excel moja" below what one supplier is owed, and then another */
const THEIRS_IN_ONE = /(?<!\p{L})(?:[yz]ao\s+[wyz]ote|all\s+(?:of\s+)?their)\s.*(?:\bone\s|\smoja)/iu;

/** "Nipe zote kwenye excel moja": nobody says so of a single list that he has read to its end. */
const IN_ONE = /(?<!\p{L})(?:one|single|moja)(?!\p{L})/iu;

/** "Ziweke pamoja kwenye faili moja" */
const TOGETHER = /(?<!\p{L})(?:pamoja|together)\s.*(?:\smoja|\bone\s|\bsingle\s)/iu;
const ONE_FILE = /(?<!\p{L})(?:faili|file|document)(?!\p{L})/iu;

/** "Zote zilizoisha": of those lists, and no others. */
const chosenBy = (subject: readonly string[], lists: readonly AskedBefore[]) =>
  withoutParts(lists.filter(({ says }) => subject.every((said) => says.includes(said))));

/**
 * Which answers shall stand in one file: the last two, or "all" of those that none has replaced. Where the last list has more
 * rows than were told, all of them are meant.
 */
function requestsMeant(
  asked: string,
  subject: readonly string[],
  turn: Turn,
  before: AskedBefore,
): readonly AskedBefore[] {
  const requests = [...requestsBefore(before), before];
  const { listsTold = [] } = turn.session.conversationMemory;
  // "Any with expired papers?" stood alone, and went on with nothing.
  const lastTwo = (requests.length > 1 ? requests : listsTold).slice(-2);
  if (OF_TWO.test(asked) || TOGETHER.test(asked) || (THEIRS_IN_ONE.test(asked) && eachOneAsked(lastTwo))) {
    // What a supplier is owed are his bills.
    const areBills = lastTwo.every(({ names: [party] }) => party?.kind === 'supplier');
    return subject.every((said) => areBills && said === 'invoices') ? lastTwo : chosenBy(subject, lastTwo);
  }
  if (subject.length > 0) return ALL.test(asked) ? chosenBy(subject, listsTold) : [];
  if (ALL_THAT.test(asked) && !before.beside) return withoutParts(listsTold);
  // Whoever has all of the few on view wants more than these.
  const wider = WHOLE_LIST.test(asked) && !HAS_MORE.test(lastReply(turn) ?? '') ? beforeNarrowed(before) : undefined;
  if (wider) return [wider];
  if (!ALL.test(asked) || before.beside || HAS_MORE.test(lastReply(turn) ?? '')) return [];
  return withoutParts(IN_ONE.test(asked) ? listsTold : requests);
}

const withoutParts = (requests: readonly AskedBefore[]) =>
  requests.filter((one, at) => one.answered && !requests.slice(at + 1).some((later) => isPartOf(later, one)));

/** "… in one excel for the insurance people" */
const FOR_WHOM = /^(.*(?<!\p{L})(?:pdf|excel|xlsx|csv)(?:\s+(?:moja|file))?)\s+(?:for|kwa ajili ya)\s+(.+)$/isu;

const isNamed = ({ names, plates, numbers, periods }: ReadRequest) =>
  names.length + plates.length + numbers.length + periods.length > 0;

/** "Hizo mbili kwenye excel moja" below one answer and then another: one file holds both, as they were told. */
export async function bothInOneFile(
  turn: Turn,
  before: AskedBefore,
  tell: (turn: Turn, asked: AskedBefore) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  // "Printer imefufuka, nipe hayo mawili kwa pdf", "hayo mawili, excel"
  const last = words.split(/[,.;]\s+/).at(-1) ?? words;
  const whole = /\s/.test(last.trim()) ? last : words;
  const { handsOut } = turn.session;
  const made = before.format ?? (handsOut && 'format' in handsOut ? handsOut.format : undefined);
  const format = namesFileFormat(whole) ? reportFormatFromText(whole) : ONE_FILE.test(whole) && made;
  if (!format || !(ALL.test(whole) || OF_TWO.test(whole) || TOGETHER.test(whole))) return null;
  const [, asked = whole, forWhom = ''] = FOR_WHOM.exec(whole) ?? [];
  if (forWhom && isNamed(await readPart(turn, forWhom))) return null;
  const read = await readPart(turn, asked);
  // "Put" only hands out.
  const left = read.left.filter((word) => !asksToHandOut(`${word} pdf`));
  if (isNamed(read) || left.length > 0) return null;
  const subject = [...read.says].filter((said) => !SENDS.includes(said) && !NO_SUBJECT.includes(said));
  const requests = requestsMeant(asked, subject, turn, before);
  if (requests.length < 2 && !(WHOLE_LIST.test(asked) && subject.length === 0)) return null;
  const told: AssistantTurnResult[] = [];
  for (const request of requests) {
    const { session } = told.at(-1) ?? turn;
    // What went out as a file is told as a list first.
    const says = request.says.filter((said) => !SENDS.some((way) => way === said));
    const result = await tell({ ...turn, session }, { ...request, says, format: undefined });
    if (!result) return null;
    told.push(result);
  }
  const latest = told.at(-1);
  if (!latest) return null;
  const { session } = asOneReply(told, latest, turn);
  return handOutLastAnswer({ ...turn, words: `toa ${WORD_FOR[format]}`, session });
}
