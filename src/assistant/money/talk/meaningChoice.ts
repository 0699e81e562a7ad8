import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { createExactPhraseRegex } from '../../language/phrases';
import { readChosenOptionIndex } from '../../reading/readChosenOptionIndex';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import type { MoneyTextReader } from '../moneyTextReader';
import type { UnderstoodReply } from '../replyReader';
import type { DraftStore, OpenDraft } from './draftStore';

const WHICH_ONE = 'Unamaanisha ipi?';

/** Asks which of several meanings is right. There is no summary until the user has chosen. */
export function askWhichMeaning<Draft>(
  { holding }: DraftStore<Draft>,
  open: OpenDraft<Draft>,
  session: Turn['session'],
  ways: readonly string[],
): AssistantTurnResult {
  const offered = ways.slice(0, 4);
  return {
    message: `${WHICH_ONE} ${offered.map((way) => `"${way}"`).join(' · ')}`,
    session: holding(session, { ...open, ways: offered, isWaiting: false }),
    suggestions: offered,
  };
}

const BEFORE_NAME = createExactPhraseRegex(
  'mwenye, namba, simu, number, phone, ya, wa, la, za, ni, yule, huyu, huyo, ile, hiyo, kwa, the, of, one, that',
);

/** The name that a reply chooses, such as Ibrahim Minja for "Minja". Null if it fits none of the names, or several. */
export function readChosenName(
  { namesakes = [] }: Pick<OpenDraft<unknown>, 'namesakes'>,
  reply: string,
): string | null {
  const place = readChosenOptionIndex(reply);
  if (place !== null) return namesakes[place] ?? null;
  const said = normalizeAssistantText(reply)
    .split(' ')
    .filter((word) => word && !BEFORE_NAME.test(word));
  const meant = namesakes.filter((name) => {
    const words = normalizeAssistantText(name).split(' ');
    return said.length > 0 && said.every((word) => words.includes(word));
  });
  return meant.length === 1 ? (meant[0] ?? null) : null;
}

/** The answer to the question which meaning is right. */
export interface MeaningChoice {
  /** The chosen meaning, in the words that we suggested. */
  readonly way: string | null;
  /** True if nothing was chosen or changed, so that we have to ask again. */
  readonly isOpen: boolean;
}

/** "Kwenda PUMA" (to PUMA) chooses the meaning that it fits. If we asked about two amounts, "700000" replaces both. */
export async function readMeaningChoice<Draft extends JsonRecord>(
  { draft, ways = [] }: OpenDraft<Draft>,
  turn: Turn,
  readings: MoneyTextReader<Draft>,
  readReply: (draft: Draft, turn: Turn) => Promise<UnderstoodReply<Draft>>,
): Promise<MeaningChoice> {
  const said = normalizeAssistantText(turn.typedText);
  const same = ways.find((way) => normalizeAssistantText(way) === said);
  if (same || ways.length === 0 || !said) return { way: same ?? null, isOpen: !same && ways.length > 0 };
  const changedBy = (next: Draft) => Object.keys(next).filter((field) => !isSameData(next[field], draft[field]));
  const wellRead = async (before: Draft, reply: Turn) => (await readings.readWell(before, reply, () => true)).good;
  const fitting: string[] = [];
  const changes: (readonly string[])[] = [];
  for (const way of ways) {
    const [reading] = await wellRead(draft, { ...turn, typedText: way, normalizedText: way });
    const meant = reading?.found.draft;
    if (!meant) continue;
    changes.push(changedBy(meant));
    const [read] = await wellRead(meant, turn);
    if (read && isSameData(read.found.draft, meant)) fitting.push(way);
  }
  const [way = null, another] = fitting;
  if (way && !another) return { way, isOpen: false };
  const { merged, isTaken } = await readReply(draft, turn);
  const isReplaced = isTaken && changedBy(merged).some((field) => changes.every((each) => each.includes(field)));
  return { way: null, isOpen: !isReplaced };
}
