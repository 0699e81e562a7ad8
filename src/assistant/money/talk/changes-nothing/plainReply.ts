import { hasQuestionWord } from '@/assistant/language/questionTests';
import { comesBesides } from '@/assistant/money/draft-changes/additions';
import type { Readings } from '@/assistant/money/draft-changes/moneyReadings';
import type { ReadReply } from '@/assistant/money/draft-changes/readReply';
import type { MoneyKind } from '@/assistant/money/moneyKind';
import { hasFacts, isRemark } from '@/assistant/money/talk/clauses/clauseFacts';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import type { Open } from '@/assistant/money/talk/heldDrafts';
import { asNote } from '@/assistant/money/talk/names-notes/notedReply';
import { deniesMoney, saysWrong } from '@/assistant/money/talk/names-notes/wrongFields';
import { isNumber, moneyTokens } from '@/assistant/reading/amounts-days/moneyTokens';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { withoutTimes } from '@/assistant/reading/amounts-days/timesOfDay';
import { withoutLeaving } from '@/assistant/reading/left-out/leavesOut';
import { movesMoney } from '@/assistant/reading/moneyVerbs';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { isOrdinaryWord } from '@/assistant/reading/ordinaryWords';
import { tellsDeed } from '@/assistant/reading/words-left/wordAccount';
import { leavesItBe } from '@/assistant/reading/yes-no/leavesItBe';
import { isPolite, putsOff, readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { readRequest } from '@/assistant/requests/readRequest';
import type { Turn } from '@/assistant/turn/turn';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';

/** "Let me check with the bank first" names it only as the one to ask. */
const CHECKS_FIRST = /^let me\s+(?:first\s+)?(?:check|ask|confirm|verify|see|call)\s[^\d]*$/i;
/** "No wait, it was for toner" */
const IT_WAS = /^(?:it (?:was|is)|it['’]?s|ilikuwa|ni|i meant?|(?:nili|na)maanisha)\s/i;
/** "Hold on, 4.4", but not "subiri dakika 5" */
const hasFigures = (clause: string) => moneyTokens(withoutTimes(clause)).some(isNumber);
/** "Subiri, ya Dar", "hold on, Zawadi", but not "sec, simu": whom it names may be meant instead. */
const NAMES_ONLY = /^(?:(?:[yzwl]a|kwa|kwenye|(?:ku)?toka|from|to)\s+\p{L}+|\p{Lu}\p{L}+)(?:\s+\p{L}+)?\W*$/u;
export const mayName = (clause: string) =>
  NAMES_ONLY.test(clause) &&
  !isPolite(clause) &&
  readOpening(clause).says === null &&
  !clause.split(/\s+/).some((word) => isOrdinaryWord(word) || tellsDeed(word));

/** "Kama sms inavyosema", "as the slip says": it is what was shown. */
const AS_SAID =
  /[\s,]*\b(?:kama\s+(?:\p{L}+\s+){0,2}\p{L}*vyo\p{L}*|as\s+(?:the\s+)?\p{L}+\s+(?:says?|shows?))(?!\p{L})/giu;
const AS_OTHER = /(?<!\p{L})(?:kama|as)(?!\p{L})/iu;
/** "Rekodi hiyo ya Mkuki": whoever orders what is shown agrees. */
const ORDERS_IT = new RegExp(
  wrapped`
    ^(?:
      (?:tu|u)?(?:i|zi)?(?:rekodi|ingiz[ae]|hamish[ae]|tum[ae]|lip[ae]|wek[ae]|fany[ae]|andik[ae]|endele[ae])|
      record|book|post|save|send|pay|go on|go ahead
    )(?!\p{L})|\s(?:u|tu)?(?:i|zi)(?:rekodi|ingize|hamishe|tume|lipe|weke|andike)(?:\s+tu)?$
  `,
  'iu',
);

/** "Hiyo ya T 381 DZB", "the one of 28 December" */
const POINTS_AT_IT =
  /^(?:(?:hiyo|hii|hizo|hizi|hilo|ile|that|this|the(?=\s+one))(?:\s+one)?\s+)(?=(?:[yzl]a|of|for)\s)/i;

/** "Ni matumizi yake mwenyewe", "it's her own expense": of whoever is shown */
const THEIRS = /(?<!\p{L}|(?:siy?o|si|not)\s)(?:(?:[ywzl]|ch)a(?:ke|o)|m?wenyewe|her|his|their|own)(?!\p{L})/giu;

/** "Hiyo ya tarehe 28" is the cost of that day, whenever it is paid. */
function pointsAtRecordOf(said: string, draft: JsonRecord): boolean {
  const [place, another] = dayPlacesIn(said);
  if (!place || another) return false;
  const isOnlyDay = /^(?:[yzl]a|of|for)$/i.test(`${said.slice(0, place.from)}${said.slice(place.to)}`.trim());
  const hasDay = (record: unknown) => isJsonRecord(record) && Object.values(record).includes(place.day);
  return isOnlyDay && Object.values(draft).some(hasDay);
}

/** "Kila kitu kiko sawa", "looks fine to me", "umepatia" */
const ALL_RIGHT = new RegExp(
  wrapped`
    ^(?:(?:now|sasa|naona)\s+)?(?:(?:kila kitu|yote|everything|all|it|that)\s+)?
    (?:(?:(?:ki|ya|i|u)(?:ko|po)|ni|is|['’]s|looks?|seems)\s+)*
    (?:sawa|sahihi|vizuri|fine|ok|right|correct|good|complete|perfect|kamili|imekamilika|umepatia)
    (?:\s+(?:to me|kwangu|kabisa))?[\s.!]*$
  `,
  'i',
);

/** "Nimerudi ndio endelea", "Mpaka Clearing Agents ndiyo" */
const YES_NEXT = /(?<=\p{L})\s+(?=(?:ndiy?o|yes)(?!\p{L})|(?:sawa|ok|endelea)\W*$)/giu;
/** What agrees at the end of a clause is one of its own. */
function withYesApart(clause: string): readonly string[] {
  const at = [...clause.matchAll(YES_NEXT)].find(({ index }) => readAnswer(clause.slice(index)) === 'yes')?.index;
  return at === undefined ? [clause] : [clause.slice(0, at), clause.slice(at).trim()];
}

const ONLY_NO = /^(?:hapana|no|nope|nah)$/i;
const THANKS = /^(?:asante\p{L}*|ahsante\p{L}*|(?:ni|tu)?nashukuru|shukrani|thanks?|thank you)(?!\p{L})/iu;
/** "Leo nina kazi nyingi": whoever speaks of himself. What others have done may end it: "boss amekataa". */
const TELLS_OF_US =
  /(?<!\p{L})(?:(?:ni|tu)(?:me(?!sha)|li|na)\p{L}{0,12}|(?:ni|tu)[kp]o|i['’]?(?:m|ve)|we['’](?:re|ve)|(?:i|we)\s+(?:am|are|have|was|were)|ready)(?!\p{L})/iu;
/** "Imeonekana", "madereva wamekwama", but not "yote" */
const TELLS = /(?<!\p{L})(?:ni|tu|a|wa|i|zi|ya|li|ki|vi)(?:me|li|na)\p{L}{2,}/iu;
/** "Wamemaliza", "wamelipa yote" */
const OF_ALL = /maliz|(?<!\p{L})(?:[yzl]ote|all|both|full|rest)(?!\p{L})/iu;
const TAKES_BACK = /badil|geuz|kose|pung|ongez|chang|amu|ach|ghairi|ahiri|kata|decid|cancel/i;

const isChat = (clause: string) =>
  THANKS.test(clause) ||
  (TELLS_OF_US.test(clause) &&
    !movesMoney(clause) &&
    !saysWrong(clause) &&
    !TAKES_BACK.test(clause) &&
    !moneyTokens(clause).some(isNumber));

/** "Sijui", "sidhani" */
const DOUBTS = /(?<!\p{L})si(?!si)\p{L}{2,}i(?!\p{L})/iu;
/** "Back", "haya tayari", "here now": it speaks of nothing at all. */
function saysNothing(clause: string): boolean {
  const { says, left, names, currency } = readRequest(clause);
  const isOfSomething = [...says].some((said) => said !== 'that') || left.length + names.length > 0;
  const isOpen = [DOUBTS, OF_ALL].some((test) => test.test(clause)) || comesBesides(clause);
  return !isOfSomething && !currency && !isOpen && !moneyTokens(clause).some(isNumber);
}

/** "Hundi imerudi", "it bounced": no money has come. */
const CAME_BACK =
  /(?<!\p{L})(?:(?:i|zi|ya|wa|a)(?:me|li)(?:sha)?(?:rud|katali|kata[al]|shind)\p{L}*|bounced?|returned|rejected|failed|dishonou?red)(?!\p{L})/iu;
/** "Ndio, hundi imerudi", "ndio, boss amekataa": no yes is left of it. */
export const undoesYes = (clause: string) => CAME_BACK.test(clause) || TAKES_BACK.test(clause);

/** "Ndio, ila hundi imerudi" takes the yes back. */
const RESTRICTS = /(?<!\p{L})(?:ila|lakini|isipokuwa|but|however|except|unless|kama|if|bado|yet)(?!\p{L})/iu;
/** "Ndio ingiza tu, hundi zao huwa hazirudi": behind a yes, whatever is told of people and things, and orders nothing */
const isTalk = (clause: string) =>
  !RESTRICTS.test(clause) &&
  !movesMoney(clause) &&
  !OF_ALL.test(clause) &&
  !saysWrong(clause) &&
  !TAKES_BACK.test(clause) &&
  !DOUBTS.test(clause) &&
  !comesBesides(clause) &&
  clause.split(' ').length > 2;

const wordsOf = (value: unknown) =>
  fieldText(value)
    .toLowerCase()
    .split(/[^\p{L}\d]+/u);

/** They are looked up anew. */
const IS_LOOKED_UP = /(?:Id|Number|Label)$/;

/** Does a reply leave each field as it was? "Mkuki" is the one whom the draft has in that place. */
function isNamedBy(said: JsonRecord, draft: JsonRecord): boolean {
  return Object.keys({ ...said, ...draft }).every((field) => {
    const [value, before] = [said[field], draft[field]];
    if (isSameData(value, before) || (isEmpty(value) && (isEmpty(before) || IS_LOOKED_UP.test(field)))) return true;
    // "Ya Dar hiyo" has only words that the summary has: they are no new note.
    return (value && IS_NOTE.test(field)) || isPartOf(value, before) || (isEmpty(before) && isToldOf(value, draft));
  });
}

/** A cost that is paid has its truck and its supplier itself. */
const isToldOf = (value: unknown, draft: JsonRecord) =>
  Object.values(draft).some(
    (record) => isJsonRecord(record) && Object.values(record).some((each) => isPartOf(value, each)),
  );
const IS_NOTE = /^(?:notes?|description)$/;

/** "Agnes", where the draft has Agnes Maro */
function isPartOf(value: unknown, before: unknown): boolean {
  const isText = typeof value === 'string' && typeof before === 'string';
  return isText && value !== '' && wordsOf(value).every((word) => wordsOf(before).includes(word));
}

/** Whoever is named again by a part of his name stays who he was: nobody has to be asked which one is meant. */
export function withSameNames<Draft extends JsonRecord>(said: Draft, draft: Draft): Draft {
  const isShort = (field: string) => said[field] !== draft[field] && isPartOf(said[field], draft[field]);
  const labels = Object.keys(said).filter((field) => /Label$/.test(field) && isShort(field));
  const same = labels.flatMap((label) => [label, label.replace(/Label$/, 'Id')].map((field) => [field, draft[field]]));
  return { ...said, ...Object.fromEntries(same) };
}
const isEmpty = (value: unknown) => !value || (Array.isArray(value) && value.length === 0);

export const holdsSeveral = ({ draft, slips }: Open<JsonRecord>) =>
  [...Object.values(draft), slips].some((value) => Array.isArray(value) && value.length > 1);
/** "Hiyo ya T 381 DZB", where two trucks are paid for: the other one may not be meant. */
function namesSomeOf(said: string, draft: JsonRecord): boolean {
  const named = platesIn(said).length + invoiceRefsIn(said).length;
  return named > 0 && Object.values(draft).some((value) => Array.isArray(value) && value.length > named);
}

/** Nothing is asked: the summary went by when a reply wasn't understood. */
const mayBringBack = ({ asked, proposed, ways = [], namesakes = [] }: Open<JsonRecord>) =>
  !asked && !proposed && ways.length + namesakes.length === 0;

/** "Ndio lipa zote", of several: all that are shown. */
const ALL_SHOWN = /(?<!\p{L})(?:(?:hizo|hizi|all|them)\s+)?(?:zote|yote|wote|all|both)(?:\s+of them)?\W*$/iu;

/** What a reply says to a summary, where nothing in it may change that. */
type PlainReply = 'yes' | 'wait' | 'remark';

/** `words` are those of the user. */
export type ReadPlainReply<Draft> = (open: Open<Draft>, turn: Turn, words: string) => Promise<PlainReply | null>;

export function plainReplyReader<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  readings: Readings<Draft>,
  readReply: (draft: Draft, turn: Turn) => Promise<ReadReply<Draft>>,
): ReadPlainReply<Draft> {
  /** It holds only what the draft has, and each in its place. */
  async function repeats(clause: string, draft: Draft, turn: Turn): Promise<boolean> {
    const said = clause
      .replace(ORDERS_IT, '')
      .replace(POINTS_AT_IT, '')
      .replace(THEIRS, ' ')
      .replace(/\btop[ -]up\b/gi, 'topup')
      .trim();
    if (POINTS_AT_IT.test(clause) && pointsAtRecordOf(said, draft)) return true;
    // "Ndio, dola", "rekodi kama transfer": another money, or another kind of it.
    const money = draft.amountUsd || draft.currency === 'USD' ? 'USD' : 'TZS';
    // "Lipa na hiyo pia" is about another one.
    if (namesSomeOf(said, draft)) return false;
    if (comesBesides(said) || AS_OTHER.test(said) || currenciesIn(said).some((each) => each !== money)) return false;
    if (!readings.knows(kind.besides?.(said, draft) ?? said, draft)) return false;
    const { merged } = await readReply(draft, { ...turn, words: said, text: said });
    if (isNamedBy(merged, draft)) return true;
    const found = await kind.resolve(merged, { ...turn, words: '', text: '' });
    return found !== null && found.errors.length === 0 && isNamedBy(found.draft, draft);
  }

  return async (open, turn, words) => {
    const { draft, isWaiting } = open;
    if (!kind.frames || !words || hasQuestionWord(words)) return null;
    if (readAnswer(words) === 'yes' || (await kind.own?.(draft, turn))) return null;
    if (readAnswer(words) === null && leavesItBe(words)) return 'wait';
    const all = clausesOf(words.replace(AS_SAID, '')).flatMap(withYesApart);
    // "Hapana, Saidi alete risiti kwanza" is a no that waits.
    const saysWait = readAnswer(words) !== 'no' && all.some(putsOff);
    const clauses = saysWait ? all.filter((clause) => !ONLY_NO.test(clause)) : all;
    if (clauses.some(putsOff)) {
      if (clauses.some((clause) => IT_WAS.test(readOpening(clause).rest))) return null;
      // "0382 itoe, bado hawajailipa": whoever leaves something out doesn't only wait.
      if (clauses.some((clause) => !putsOff(clause) && withoutLeaving(clause) !== clause)) return null;
      // "For salaries. No wait, for fuel"
      if (clauses.some((clause) => !putsOff(clause) && (mayName(clause) || asNote(clause, open) !== null))) return null;
      const facts = await Promise.all(
        clauses
          .filter((clause) => !CHECKS_FIRST.test(clause))
          .map((clause) => hasFigures(readOpening(clause).rest) || hasFacts(clause, draft, turn)),
      );
      return facts.includes(true) ? null : 'wait';
    }
    // Behind another reply, or one that wasn't understood, a yes only brings the summary back.
    const isShown = isWaiting || mayBringBack(open);
    if (!isShown || deniesMoney(words)) return null;
    const isDenied = /^(?:hapana|no)(?!\p{L})/iu.test(words);
    let said: PlainReply | null = null;
    let [isPlain, isOnlyChat, isAgreed] = [true, true, false];
    for (const clause of clauses) {
      const { says, rest: typed } = readOpening(clause);
      const rest = says === 'yes' && holdsSeveral(open) ? typed.replace(ALL_SHOWN, '') : typed;
      const isYes = readAnswer(clause) === 'yes' || ALL_RIGHT.test(clause);
      if (isYes || (await repeats(rest, draft, turn))) {
        if (isYes || says === 'yes' || ORDERS_IT.test(rest)) [said, isAgreed] = ['yes', true];
        else if (isDenied) return null;
        continue;
      }
      // "Alinunua godoro" says what for.
      const mayChange = (isDenied && !isAgreed) || CAME_BACK.test(rest) || asNote(rest, open) !== null;
      isOnlyChat &&= isChat(rest);
      const isEmpty = isChat(rest) || saysNothing(rest);
      const isTold =
        isEmpty ||
        (TELLS.test(rest) && !movesMoney(rest) && !OF_ALL.test(rest)) ||
        (isAgreed && !RESTRICTS.test(words) && isTalk(rest));
      if (mayChange || !isTold || !(await isRemark(rest, draft, turn))) return null;
      isPlain &&= isEmpty;
      // What stands behind the yes may take it back: the summary comes first.
      said = 'remark';
    }
    if (!isWaiting) return isAgreed ? 'remark' : null;
    // "Imeonekana, ndio": it may say something of the money.
    return isPlain && (isAgreed || isOnlyChat) ? said : isAgreed ? 'remark' : null;
  };
}
