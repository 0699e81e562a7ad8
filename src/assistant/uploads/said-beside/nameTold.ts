import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { PUTS_IN } from '@/assistant/uploads/line-orders/bookingOrders';
import type { UploadIntent } from '@/assistant/uploads/upload';
import { withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { isStatementName, statementNameIn } from './statementNames';

const LONGEST_NUMBERED = 4;

/** "Ile ya Zuberi …", "na ya kwanza …" */
const POINTS_TO_LINE = String.raw`(?:(?:na|ila|lakini|and|but)\s+)*(?:z?ile|mi?stari|line|that|[yz]a (?:kwanza|pili|mwisho))\s`;
const OF_LINE = new RegExp(`^${POINTS_TO_LINE}`, 'i');
const SENTENCES = new RegExp(
  String.raw`(?<=[.;!])\s+|,\s+(?=${POINTS_TO_LINE}|(?:h(?:ii|iyo)|the|this|statement|faili|file|akaunti|account)\s)`,
  'i',
);
/** "QIM collections, ongeza kilichokosekana" */
const CLAUSES = /(?<=[.;!])\s+|,\s+/;
/** "Ile ya Zuberi ilienda petty cash Dar", but not "ile ya petty cash Dar" */
const TELLS_WHERE_IT_WENT = new RegExp(
  String.raw`^${POINTS_TO_LINE}.*\s(?:ni|is|was|went|(?:i|zi|ya)(?:li|me)\p{L}{3,})\s`,
  'iu',
);

export const tellsWhereItWent = (words: string) => TELLS_WHERE_IT_WENT.test(words);

/** "Ya Omary Lema 45,000 ni pancha ya T 671 DXT" is said of what stands in the file, and no name: "akaunti 5371" may be one. */
export const tellsOfLine = (words: string) =>
  tellsWhereItWent(words) ||
  platePlacesIn(words).length > 0 ||
  (readNamedAmounts(words).length > 0 && words.trim().split(/\s+/).length > LONGEST_NUMBERED);

const putsIn = (words: string) => words.search(PUTS_IN) >= 0;

/** "Weka hii kwenye petty cash Dar" is said of the file, "toa taarifa ya Kilimo" asks for something else. */
const isOther = (sentence: string) =>
  hasQuestionWord(sentence) || isAssistantChitchat(sentence) || (beginsWithCommand(sentence) && !putsIn(sentence));

/** "Petty cash Dar" is the beginning of a name. */
async function nameIn(text: string, intent: UploadIntent, token: string): Promise<string | null> {
  const begun = text.replace(/\W+$/, '');
  const named = await statementNameIn(intent, text, token);
  return named ?? (/\s/.test(begun) && (await isStatementName(intent, begun, token)) ? begun : null);
}

/** Whose file it is, and what else is said with it. */
interface NameTold {
  readonly name: string;
  readonly words: string;
  readonly isOrdered?: true;
}

/**
 * Whose file it is, told in one of some sentences: "Ya nani? Ya Petty cash Tunduma", "online banking, harbo operations. Add
 * what's missing". What stands beside it is said of the file's lines.
 */
export async function nameTold(words: string, intent: UploadIntent, token: string): Promise<NameTold | null> {
  const told = words.split('? ').at(-1) ?? '';
  for (const ends of [SENTENCES, CLAUSES]) {
    const sentences = told.split(ends);
    for (const sentence of sentences) {
      // "Hapana, ile ya collections" is no line: of one, more is told.
      const pointsToLine = ends === SENTENCES && OF_LINE.test(sentence);
      const isBeside = sentences.length > 1 && (tellsOfLine(sentence) || pointsToLine);
      const isOfFile = !isBeside && !tellsWhereItWent(sentence) && !isOther(sentence);
      const name = isOfFile ? await nameIn(sentence, intent, token) : null;
      if (!name) continue;
      const own = await clauseOfName(sentence, intent, token);
      // "Ya kwanza" is the file's own: nobody has seen which of them wait.
      const beside = withLineNumbers(
        told
          .replace(own, '')
          .replace(/^\W+/, '')
          .replace(/,\s*(?=[.;!])/, ''),
      );
      return { name, words: beside, ...(putsIn(own) && { isOrdered: true }) };
    }
  }
  return null;
}

/** "Posho za madereva nimetuma leo, petty cash Dar": the rest of the sentence is said of the file's lines. */
async function clauseOfName(sentence: string, intent: UploadIntent, token: string): Promise<string> {
  const clauses = sentence.split(CLAUSES);
  for (const clause of clauses.length > 1 ? clauses : []) {
    if (!isOther(clause) && (await nameIn(clause, intent, token))) return clause.replace(/\W+$/, '');
  }
  return sentence.replace(/\W+$/, '');
}

/** Is more said than a name could hold? */
export const saysMoreThanName = (words: string) => words.split(/(?<=\p{L}{2})[.;!]\s+/u).length > 1;
