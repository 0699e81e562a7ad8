/*
 * Strips the politeness around an English question so that the question itself is left for
 * reading. withoutCourtesies decides from the turn whether its words may be touched, then passes
 * them through bareOfCourtesies and inPlainEnglish, and builds a new turn if the text came out
 * different. bareOfCourtesies works from the outside in: greeting first, then the polite wrapping,
 * then thanks and tag at the end. Its patterns are anchored to the start or end of the text, so
 * each step relies on the one before having cleared the way.
 */
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { planIn } from '@/assistant/schedules/planIn';
import { wrapped } from '@/core/text/wrapped';
import { beginsWithVerb } from '../../language/commandWords';
import { hasQuestionWord } from '../../language/questionTests';
import { isAnythingOpen } from '../../turn/draftSlots';
import { createTurn, type Turn } from '../../turn/turn';
import { inPlainEnglish } from './plainEnglish';

/** "Hi there, hope you're well.", "Sorry to bother you," "Quick question:" */
const OPENING = new RegExp(
  wrapped`
    ^\W*(?:
      (?:
        (?:hi+(?: hi)?|hello|hey|dear|good (?:morning|afternoon|evening|day)|morning|afternoon|evening|greetings)
        (?:\s+(?:there|all|team|everyone|everybody|guys|folks|colleagues?|again|sir|madam|boss|to (?:you )?all|from \p{Lu}\p{L}+))*|
        (?:i |we )?(?:trust|hope) (?:you|this|all|everyone|the)[^.,!?:;–]*|how are you(?: (?:doing|today))*|
        (?:happy|merry) (?:almost )?(?:new year|holidays|christmas)(?: to (?:you )?all)?|
        (?:i['’]?m |i am )?(?:so )?sorry (?:to (?:bother|disturb|trouble)|for (?:the )?(?:bother|trouble|disturbance|disturbing|bothering))(?: you)?(?: again)?|
        (?:just )?(?:a |one |another )?(?:(?:quick|small|short|simple|last|final|silly|stupid) ?)?(?:question|query|one|thing)(?: (?:for|from) (?:you|me))?(?: please)?(?=\s*[,.:!;–—-])|quick(?:ly)?(?=\s*[,:])|
        umm*|uhh*|er+m*|well|listen|look|hmm+|yo|ok(?:ay)?|so|right|now|please|pls|kindly
      )(?:\s*[,.:!;?]+\s*|\s+[–—-]+\s+|\s+(?=(?:which|what|who|whose|where|when|how|why|do|does|did|is|are|was|were|has|have|can|could|would|will|may|might|i|please|tell|show|give|any)\b))
    )+(?=\S+\s+\S|\p{L}{2}-\d{4})
  `,
  'iu',
);

/**
 * Brings its own leading space and may match nothing, so it is written straight after the word
 * before it.
 */
const ME = '(?:\\s+(?:me|us))?';
const PLEASE = '(?:\\s+(?:please|kindly|possibly|quickly|just|at least))*';
/**
 * Bare alternatives without a group: wherever this is put into a pattern it needs (?:…) around it,
 * or the | would split the whole pattern.
 */
const TELLS =
  'tell|show|give|send|get|find|check|see|confirm|let|remind|advise|share|provide|help|inform|update|explain';
/** "Would you mind telling me", "I was wondering if you could show me", "do you happen to know", "any idea": the question follows. */
const WRAPPED = new RegExp(
  wrapped`
    ^\W*(?:
      (?:would|do) you mind${PLEASE} (?:telling|showing|giving|sending|checking|letting|confirming|sharing)${ME}(?: know)?|
      (?:i(?:['’]?m| am| was)?(?: just)?|just|we(?:['’]?re| are| were)) wondering(?: (?=(?:which|what|who|whose|where|when|how|why)\b)| (?:if|whether)(?: (?:you|we|i) (?:could|can|might)${PLEASE} (?:${TELLS})${ME}(?: know)?)?)|
      (?:do|would) you(?: guys)?(?: happen to| by any chance)? (?:know|remember)|
      (?:any|an) (?:idea|clue)|(?:do you )?have (?:any|an) idea|
      (?:is|would) it(?: be)? (?:at all )?possible (?:for you )?to (?:${TELLS}|have|know)${ME}(?: know)?|
      any chance (?:you|i|we) (?:could|can) (?:${TELLS}|have|know)${ME}(?: know)?|
      (?:can|could|would|will) you${PLEASE} (?:help me(?: to)? (?:find|see|understand)|let me know|advise|remind me|confirm(?: to me)?)|
      (?:please |kindly |just )*(?:let me know|advise|remind me|confirm(?: for me)?)|
      i(?:['’]?m| am) (?:just )?(?:trying to (?:find|work|figure) out|trying to (?:see|understand|find|establish)|(?:looking|searching) for|after|interested in|curious(?: about| to know)?)|
      i(?:['’]?d| would| should) (?:like|love|be grateful|appreciate it)(?: to (?:know|see|have|get|find out|understand))?|
      i(?:['’]?d| would) (?:appreciate|welcome)|
      (?:may|might|could|can) (?:i|we)${PLEASE} (?:have|get|see|know|ask(?: you)?(?: for)?)
    )${PLEASE}[\s,:]+(?:(?:if|whether|about)\s+)?(?!to\s)(?=\S+\s+\S)
  `,
  'iu',
);
/** What stands behind them may be no question by itself: "… the balance of Kopa". */
const IS_WHETHER = /\b(?:if|whether)\s+$/i;

/** "Thanks in advance", "much appreciated", "right?", "isn't it?" */
const CLOSING = new RegExp(
  wrapped`
    (?<=\S\s+\S+)[\s,.;:!–—-]+(?:
      (?:many |with )?thanks?(?: you)?(?: so much| very much| a lot| in advance| again| and regards)*|(?:much |would be )+appreciated|cheers|
      (?:kind |best |warm )?regards|if you (?:don['’]?t mind|can|could)|whenever you (?:can|have time)|when you have a (?:minute|moment|second)|
      at your (?:earliest )?convenience
    )\W*$
  `,
  'iu',
);
/**
 * The lookbehind wants two words before the tag, so "That right?" stays whole, while "Kopa has
 * paid, right?" becomes "Kopa has paid?".
 */
const TAG =
  /(?<=\S\s+\S+)[\s,.;–—-]+(?:right|correct|yes|no|yeah|eh|innit|(?:is|are|was|were|do|does|did|has|have)n['’]?t (?:it|they|he|she|we|that|there)|am i right|or not|or what)\s*\?+\s*$/iu;

/** A question in English without what is only polite around it. */
export function bareOfCourtesies(words: string): string {
  // Openings may be stacked: "Hi there, quick question: who owes us?" leaves "who owes us?".
  const opened = words.replace(OPENING, '');
  const asked = opened.replace(WRAPPED, (polite) => (IS_WHETHER.test(polite) ? 'whether ' : ''));
  // With no wrapping found, a remainder that neither asks nor commands gets its greeting back too.
  if (asked === opened && !hasQuestionWord(opened) && !beginsWithVerb(opened)) return words;
  // CLOSING goes first because TAG must stand at the very end: "…, right? Thanks" has to lose its
  // thanks before "right?" can match. CLOSING also swallows a question mark behind the thanks, as
  // in "Who owes us, thanks?", hence the check below that puts it back.
  const closed = asked.replace(CLOSING, '').replace(TAG, '?');
  // "Could you tell me …?" asks, whatever stands behind it.
  return closed !== words && /\?\s*$/.test(words) && !/[?.!]\s*$/.test(closed) ? `${closed}?` : closed;
}

/** Money is ordered politely, too: `withoutPoliteness.ts` hears that. */
export async function withoutCourtesies(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  // "Can I get the debts every Monday?" wants them then.
  if (isAnythingOpen(session) || (hasMoney(words) && !hasQuestionWord(words)) || planIn(words)) return turn;
  // Courtesies go first, since some plain English rewrites match only at the start of the text.
  const bare = inPlainEnglish(bareOfCourtesies(words));
  return bare === words ? turn : createTurn(bare, session, options);
}
