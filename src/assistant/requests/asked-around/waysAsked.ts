import { asksToHandOut } from '../../exports/handOutRequest';
import { beginsWithVerb } from '../../language/commandWords';
import { hasQuestionWord } from '../../language/questionTests';
import { NEEDS } from '../question-frame/clauses';
import { partedFromAsker } from './asker';
import { any, TELL_ME, whole } from './asking';
import { beginsWithPlan, whyBehind, withoutEnd } from './reasons';
import { type BehindStory, beforeStory, behindStories, describedInStory, withoutUnknown } from './stories';

/** What a message asks, and what it tells around that. */
export interface AskedAround {
  readonly asked: string;
  /** Who asks it, and why: whom it speaks of, the question may call "he" or "there". */
  readonly around: string;
  /** Nothing else can be asked; else it must say by itself what it is about. */
  readonly isSure: boolean;
  /** What stands around it tells a story, which may also choose what is asked for. */
  readonly isBehindStory?: true;
  readonly isSentence?: boolean;
  readonly seen?: string;
}

const WANTS_ANSWER = new RegExp(
  String.raw`^\W*(?:${any('tafadhali, please, hebu, sasa, now, so, basi, kwa ?hiyo, hivyo')}[\s,]+)*${whole(
    TELL_ME,
    any('naomba, nataka, tell, give, show, send, list, can you, could you'),
  )}`,
  'iu',
);
const POLITELY = /^\W*(?:please|kindly|tafadhali|naomba|hebu)\s+/i;
const isAsking = (words: string) =>
  hasQuestionWord(words) ||
  WANTS_ANSWER.test(words) ||
  beginsWithVerb(words.replace(POLITELY, '')) ||
  asksToHandOut(words);

function withoutReasonBehind(words: string): string {
  const why = whyBehind(words);
  const question = words.slice(0, words.length - why.length);
  const isAsked = isAsking(question) || NEEDS.test(question) || partedFromAsker(question) !== null;
  return why && isAsked && !hasQuestionWord(why.replace(/[?\s]+$/, '')) ? question : words;
}

const THEREFORE = /^(?:so|kwa ?hiyo|hivyo|basi|sasa(?! hivi))\s+/i;

/** "… kuhusu magari. Ni yapi yako Ndola?": where a sentence that asks by itself follows what only tells. */
function behindTale(words: string, isPlan: boolean): Omit<AskedAround, 'isSure'> | null {
  for (const { index, 0: gap } of words.matchAll(/[.;!]\s+|,\s+/g)) {
    const [around, next] = [words.slice(0, index), words.slice(index + gap.length)];
    // A plan begins with "nataka", too.
    if (isPlan ? hasQuestionWord(around) : isAsking(withoutUnknown(around))) return null;
    const asked = next.replace(THEREFORE, '');
    const asksByItself = isPlan || !gap.startsWith(',') ? isAsking(asked) : WANTS_ANSWER.test(asked);
    if (asksByItself || asked !== next) return { asked, around };
  }
  return null;
}

const HELP_ME = /^\W*(?:(?:can|could) you (?:please )?help(?: me)?|(?:hebu |naomba )?u?nisaidie)\s*[,.?!]\s+/i;

/** Each way to part what is asked from what is told around it, the barest first. */
export function waysAsked(words: string): readonly AskedAround[] {
  const question = withoutReasonBehind(withoutEnd(words.replace(HELP_ME, '')));
  const asStory = (behind: BehindStory) => ({ ...behind, isSure: false, isBehindStory: true as const });
  const parted = partedFromAsker(question);
  if (parted && !isAsking(parted.before)) {
    const { around, asked } = parted;
    const last = behindTale(asked, false);
    const ofLast = last ? [{ asked: last.asked, around: `${around} ${last.around}`, isSure: false }] : [];
    const ofStory = behindStories(asked, isAsking).map((behind) =>
      asStory({ ...behind, around: `${around}${behind.around}` }),
    );
    return [...ofLast, ...ofStory, { asked, around, isSure: true }];
  }
  const described = describedInStory(question).map(asStory);
  const ofStory = behindStories(question, isAsking).map(asStory);
  const last = beginsWithPlan(question) ? behindTale(question, true) : null;
  if (last) return [...described, { ...last, isSure: false }, ...ofStory];
  // "Which trucks are at the border? The agent sends me messages all day."
  const before = /\?\s+\S/.test(question) ? askedBeforeStory(question) : null;
  if (before?.asked.endsWith('?')) return [{ ...before, isSure: false, isBehindStory: true }, ...described, ...ofStory];
  return [...described, ...ofStory, ...(question === words ? [] : [{ asked: question, around: '', isSure: true }])];
}

/** What stands before the last thing that is only told. */
export const askedBeforeStory = (words: string) => beforeStory(words, isAsking);
