import { isTown } from '@/assistant/answers/logistics/places';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { withoutTimes } from '@/assistant/reading/amounts-days/timesOfDay';
import { movesMoney } from '@/assistant/reading/moneyVerbs';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { saysNothing } from '@/assistant/reading/words-left/wordAccount';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { PUTS_IN } from '@/assistant/uploads/line-orders/bookingOrders';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { LEAST_AMOUNT, linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { withoutDaysOfFile } from './daysOfFile';
import { restMatters } from './restMatters';

/** Roots of what people do to money, goods or entries: a line may have changed with it. */
const MONEY =
  'lip|to[ak]|ing|rud|rej|nunu|uz[aiw]|chuku|tum|pele|hamish|wek|let|pok|pew|pat|fut|kat(?!ik)|badil|post|rekod|andik|ongez|pung|zid|' +
  'kose|gaw|kop|azim|bak|ghair|sitish|ibi|kubal|patan|afiki|[iy]a?on';
/** What else may have become of a line that is named. */
const DEEDS = 'end|top|zuil|teng|fany|fail|zam|lal|pote|haribi|chang|saidi|zawadi|lim';

/** What may have become of a cost, of its money or of its truck, in words that are no fact by themselves */
export const MAY_CHANGE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ha(?!yo|ya|wa|pa|po|ta|raka|kika|sa|li|di)\p{L}{3,}|hela|pesa|fedha|cash|keshi|taslimu|petty|float|salio|balance|mfuko\p{L}*|
      akaunti|account|benki?|bank|\p{L}*enyewe|himself|themselves|own|badala|tofauti|different|wrong|mistakes?|\p{L}*kose\p{L}*|
      (?:ma)?kosa|(?:ni|tu)ta\p{L}{3,}|(?:a|wa)ta(?:tu|ni)?lip\p{L}*|(?:i|we)(?:['’]ll| will)|\p{L}*bish\p{L}+|disput\p{L}*|pamoja|together|m?moja|kimoja|(?:as|into) (?:one|a single)|nusu|half|double|
      duplicate|\p{L}*rud(?:i|ish)\p{L}*|refund\p{L}*|cancel\p{L}*|\p{L}*fut\p{L}+|gawa\p{L}*|split|\p{L}*badili\p{L}*|changed?|
      zawadi|gift|bima|insur\p{L}+|stoo?|store|stock|ghala\p{L}*
    )(?!\p{L})
  `,
  'iu',
);

const WHO = '(?:ni|n|a|tu|m|wa|i|zi|li|ya|ki|vi|ku)';
const FEELING = 'sana|mno|kweli|balaa|jamani|aisee|kabisa|very|really|terrible|crazy';
/** "Joto leo balaa": nothing is done, and somebody feels it. */
const FEELS = new RegExp(String.raw`(?<!\p{L})(?:${FEELING})(?!\p{L})`, 'iu');
/** "Imefika", "wanasema", "kanipigia", "yuko", "ana", "ni mcheshi sana", but no "wanaosubiri": what somebody does or is */
const TELLS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ${WHO}(?:li|me|na)(?!y[oe]|cho|vyo|po|zo|lo|ko|mo|o(?!mb|n|g|sh|z)\p{L}{3})\p{L}{2,}|u(?:li|me|na)\p{L}{3,}a|
      ka(?:ni|tu|m|wa)\p{L}{2,}a|(?<=\p{L}{3}\s)ka(?!ti|ma|bla|waida|hawa|zi|di|nisa|mpuni)\p{L}{2,}a|
      (?:yu|wa|i|li|zi|tu|ni|ki)(?:ko|po|mo)|(?:a|wa|i|zi|li|tu|ni)na|ni\s+\p{L}+\s+(?:${FEELING})|ni\s+balaa|
      (?:is|are|was|were)\s+(?:very|so|too)|has|have|had|been|says?|said|called|went|came
    )(?!\p{L})
  `,
  'iu',
);
/** "The queue was long", "jana hakuna umeme": it may also tell what a line is, where one is named. */
const IS =
  /^\W*(?:i|we|he|she|you|(?:my|our|his|her|your)\s+\p{L}+)\s|(?<!\p{L})(?:is|are|was|were|ilikuwa|i?kuwa|kulikuwa|hakuna|ha(?:wa|tu)?(?:ja|ku)\p{L}{2,}|si(?:ja|ku)\p{L}{2,})(?!\p{L})/iu;
const changing = (roots: string) =>
  new RegExp(
    String.raw`(?<!\p{L})(?:ha)?(?:${WHO}(?:li|me|na|ta|ja|ku)|ka)(?:sha|ji|ni|ku|tu|m[uw]?|wa|zi|li|ya|ki|vi|i|u){0,2}(?:${roots})\p{L}*`,
    'iu',
  );
/** "Had no escort" */
const LACKS = /(?<!\p{L})(?:no|none|hakuna|h(?:a|atu|awa|ai|azi)na)(?!\p{L})/iu;
const MOVES = changing(MONEY);
const CHANGES = changing(DEEDS);

/** What only papers, lines and orders have */
const OF_LINES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*(?:lip|dai|deni|jumla|kiasi)\p{L}*|mobile|wallet|dola|dollars?|usd|shilingi|tzs|tsh|rate|kursi?|price|paid|pays?|owe[ds]?|amounts?|
      totals?|invoices?|ankara|risiti|receipts?|vocha|vouchers?|cheques?|cheki|hundi|hela|pesa|fedha|cash|keshi|taslimu|petty|float|salio|balance|akaunti|account|benki?|bank|transfers?|uhamisho|deposits?|advances?|
      discounts?|vat|lita|lit(?:er|re)s?|mi?stari|lines?|rows?|tayari|already\s+(?:\p{L}+ed|there|in|paid|have)|nusu|half|zote|yote|(?:z|ny|m)ingine|all|everything|rest|others
    )(?!\p{L})
  `,
  'iu',
);
/** "Ya jana …", "imefika", "ni …", "hiyo ni …", "hao ni …", "ile ya fundi": it is said of a line. */
const POINTS = new RegExp(
  wrapped`
    ^\W*(?:(?:na|and|but|lakini|ila|pia|also|basi)\s+)*(?:(?:[yzlwvc]y?a|(?:ha)?(?:i|zi|li|ya|ki)(?:me|li|na|ja|ku)\p{L}{2,}|ni|iwe|ziwe|ilikuwa|zilikuwa|is|was)\s|(?:it|that|they|those|these)(?:['’]|\s))|
    (?<!\p{L})(?:h(?:ii|iyo|izi|izo|uyo|uyu|ao|awa)|ule|wale|yule|this|it|that|they|those|these|ones?)\s+(?:[yz]a|ni|of|for|from|is|are|was|were|i?likuwa|zilikuwa)\s|
    (?<!\p{L})(?:ile|zile)\s
  `,
  'iu',
);
/** "… ni parking", "… was T 103 DQC": what stands right behind it is what the line is. */
const IS_SO =
  /(?<!\p{L})(?:ni|nd[io]o|i?likuwa|zilikuwa|walikuwa|is|are|was|were|=)\s+(?:(?:[yzwlvk]a|kwa|kwenye|an?|the|of|for|on|from|at)\s+)*(T \d{3} [A-Z]{3}|\S+)/giu;
/** "Km 5", "mara 2", "3-1": nothing that a line has is counted so. */
const MEASURES =
  /(?<!\p{L})(?:km|saa|masaa|mara|siku|dakika|wiki|miezi|miaka)\s+\d+(?![\d.,])|(?<![\d.,])\d+\s*(?:km|hours?|days?|weeks?|times|years?|%)(?!\p{L})|(?<!\d)\d-\d(?!\d)/giu;
function hasSum(clause: string): boolean {
  const plated = platesIn(clause).reduce((left, plate) => left.replace(plate, ' '), clause);
  return (
    /\d/.test(withoutDays(withoutTimes(plated).replace(MEASURES, ' '))) ||
    readNamedAmounts(plated).some(({ value }) => value === null || value >= LEAST_AMOUNT)
  );
}

const namesDay = (word: string) => dayPlacesIn(word).length > 0;

/** Do a day and a town alone name lines? Anybody may speak of these. */
function namesLines(clause: string, lines: readonly SpokenLine[]): boolean {
  const isMore = (name: string) =>
    withoutDays(name)
      .split(/\s+/)
      .some((word) => word !== '' && !isTown(word));
  return platesIn(clause).length > 0 || linesNamedIn(clause, lines).some(({ name }) => isMore(name));
}

/** Does it tell or order something that a line could have? */
const isOfLines = (clause: string) =>
  asksOfLines(clause) ||
  readAnswer(clause) !== null ||
  beginsWithCommand(clause) ||
  leaves(withoutDays(clause)) ||
  clause.search(PUTS_IN) >= 0 ||
  [OF_LINES, POINTS, MOVES].some((each) => each.test(clause)) ||
  movesMoney(clause) ||
  hasSum(clause);

function isTalk(clause: string, lines: readonly SpokenLine[]): boolean {
  // "Tumeongea, hajakubali"
  if (!/\s/.test(clause) || isOfLines(clause)) return false;
  const isKnown = (word: string) =>
    platesIn(word).length > 0 || namesDay(word) || costKindIn(word) !== null || linesNamedIn(word, lines).length > 0;
  if ([...clause.matchAll(IS_SO)].some(([, word = '']) => isKnown(word))) return false;
  if (!namesLines(clause, lines)) return [TELLS, IS, FEELS].some((each) => each.test(clause));
  const mayChange = platesIn(clause).length > 1 || [MAY_CHANGE, CHANGES, LACKS].some((each) => each.test(clause));
  return (
    TELLS.test(clause) && !mayChange && !restMatters({ facts: [], rest: withoutDays(clause).replace(/\d/g, '') }, true)
  );
}

/** "Petty cash Dar since jana": it only names something. */
const isCaption = (clause: string) =>
  clause.search(PUTS_IN) < 0 &&
  ![TELLS, IS, MOVES, POINTS].some((each) => each.test(clause)) &&
  !/lip|paid|pay/i.test(clause) &&
  !asksOfLines(clause) &&
  !leaves(clause);

const CLAUSES = /(?<=[,;.!])\s+/;
const withoutEnd = (clause: string) => clause.replace(/[,;.!]+$/, '');

/**
 * "Anna kanipigia asubuhi, post zote", "foleni ya Tunduma imefika km 5": what is said of the lines that lie open, without clauses that
 * neither say what one is, was paid or shall be, nor name any for what else is said.
 */
export function withoutTalk(words: string, lines: readonly SpokenLine[]): string {
  const clauses = words.split(CLAUSES).map((clause) => (isCaption(clause) ? withoutDaysOfFile(clause, lines) : clause));
  const areTalk = clauses.map((clause) => isTalk(withoutEnd(clause), lines));
  // "Jackson yuko foleni tangu juzi, pole yake", "… ni kweli kabisa"
  const onlyFeels = (clause: string) =>
    clause.search(PUTS_IN) < 0 && clause.split(/\W+/u).every((word) => saysNothing(word) || FEELS.test(word));
  const isNothing = (clause: string, at: number) =>
    areTalk[at] || onlyFeels(withoutEnd(clause)) || (!isOfLines(withoutEnd(clause)) && !namesLines(clause, lines));
  if (areTalk.includes(true) && clauses.every(isNothing)) return '';
  // "Karatasi ya T 249 DGQ imefika, ingiza hiyo"
  const told = clauses.filter((clause, at) => !areTalk[at] || namesLines(clause, lines));
  return told.join(' ').replace(/[,;]$/, '') || words;
}
