import { hasQuestionWord } from '@/assistant/language/questionTests';
import { LABELS } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { readMessage } from '@/assistant/requests/readMessage';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import type { Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { ordersSomewhere } from './asksNothing';

const OPENING =
  /^(?:(?:ok(?:ay)?|sawa|oh|o+h+|a+h+|ha+|haha\w*|h+m+|well|right|alright|then|so|and|but|yes|yeah|yep|nope|no(?=[,.!])|anyway|thanks|omg|lol|man|damn)\b\W*)+/i;
const BEHIND =
  /(?:\W+(?:then|though|tho|lol|haha\w*|bro|man|boss|mate|again|already|today|too|thanks|indeed|anyway))+\W*$/i;

/** "They never pay on time", "that truck drinks like a fish", "theres two of them": the subject first, then its verb. */
const IS_STATEMENT = new RegExp(
  wrapped`
    ^(?:
      (?:im|ive|its|hes|shes|theyre|theyve|thats|theres|somethings)\s+[\p{L}\d]|
      (?:i|we|he|she|it|they|somebody|someone|something|nothing|everything)\s+\p{L}{2,}(?:s|ed)\b|
      (?:i|we|he|she|it|they|that|this|there|nobody|no ?one|somebody|someone|everybody|everyone|something|nothing|everything)
      (?:['’](?:s|m|re|ve|ll|d)\b|\s+
      (?:am|is|are|was|were|has|have|had|do|does|did|will|would|can|could|should|must|may|might|not|never|always|still|just|only|\p{L}+n['’]?t)\b)|
      (?:i|we|he|she|they|nobody|no ?one|everybody|everyone)\s+\p{L}{2,}|
      (?:those|these)\s+(?:guys|people|men|boys|folks)\s+\p{L}+|mine\s+(?:is|was)\b|
      (?:those|these|that|this|the|my|our|his|her|their|some)\s+\p{L}+\s+
      (?:is|are|was|were|has|have|will|should|must|can|never|always|just|keeps?|needs?|looks?|drinks?|costs?|\p{L}+n['’]t)\b|
      \p{L}+\s+(?:keeps?\s+\p{L}+ing|(?:is|are)\s+(?:so|too|very|always|never|quick|slow|good|great|bad|picky|expensive|cheap|\p{L}+ly)\b|(?:will|would|works?|loves?|hates?|knows?|needs?)\s+\p{L}+)|
      you['’]?re\s+(?:an?|the|so|great|right|welcome|good)\b
    )
  `,
  'iu',
);
/** "Doesn't surprise me", "fair enough", "told you so", "no need to chase them": it leaves out its subject. */
const IS_VIEW = new RegExp(
  wrapped`
    ^(?:
      (?:does|did|ca|could|wo|would|should|is|was)n['’]?t\s+(?!(?:i|we|you|he|she|it|they|that|this|those|these|there|the|any|all|our|my)\b)\p{L}+|
      (?:makes|looks|seems|sounds|feels|serves|thought|told|knew|figured|guess|hope|hopefully|bet|gotta|gonna|glad|see you|talk (?:later|soon|tomorrow)|wish (?:i|we)|moving on|have a (?:good|nice|great))\b|
      what an?\s+\p{L}+$|(?:that|this|it)(?:['’]?s| is| was| should be| should do| will do)(?: for)? (?:all|it|enough|that|settled|done|fine|today)\b|
      (?:as|like)\s+(?:expected|usual|always|i\s+\p{L}+|we\s+\p{L}+)|
      no\s+(?:surprises?|wonder|problem|need|worries|rush|big deal|idea|comment|doubt|harm)\b|
      not\s+(?:my|again|surprising|surprised|really|ideal|too bad|an?\s+(?:problem|surprise|issue|big deal))\b|
      (?:that|way|far)\s+too\s+\p{L}+|too bad\b|my bad\b|fair enough\b|at least\s+(?:it|they|he|she|we|that|this|not)\b|
      plenty of time\b|one less\b|same here\b|you['’]?re\s
    )
  `,
  'iu',
);
/** "Good driver that one", but "good ones only" */
const LIKES =
  /^(?:good|great|nice|bad|poor|lucky|better|fine|typical|perfect|brilliant|interesting|happy|sad)\b(?!.*\bonly\b)/i;
const SOUND =
  /^(?:ouch|oops|yikes|gosh|wow|whoa|phew|ugh|argh|jeez|damn|omg|lol|ha(?:ha)*|sweet|bummer|bye|bye bye|cheers|congrats|amen|exactly|agreed|understood|noted|cool|great|typical|hooray|yay|meh|ok|okay|thanks?|thank you|whatever|never ?mind|enough|impressive|unbelievable|incredible|finally)$/i;
/** Whoever wants, misses or corrects something waits for more than a short word. */
const WANTS = new RegExp(
  wrapped`
    \b(?:(?:i|we)\s+(?:(?:also|just|only|still|really)\s+)?(?:need|want)|wants? to (?:know|see|have|hear)|wanted|like to|['’]d like|looking for|trying to|mean|meant|said|ask(?:s|ed|ing)? (?:for|if|about|who|what|when|where|how)|wonder\w*|see (?:any|no)|
    (?:ca|did|do|does|could)n['’]?t (?:see|find|show|include|match|add up|have)|missing|forgot|(?<!\b(?:mine|i) was )wrong|incorrect|mistake|should (?:be|have|show)|
    (?:not|isn['’]?t|can['’]?t be) (?:right|true|correct|that|what|the)|remind|please|pls|kindly|instead|except|without|only (?:the|those))\b
  `,
  'i',
);
const namesNothing = ({ names, plates, numbers }: ReadRequest) =>
  plates.length + numbers.length === 0 &&
  names.every(({ meant }) => meant.every(({ kind }) => kind === 'employee' || kind === 'driver'));

const bare = (clause: string) => clause.replace(OPENING, '').replace(BEHIND, '').trim();
const clausesIn = (words: string) =>
  words
    .split(/[,.;!]+\s*|\s+(?=(?:and|but)\s+(?:i|we|he|she|it|they|that)\b)/i)
    .map(bare)
    .filter((clause) => clause !== '');
const isView = (clause: string) => SOUND.test(clause) || IS_VIEW.test(clause);
/** "Which are monthly" */
const ASKS = /^(?:wh(?:ich|o|om|ose|at|ere|en|y)|how|is|are|was|were|do|does|did|has|have|can|could|will|would)\b/i;
const isTold = (clause: string) =>
  isView(clause) || (!ASKS.test(clause) && (LIKES.test(clause) || IS_STATEMENT.test(clause)));
/** "Great show me the others", but "she sent it": behind whoever did it, a verb orders nothing. */
const orders = (clause: string) => !isView(clause) && !IS_STATEMENT.test(clause) && ordersSomewhere(clause);
/** "Not even one? Good" */
const ECHO =
  /^\W*(?:not (?:even|a|one)|really|seriously|huh|that (?:much|many)|so (?:much|many|few)|only)\b[^?]{0,20}\?+\s*(?=\p{L})/iu;

/** "They never pay on time", "doesn't surprise me", "ouch": English tells by the order of its words that nothing is asked. */
function isEnglishRemark(read: ReadRequest): boolean {
  const words = read.words.replace(ECHO, '');
  if (/[?]|\d{4}/.test(words) || WANTS.test(words) || !namesNothing(read)) return false;
  const clauses = clausesIn(words);
  return clauses.length > 0 && clauses.every((clause) => isTold(clause) && !orders(clause));
}

/** What it speaks of is no subject of the records. */
const OF_VIEWS: readonly Meaning[] = [
  ...LABELS,
  ...([
    'that',
    'most',
    'least',
    'other',
    'others',
    'changed',
    'call',
    'staff',
    'goingTo',
    'underWay',
    'standing',
    'howLong',
    'longest',
    'late',
    'payHabit',
  ] as const),
];
const saysOnlyViews = (clause: string) => [...readRequest(clause).says].every((said) => OF_VIEWS.includes(said));
/** Before anybody has looked into the records: "those are closed" may still choose among them. */
export const isOnlyView = (read: ReadRequest): boolean =>
  isEnglishRemark(read) &&
  clausesIn(read.words.replace(ECHO, '')).every(
    (clause) => isView(clause) || (read.periods.length === 0 && saysOnlyViews(clause)),
  );

/** "Wanajitahidi hao", "hii ni balaa", "watu wasumbufu sana", "these guys never stop": a whole sentence, and no half question. */
const IS_SENTENCE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|tu|a|wa|i|zi|li|ya|ki|vi|ku)(?:me|ta(?!ka[yzl]?y?o)|ki|(?:li|na)(?![yzl]o|ye|[cv]h?yo|o(?![mn])))\p{L}{3,}|na(?!mba|fasi|kala|uli|ne|ni|mna)\p{L}{4,}[ai]|
      ha(?:tu|wa|i|zi|li|ya|ku|ta)\p{L}{3,}|(?:ni|si|ndi[yo]o|ndo|hakuna|hamna|inabidi|lazima)\s+(?![ywzlv]a\s)\p{L}{3,}|
      (?<=^\W*|[,.;!]\s*|\b(?:so|but|and|because)\s+)(?:i|we|they|he|she|it|this|that|these|those)(?:['’]\p{L}+|\s+\p{L}+)\s+\p{L}+
    )|
    \s(?:sana|kweli|kabisa|mno|aisee|jamani|haha\p{L}*|basi|pamoja)\W*$|^\W*(?:m+h*|h+m+|[aeou]+h+)\W*$
  `,
  'iu',
);
const BEGINS_AS_PART = /^\W*(?:[ywzl]a|na|kwa|and|of|for|about)\s/i;
/** Whoever wants or doubts something waits for more than a short word. */
const WANTS_OR_DOUBTS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:na|nina|tuna|ni|tu|u|ku)(?:na|me|li|nge)?(?:m|wa|i|zi|ya|li)?(?:tak|hitaj|omb|uliz|tafut|sahau|maanish|pend(?=\p{L}*\s+ku)|pat|ju)\p{L}*|
      u(?:ki|ta|na|me)?ni\p{L}{2,}|ni\p{L}{2,}(?:she|pe|tie|lee)|hu(?:ja|ku)\p{L}+|ume\p{L}+|
      (?:si|sio|siyo|not)\s+(?:kweli|sahihi|hivyo|hi[yz]o|right|true|that)|zaidi\s+ya|wrong|want|need|wonder|please|tafadhali|hebu
    )(?!\p{L})
  `,
  'iu',
);
/**
 * "Kichwa kinauma", "hawa nao wanatubana": what nobody has understood, and is a sentence that asks, orders and names nothing,
 * is only told. It goes to no server.
 */
export async function isOnlyTold(turn: Turn): Promise<boolean> {
  const { words } = turn;
  const read = await readMessage(turn);
  if (isEnglishRemark(read)) return true;
  const mayAsk = /[?\d]/.test(words) || hasQuestionWord(words) || WANTS_OR_DOUBTS.test(words) || ordersSomewhere(words);
  if (mayAsk || !IS_SENTENCE.test(words) || BEGINS_AS_PART.test(words)) return false;
  return namesNothing(read) && read.periods.length === 0 && [...read.says].every((said) => OF_VIEWS.includes(said));
}
