import { beginningsIn } from '@/records/documents/taught/wordsOnPaper';

import type { AskedBefore } from '../../turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '../../turn/turn';

/** Who types in haste misspells the ends of words. */
const LONGEST_STEM = 6;
const stemsOf = (text: string) => beginningsIn(text, LONGEST_STEM);

/** Up to a few, how many there are tells something. */
const upTo = (most: number, count: number) => Math.min(most, count);
const WORDS_IN_STEP = 3;
const TITLE_WORDS = 6;

const namedIn = ({ names, plates, numbers }: AskedBefore) => [...names.map(({ name }) => name), ...plates, ...numbers];

/** What the question before it has handed down, and what is new. */
function signsOfTalk(now: AskedBefore | undefined, before: AskedBefore | undefined): readonly string[] {
  if (!now) return ['asks nothing'];
  const saidBefore = before?.says ?? [];
  const named = namedIn(now);
  const namedBefore = before ? namedIn(before) : [];
  return [
    ...now.says.map((said) => `asks ${said}`),
    ...now.says.filter((said) => saidBefore.includes(said)).map((said) => `still asks ${said}`),
    ...saidBefore.filter((said) => !now.says.includes(said)).map((said) => `no longer asks ${said}`),
    `${upTo(3, named.length)} named`,
    `${upTo(3, named.filter((name) => namedBefore.includes(name)).length)} named before`,
    `${upTo(2, now.periods.length)} times`,
    ...(now === before ? ['same as before'] : []),
    ...(now.after ? ['goes on'] : []),
    ...(now.beside ? ['asks more'] : []),
    ...(now.shown ? ['shows rows'] : []),
    ...(now.limit ? ['limited'] : []),
  ];
}

/** All that may tell whether a reply answers what was asked: the question, how it was understood, and how the reply looks. */
export function signsOfAnswer(
  { words, session }: Pick<Turn, 'words' | 'session'>,
  { message, session: after }: Pick<AssistantTurnResult, 'message' | 'session'>,
  stage: string,
): ReadonlySet<string> {
  const before = session.conversationMemory.lastAsked;
  const [title = '', ...rows] = message.split('\n');
  const [asked, told] = [stemsOf(words), stemsOf(title)];
  const figures = words.match(/\d+/g) ?? [];
  return new Set([
    'any',
    `by ${stage}`,
    ...asked.map((word) => `word ${word}`),
    `${upTo(6, Math.floor(asked.length / WORDS_IN_STEP))} times ${WORDS_IN_STEP} words`,
    ...told.slice(0, TITLE_WORDS).map((word) => `title ${word}`),
    `${upTo(3, asked.filter((word) => told.includes(word)).length)} words in the title`,
    `${upTo(5, Math.floor(Math.log2(rows.length + 1)))} twofold rows`,
    ...(figures.some((figure) => !message.includes(figure)) ? ['figure not told'] : []),
    ...(before ? ['later'] : ['first']),
    ...signsOfTalk(after.conversationMemory.lastAsked, before),
  ]);
}
