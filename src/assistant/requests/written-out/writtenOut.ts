import { readVerb } from '@/assistant/language/swahiliVerbs';
import { withDaysInFigures, withoutShortForms } from '@/assistant/reading/spelling/writtenForms';
import { isCommonWord, isVerb } from '@/assistant/requests/said-with/askedWords';
import { isNearWord } from '@/records/matching/mentions';
import { ASIDES } from '../asked-around/asides';
import { OF_ACCOUNTS } from './accounts';
import { BELOW_ANSWERS } from './belowAnswers';
import { ENGLISH_TIMES } from './englishTimes';
import { HANDED_OUT } from './handedOut';
import { withDone, withNotDone } from './notDone';
import { withOneMoney } from './oneMoney';
import { ORDER_OF_SIZE } from './orderOfSize';
import type { OtherWords } from './otherWords';
import { OF_SUMS } from './sums';
import { OTHER_TIMES } from './times';
import { OF_TRUCKS } from './trucks';
import { HASTILY_TYPED, withWholeWords } from './typing';
import { OTHER_VERB_FORMS } from './verbs';
import { WHERE_FOUND } from './whereFound';

/** These tables may stand in any order. Within one, a row finds the words as those above it have left them. */
const ALL: readonly OtherWords[] = [
  ...HASTILY_TYPED,
  ...OTHER_VERB_FORMS,
  ...ASIDES,
  ...ORDER_OF_SIZE,
  ...ENGLISH_TIMES,
  ...OTHER_TIMES,
  ...WHERE_FOUND,
  ...OF_TRUCKS,
  ...OF_ACCOUNTS,
  ...OF_SUMS,
  ...BELOW_ANSWERS,
  ...HANDED_OUT,
];

/** They say what to do, and are looked for as they are written. */
const COMMANDS = ['excel', 'email', 'open', 'position'];

/** "Kalipa", "kashafika": in speech, "amelipa" and "ameshafika" */
const HE_HAS = /^ka(?=[a-z]{3,}$)/;

/** "Opne", "kwa emal" */
function respelled(typed: string): string {
  const word = typed.toLowerCase();
  const done = word.replace(HE_HAS, 'ame');
  if (done !== word && readVerb(done)?.isDone) return done;
  return isCommonWord(word) || isVerb(word) ? typed : (COMMANDS.find((known) => isNearWord(word, known)) ?? typed);
}

/** "Mtumie Grace Lyimo whatsapp": whoever shall get it is chosen there. */
const TO_SOMEBODY = /\b(?:m?tumie|m?pelekee|send)\s+((?:\p{L}+\s+){1,3})(?=(?:kwa\s+)?whats\s?app\b)/giu;
const isCalled = (word: string) => !isCommonWord(word.toLowerCase()) && !isVerb(word.toLowerCase());

/** A message with its words written out. */
export function writtenOut(words: string): string {
  const spelled = withoutShortForms(words).replace(/(?<![\p{L}\d@.-])\p{L}{4,}(?![\p{L}\d@.-])/gu, respelled);
  return ALL.reduce(
    (text, [written, meant]) => text.replace(written, meant),
    withDone(withNotDone(withWholeWords(withOneMoney(withDaysInFigures(spelled))))),
  ).replace(TO_SOMEBODY, (typed, names: string) => (names.trim().split(/\s+/).every(isCalled) ? 'tuma ' : typed));
}
