import { actionNeedsConfirmation } from '@/assistant/requests/action-rules/confirmationRules';
import type { AssistantAction } from '@/assistant/requests/assistantAction';
import { NO_SUBJECT } from '@/assistant/requests/followUp';
import { doubtOfOneAnswer } from '@/assistant/requests/question-frame/asksTwice';
import { type Care, isClear, listOf } from '@/assistant/requests/question-frame/findAnswer';
import type { Asked } from '@/assistant/requests/question-frame/understoodIn';
import { withoutUnknown, wordsFor } from '@/assistant/requests/question-frame/untaken';
import { asksWhatItHolds } from '@/assistant/requests/reader/askedDays';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { onlyGuessesMoney } from '@/assistant/requests/runAsked';
import { understand } from '@/assistant/requests/understand';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { Turn } from '@/assistant/turn/turn';
import { type Answered, tells } from './answerEach';

/** A file or a mail is shown first. */
const tellsOrSends = (action: AssistantAction) => tells(action) || actionNeedsConfirmation(action);

/** "Nione deni ni kiasi gani": of what the part before it has told, and never of everybody. */
const LOOKS_AT = /^\W*(?:ni|tu)(?:one|jue)\b/i;

/** What a part of a message asks: each further way to understand it says less for the answer. */
export function askedIn(turn: Turn, cares: readonly Care[] = ['closely', 'loosely'], isAnswer = tells) {
  return (read: ReadRequest, before: AskedBefore | undefined) => {
    for (const [at, care] of cares.entries()) {
      const asked = understand(read, before, care);
      if (!asked) continue;
      if (!('action' in asked.found) || !isAnswer(asked.found.action)) return null;
      if (onlyGuessesMoney(asked.found.action, asked.read, turn)) return null;
      if (before && !asked.isCompleted && LOOKS_AT.test(read.words)) return null;
      // "Nimeongea na Twiga" only names somebody, but "how much is in Petty cash Tunduma" asks for what it holds.
      const isBare = !asksWhatItHolds(read) && [...read.says].every((said) => NO_SUBJECT.includes(said));
      const { kind } = asked.found.action;
      const topic = kind === 'truck_location' ? 'trips' : (listOf(asked.found) ?? kind);
      // What came in, what went out and what was left are one answer.
      const ofOneAnswer = topic === 'result' && read.says.has('profit') ? 0 : doubtOfOneAnswer(read.words);
      const doubt = (at + Number(isBare)) * LOOSELY + ofOneAnswer;
      return { ...asked, doubt, topic, taken: asked.found.asked.names };
    }
    return null;
  };
}

/** The same, where the words that the answer leaves out hardly change it. */
export function nearlyAskedIn(turn: Turn) {
  const ask = askedIn(turn, ['closely', 'loosely', 'freely'], tellsOrSends);
  return (read: ReadRequest, before: AskedBefore | undefined): (Answered & Asked) | null => {
    const known = withoutUnknown(read);
    const asked = known && ask(known.read, before);
    const unheeded = asked && wordsFor(asked.found.unheeded, asked.read);
    // "… na simu yake": whose it is, the answer before it will tell.
    const isLater = before !== undefined && read.pointsBack && read.left.length === 0;
    if (!unheeded) return isLater && !asked ? { read, doubt: LOOSELY, untaken: [] } : null;
    const untaken = [...known.untaken, ...unheeded];
    // "Tumewachaji ngapi?": the word that nobody knows is all that it asks.
    if (untaken.length > 0 && [...read.says].every((said) => NO_SUBJECT.includes(said))) return null;
    // What isn't clear may be anything beside a word that it doesn't heed.
    return untaken.length === 0 || isClear(asked.found) ? { ...asked, doubt: asked.doubt + known.cost, untaken } : null;
  };
}

/** What speaks against an answer that leaves out what goes without saying. */
const LOOSELY = 0.5;
