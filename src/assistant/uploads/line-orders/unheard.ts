import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { asksForRecords } from '@/assistant/language/questionTests';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { asksOfLines, matters } from '@/assistant/uploads/which-line/eachClause';
import { wrapped } from '@/core/text/wrapped';
import { leaves } from './sortedLines';

const LINE_NUMBER = /\b(?:mi?stari|lines?|rows?)\s*#?\d{1,3}\b/gi;

/** What was said below a file's lines, and nobody has understood: it may be about any of them. */
export interface Unheard {
  readonly said: string;
  /** The order to book them that waits until it is cleared up. */
  readonly order?: string;
}

export const OF_NO_LINE = 'Haihusu mistari';
const IS_OF_NO_LINE = new RegExp(
  wrapped`
    ^\W*(?:ha(?:i|zi)husu|hakuna|none|nothing|never ?mind|sahau|ignore)
    (?:\s+(?:[wyz]a kuacha|to leave(?: out)?|mi?stari|lines?|orodha|faili|hii|hiyo|hizo|it|that|any|yoyote|wowote))*
    \W*$
  `,
  'i',
);

/** The answer to the question which line was meant. */
export const isOfNoLine = (words: string) => IS_OF_NO_LINE.test(words);

/** "Zote mbili pamoja" and "tumia column ya TZS" are said of no single line. */
const OF_ALL = /\b(?:zote|yote|all|both|mbili|tatu|pamoja|together)\b/gi;
const OF_FILE = /\b(?:columns?|kolamu|safu|sheets?|files?|faili)\b/i;

/** May a message tell something of a file's lines? Questions, courtesies and requests for something else don't. */
export function mayTellOfLines(words: string): boolean {
  const isRequest = asksOfLines(words) || asksForRecords({ text: words, words });
  const isOther = OF_FILE.test(words) || isRequest || isAssistantChitchat(words) || readAnswer(words) !== null;
  return /\p{L}{3}/u.test(words.replace(OF_ALL, '')) && !isOther && (matters(words) || !beginsWithCommand(words));
}

/** "Mstari 11 ni ile safari ya Ndola" only tells of a line: figures, and what is left out or waits, change it. */
export const mayChangeLine = (words: string) =>
  mayTellOfLines(words) && (matters(words.replace(LINE_NUMBER, '')) || leaves(words));

/** Of a single line, nobody needs to say which one he means. */
export function askWhatWasMeant(said: string, isOnlyLine = false): string {
  const what = isOnlyLine
    ? 'na sikuelewa ibadilishe nini. Sema mfano "lori T 123 ABC" au "jumla 80,000"'
    : 'na sikuelewa ni ya mstari upi. Sema kwa namba yake, mfano "mstari 3 puuza"';
  return `❔ Ulisema "${said}", ${what}, au "${OF_NO_LINE}".`;
}

/** The lines that a remark names wait until it is cleared up, and the others don't. */
export function tellWaiting(said: string, [first, ...others]: readonly number[]) {
  const waiting =
    others.length > 0 ? `mistari ${[first, ...others].join(', ')} inasubiri` : `mstari ${first} unasubiri`;
  const message =
    `❔ Sikuelewa "${said}", kwa hiyo ${waiting}. ` +
    `Sema mfano "mstari ${first} ruka", au "mstari ${first} ni sawa". Mingine: "post zote".`;
  return { message, suggestions: ['Post zote', `mstari ${first} ni sawa`] };
}
