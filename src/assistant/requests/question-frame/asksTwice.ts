import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { firstFewIn } from '@/assistant/requests/reader/askedLimits';
import { wrapped } from '@/core/text/wrapped';
import { asksForBoth } from '../../language/questionTests';
import { clausesIn, OUT } from './clauses';

/** "Invoice ngapi, na zimelipwa ngapi?", "how much was received? Who owes us most?" */
const TWO_COUNTS = new RegExp(
  wrapped`
    \?\s.*\?\W*$|\b(?:\w*ngapi|kiasi gani)\b.*(?:,|\b(?:na|and)\b).*(?<!\bsiku\s)\b(?:\w*ngapi|kiasi gani)\b|
    \b\w*ngapi\b.*(?:,|\bna)\s+(?:\S+\s+){0,2}(?:zipi|yapi)\b|\bhow many\b.*\band which\b|
    \bhow (?:many|much)\b.*(?:,|\band\b).*\bhow (?:many|much)\b
  `,
  'i',
);

/**
 * "Wanadaiwa kiasi gani, na ngapi kati ya hizo ni dola?", "how many trucks in total, and how many under
 * QIM?", "magari yote, yapi yapo safarini", "gharama moja moja nione mafuta ni kiasi gani": the whole, and a part of it.
 */
const WHOLE_AND_PART = new RegExp(
  wrapped`
    \b(?:\w*ngapi|kiasi gani|jumla|zote|yote|wote|moja moja|how (?:many|much)|total|all)\b.*(?:
      (?:,|\b(?:na|and)\b).*\b(?:kati ya (?:hizo|hizi|hayo|hao|hawa|ya[ko]e?)|(?:of|among) (?:them|these|those))\b|
      \b(?:ni|tu)(?:one|jue)\s.*\b(?:\w*ngapi|kiasi gani)\b
    )|\b(?:jumla|in total|altogether)(?:,|\s(?:na|and))(?:\s(?:na|and))?\s(?:\w*ngapi|how many)\s+\w|
    \b(?:zote|yote|wote)\s*,\s*(?:zipi|yapi)\b
  `,
  'i',
);
/** "Tumeenda mara ngapi, na mapato yake?": what belongs to it is asked for by itself. */
const AND_ITS =
  /(?<!\p{L})(?:\p{L}*ngapi|nani|gani|[iuy]pi|zipi|which|who)(?!\p{L})[^.;?]*(?:,\s*(?:(?:na|and)\s+)?|\s(?:na|and)\s+)(?:(?:mapato|gharama|matumizi|faida|(?:ma)?deni|invoices?|ankara)\s+[yz](?:ake|ao)|(?:its|their|his|her)\s+(?:income|costs?|expenses|profit|debts?|invoices?))(?!\p{L})/iu;
/** "Imelipwa yote? Na advance je", "tumebakiza ngapi na diesel ambayo hatujawalipa", "ilikuwa wapi na ilitumia nini", "where is it, and has it been paid?" */
const TWO_THINGS = new RegExp(
  wrapped`
    \?\s+(?:na|and)\s|\bw?analipa\s+(?:vizuri|haraka|mapema|kwa wakati)\W+(?:na\s+)?w?a(?:me|na)\p{L}+\s|\b(?:\w*ngapi|kiasi gani)\b[^,.;?]*\sna\s+\S+\s+amba\p{L}+|
    \bwapi\b[^.;?]*(?:,|\bna)\s+(?:i|li|ya|zi)(?:li|me)(?:tumi|ingiz|gharim)\p{L}+|
    \bwhere (?:is|are)\b[^.;?]*\band (?:has|have|did|does|do)\b
  `,
  'iu',
);
const THINGS = String.raw`(?:safari|trips?|invoices?|ankara|malipo|payments?|gharama|expenses?|oda|orders?)(?:\s+(?:mpya|new))?`;
/** "Safari mpya, invoice na malipo ya jana", but "safari na gharama zake" */
const LISTED = new RegExp(
  String.raw`\b${THINGS}(?:\s*,\s*(?:(?:na|and)\s+)?|\s+(?:na|and)\s+)${THINGS}\b(?!\s+[zywl](?:ake|ao)\b)`,
  'i',
);
export const listsThings = (words: string) => asksForBoth(words) || LISTED.test(words);

const WISH = String.raw`(?:give|show|tell|send|u?ni(?:pe|patie|onyeshe|ambie|tumie)|naomba|nataka)\b`;
const WISHES = new RegExp(String.raw`^\W*(?:(?:please|tafadhali)\s+)?${WISH}`, 'i');
/** "Tunawadai au wanatudai? Nataka oda ambazo hatujamaliza kulipa" */
const WISH_BEHIND = new RegExp(String.raw`\?\s+${WISH}\s+\S+\s+\S+\s+\S`, 'i');
/** "Yapi yapo safarini na yapi yamekaa tu?", "what did we bill them, and what is still open?" */
const TWO_CHOICES = /\b(yapi|zipi|ipi|which|what)\b.*(?:,|\b(?:na|and))\s+\1\b/i;

/** "Deni lao na invoice tatu kubwa", "what they owe, and the two largest invoices": the debt is that of all. */
const OWES = /\b(?:(?:ma)?deni|salio|balance|debts?|owes?|\w+dai(?:wa)?)\b/i;
const HAS_ROWS =
  /^\W*(?:na|and|pamoja na|together with|as well as)\b.*\b(?:invoices?|ankara|orders?|oda|malipo|payments?)\b/i;

const DOES_OR_IS =
  /(?<!\p{L})(?:(?:ha)?(?:a|wa|i|li|zi|ya|yu|tu|u|ni|ku)(?:me|mesha|li|na|[kp]o|ta|ja)\p{L}*|ni|kuna|ka(?:lip|tum|let|chuku|beb|fik|end)\p{L}+)(?!\p{L})/iu;
/** "Zimekaa siku ngapi" is told beside what it is asked of. */
const ASKS_FOR = /(?<!\p{L})(?:(?<!\bsiku\s)\p{L}*ngapi|gani|[iuy]pi|[zy]\p{L}?pi|wapi|lini|nani|nini)(?!\p{L})/iu;
const ASKS_HOW_IT_DOES = /(?<!\p{L})(?:a|wa|i|li|zi|ya)(?:na|li|me)\p{L}{3,}je(?!\p{L})/iu;
const BEGINS_QUESTION =
  /^\W*(?:(?:and|also|then|but|plus)\s+)*(?:how (?:many|much)|who|whose|where|when|what|which)\b/i;

/** "Omary Chuwa anaendesha gari gani": with a verb and a question of its own */
export const asksItself = (clause: string) =>
  (DOES_OR_IS.test(clause) && ASKS_FOR.test(clause)) || ASKS_HOW_IT_DOES.test(clause) || BEGINS_QUESTION.test(clause);

/** "Baobab wanadaiwa ngapi, na T 632 DFU imefika wapi?": each part has a verb and a question of its own. */
export function countQuestions(words: string): number {
  const clauses = clausesIn(words, false);
  let [count, begin] = [0, 0];
  for (const { from, to } of clauses) {
    // "Tunadaiwa na Gurudumu kiasi gani": the verb may stand in the clause before it.
    if (![from, begin].some((start) => asksItself(words.slice(start, to)))) continue;
    count += 1;
    begin = to;
  }
  // "Give me the position on Safina, what they owe and where their cargo is"
  const isWishedBeside = clauses.some(({ from, to }) => {
    const clause = words.slice(from, to);
    return WISHES.test(clause) && !asksItself(clause);
  });
  return count > 1 && isWishedBeside ? count + 1 : count;
}

function asksForFewBeside(words: string): boolean {
  const few = firstFewIn(words, () => false);
  const beside = clausesIn(words, false).find(({ from, to }) => few !== null && from <= few.from && few.to <= to);
  return (
    beside !== undefined && HAS_ROWS.test(words.slice(beside.from, beside.to)) && OWES.test(words.slice(0, beside.from))
  );
}

/** "… ukilinganisha na mwezi uliopita, na tofauti ni kiasi gani": what is held against each other tells it. */
const DIFFERENCE =
  /[\s,]+(?:(?:na|and)\s+)?(?:tofauti(?:\s+yake)?\s+(?:ni\s+)?(?:ngapi|kiasi gani)|what(?:['’]?s|\s+is)\s+the\s+difference)\W*$/iu;

/** "Jumla ya invoice za Oktoba, tulichopokea Oktoba": whoever names the same days twice asks twice. */
export function asksTwice(message: string): boolean {
  const words = message.replace(DIFFERENCE, '');
  const [time, another] = periodPlacesIn(words);
  const isSame = time?.period.from === another?.period.from && time?.period.to === another?.period.to;
  const isParted = another !== undefined && /[,;]|\b(?:na|and)\b/i.test(words.slice(time?.to, another.from));
  return (
    [TWO_COUNTS, TWO_THINGS, AND_ITS, WHOLE_AND_PART, TWO_CHOICES, WISH_BEHIND].some((form) => form.test(words)) ||
    listsThings(words) ||
    countQuestions(words) > 1 ||
    asksForFewBeside(words) ||
    (isSame && isParted)
  );
}

const TWICE = 0.5;

const ON_ROAD = String.raw`(?:\p{L}*(?:li|me|mesha|ku)(?:fika|ingia|toka|ondoka|vuka|pita|pakia|shusha|anza)|\bwhen did\b.*\b(?:reach|arrive|get to|leave|cross|load|offload))`;
/** "Ilifika lini mpakani, na ilitoka lini?": the days of one road, told together. */
const DAYS_OF_ROAD = new RegExp(String.raw`^[^?]*${ON_ROAD}[^?]*(?:,|\b(?:na|and)\b)[^?]*${ON_ROAD}`, 'iu');
const ASKS_ELSE = /\b(?:\p{L}*ngapi|nani|who|how|what|wapi|where|[iz]+pi|yapi|gani)\b/iu;
const asksForDaysOfRoad = (words: string) =>
  DAYS_OF_ROAD.test(words) && /\b(?:lini|when)\b/i.test(words) && !ASKS_ELSE.test(words);

/** "Monthly expenses za Desemba: bima ngapi, mizani ngapi?": kinds of what stands before the colon. */
const KINDS_OF_COST =
  /^[^:,.;?]*\b(?:monthly|gharama|matumizi|expenses|costs)\b[^:,.;?]*:\s+(?:[^\s,]+(?:\s[^\s,]+)?\s+\p{L}*ngapi(?:\s*,\s*(?:na\s+)?|\s+na\s+|\W*$))+$/iu;

/** What speaks against one answer to all that was asked. */
export function doubtOfOneAnswer(words: string): number {
  if (KINDS_OF_COST.test(words) || asksForDaysOfRoad(words)) return 0;
  if (WHOLE_AND_PART.test(words) || AND_ITS.test(words)) return OUT;
  return asksTwice(words) ? TWICE * Math.max(1, countQuestions(words) - 1) : 0;
}
