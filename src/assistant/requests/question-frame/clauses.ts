import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { isPolite } from '@/assistant/reading/yes-no/readAnswer';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import type { KnownName } from '@/records/matching/mentions';
import { beginsWithVerb } from '../../language/commandWords';
import type { Meaning } from '../meanings';
import { type ReadRequest, readRequest } from '../readRequest';

/** No question is answered at this cost. */
export const OUT = 3;

/** A part of a message that may ask something by itself. */
export interface Clause {
  readonly from: number;
  readonly to: number;
  /** "Maana …", "ili …": it says why somebody asks. */
  readonly isReason: boolean;
}

const STOPS = /(?<=[.;!?\n])\s+|(?<=[,:])\s+|\s+(?=[–—-]\s)/g;
const BECAUSE =
  '(?:maa?na|ili|kwa ?sababu(?! ya\\b(?! ku))|kwani|kwa kuwa|kwa vile|because|so that|so (?:i|we)(?! (?:need|want|would like)\\b)|before (?:i|we|he|she|they)|kabla (?:\\w+ )?(?:si|ha\\w*)ja\\w+)\\b';
/** "Kabla ya mkutano", "for the auditor": what it is needed for, but no day. */
const PURPOSE = `(?:(?:kabla|baada) ya|kwa ajili ya|before (?:my|our|the|his|her)|after (?:my|our|the|all)|for (?:my|our|the|a|his|her) (?:meeting|boss|auditors?|bank|report|file|records?))(?!\\s+(?:end|start|beginning|month|week|year|deadline|mwisho|mwaka|miezi|tarehe|mwezi|wiki|siku|saa|\\d|${MONTHS}))\\b`;
/** "… niprint nibandike ofisini", but "nitumie", "nione" and "nipe" want something of whoever is asked. */
const SO_THAT_I =
  '(?<!\\b(?:(?:na|nina|tuna)(?:omba|taka|hitaji)|ningependa|hebu|ngoja|acha)\\s+)ni(?!(?:one|jue|pe|pate|we)\\b)(?:[a-z]{2,}(?<!i|e|sh|[eou]z|liz)e|print|copy|share|forward|post)\\b';
/** "Nataka kumlipa", but "nataka kujua"; "niwajibu wateja" */
const WANTS =
  'ni(?:anzish|tengenez|fungu)\\w*e (?:ka)?group\\b|ni(?:m|wa)[a-z]{2,}[eiu]\\b|(?:na|tuna|nina)taka ku(?:m|wa)?(?:pa|lip|pig|pang|jib|elez|ongel|andik|pelek|tum|fany|nunu)';
/** "… mishahara inakaribia": what soon has to be paid is why somebody asks. */
const COMES_NEAR = '(?!(?:gani|zipi|ipi|yapi)\\b)[a-z]+ (?:i|u|zi|ya|li)nakaribia\\W*$';
const reasons = (...forms: readonly string[]) => ({
  begin: new RegExp(`\\s+(?=(?:${forms.join('|')}))`, 'gi'),
  is: new RegExp(`^\\W*(?:${forms.join('|')})`, 'i'),
});
/** "…, i think repairs went up a lot" */
const GUESSES =
  '(?<=(?:^|,)\\s*)(?:(?:but |na |and )?(?:i (?:think|feel|guess|believe|suspect)|it (?:seems|looks)|nadhani|nahisi|nafikiri|naona kama)\\b(?!\\s+(?:[ywzl]a|cha|ni|it|ile|the one|that)\\b))';
const REASONS = reasons(BECAUSE, WANTS, SO_THAT_I, COMES_NEAR, GUESSES);
const WITH_PURPOSES = reasons(BECAUSE, WANTS, SO_THAT_I, COMES_NEAR, GUESSES, PURPOSE);
/** "Zimetoka ngapi, na kwa kazi gani?": it asks no second question, but what each row of the first is for. "Kwa nini" is why. */
export const OF_EACH_ROW =
  '(?:kwa\\s+(?!nini\\b)(?:[a-z]+\\s+){0,2}(?:gani|nani|nini|[iz]+pi|yapi)|for\\s+(?:what|which|whom))';
const JOINTS = new RegExp(
  wrapped`
    (?<=\b(?:kujua|kwamba|to know))\s+|
    (?<!\bpamoja|[a-z]kuwa)\s+(?=
      (?:
        (?:pamoja\s+)?na(?!\s+(?:nani(?!\s+a(?:na|li|me)(?!ye|o)[a-z]{3,})|kurudi|${OF_EACH_ROW})\b)|together with|as well as|and(?!\s+${OF_EACH_ROW}\b)|je|hebu|naomba|lakini|ila|but|halafu|
        alafu|kisha|(?:ni|tu)(?:one|jue)|then|so (?:i|we) (?:need|want|would like)|
        (?:(?:kwa hiyo|hivyo|basi|sasa|so) )?(?:nipe|niambie|nionyeshe)|
        (?:kwa hiyo|hivyo|basi|sasa|so) na(?:taka|omba|hitaji)|please|can you|could you|i (?:need|want|would like) to|
        ninachotaka
      )\b
    )
  `,
  'gi',
);
const MOST_CLAUSES = 9;

/**
 * Where a message may be cut: at its stops and reasons, and, if it has few of these, also where it joins its parts. What
 * something is needed for may be sought in the records, and is cut off only `freely`.
 */
export function clausesIn(words: string, isFreely: boolean): readonly Clause[] {
  const why = isFreely ? WITH_PURPOSES : REASONS;
  const cutAt = (...forms: readonly RegExp[]) => {
    const cuts = forms.flatMap((form) =>
      [...words.matchAll(form)].map(({ 0: gap, index }) => ({ end: index, start: index + gap.length })),
    );
    const inOrder = cuts.sort((a, b) => a.start - b.start).filter(({ start }, at, all) => start !== all[at - 1]?.start);
    return [{ end: 0, start: 0 }, ...inOrder].map(({ start }, at): Clause => {
      const to = inOrder[at]?.end ?? words.length;
      return { from: start, to, isReason: why.is.test(words.slice(start, to)) };
    });
  };
  const all = cutAt(STOPS, why.begin, JOINTS);
  return all.length <= MOST_CLAUSES ? all : cutAt(STOPS, why.begin);
}

const ASKS: readonly Meaning[] = ['count', 'amount', 'which', 'who', 'where', 'when', 'howLong'];
/** They only say that somebody is spoken of. */
const SAYS_LITTLE: readonly Meaning[] = ['that', 'or'];

/** "Nitafutie methali" wants something, and tells nothing. */
const ASKS_HOW = /^\W*(?:how|what|why|jinsi ya|namna ya|u?nitafutie)\b/i;

export const asks = ({ says, words }: ReadRequest) =>
  ASKS.some((said) => says.has(said)) || words.includes('?') || beginsWithVerb(words) || ASKS_HOW.test(words);

/** "Nimekaa na meneja", "the boss wants to know", "gari limeharibika": somebody or something did it, or does. "Nitafutie" wishes it. */
const TELLS = new RegExp(
  wrapped`
    (?<!\p{L})(?!(?:mkataba|kampuni|taarifa|nafasi|karatasi|taratibu|kawaida|nakala|kanuni|tabia)(?!\p{L}))(?:
      siku(?!kuu|moja)\p{L}{3,}a|ha(?!bari|tari|lali)\p{L}{4,}i|niki\p{L}{3,}|
      (?:ni|a|tu|wa)(?:me|li|na|ta|ka)\p{L}{2}a|
      (?:ha|si)?(?:ni|u|a|tu|m|wa|i|zi|li|ya)?(?:me|mesha|li|na|ta(?!\p{L}+e(?!\p{L}))|ja|ka|nge)
      (?!y[oe]\p{L}|o(?:wa|tu|[ldpvz])\p{L}{2}|cho|vyo|po(?!te)|zo|lo\p{L}|ko|mo)\p{L}{3,}[aeiu]|
      (?:i|we|he|she|they|it|there)(?:['’](?:m|re|s|ve|ll))?\s+\p{L}+|
      (?:
        (?:yu|wa|ni|tu)[kp]o|nina|tuna|sina|hatuna|na(?:to|uz|on)a|wana tabia|ana tabia|sikuwa|is|are|was|were|has|
        have|had|said|says|saying|told|called|phoned|claims?|complains|promised|wants?|needs?|think|heard|keeps?|
        kept
      )
    )(?!\p{L})
  `,
  'iu',
);

export const tellsSomething = (words: string) => TELLS.test(words);

const ENDS_IN_RELATIVE = /(?<!\p{L})amba\p{L}+\s+\p{L}+\W*$/iu;
export const endsInRelative = (words: string) => ENDS_IN_RELATIVE.test(words);

/** "I need every invoice that …": nobody only tells that. */
export const NEEDS =
  /(?<!\p{L})(?:(?:i|we) (?:need|want|would like)(?! to\b)|(?:na|nina|tuna|ni|tu)(?:taka|omba|hitaji)(?! ku)|u?ni(?:pe|patie|tumie|onyeshe|letee))(?!\p{L})/iu;

/** "Orodha ya suppliers tuliowalipa, …" */
const LISTS = /^\W*(?:(?:an?|the)\s+)?(?:orodha|lista?)\s+(?:[ywz]a|of)\s/iu;

const SOMEBODY_NEEDS = /(?<!\p{L})(?:(?:a|wa)na(?:taka|hitaji|omba)|needs?|wants?)(?!\s+(?:ku|to\s))(?!\p{L})/iu;

/** "Sio za Twiga": it changes what is asked. */
const CHANGES =
  /\b(?:bila|without|isipokuwa|ispokuwa|except|excluding|kasoro|minus|ukitoa|ukiacha|sio|siyo|not|badala|instead|au|or)\b/i;

/** "…, not what they owe": it only says what isn't asked. */
export function isNotAsked({ words, names, plates, numbers, periods }: ReadRequest): boolean {
  const isOfRecords = names.length + plates.length + numbers.length + periods.length > 0;
  return /^\W*(?:and\s+|na\s+)?(?:not(?!\s+(?:yet\s+|been\s+)*\w+ed\b)|sio|siyo|wala)\b/i.test(words) && !isOfRecords;
}

/** "… lakini bado wanadaiwa", "and are still open": it chooses among those before it, and asks nothing of its own. */
const CHOOSES_AMONG = new RegExp(
  wrapped`
    ^\W*(?:
      (?:lakini|ila|but)\s+(?!(?:ni|si|tu|hatu|i\b|we\b))|
      (?:na|and)\s+(?:pia\s+|also\s+)?
      (?:(?:bado|still|are|is|have|has|haven\S*|hasn\S*)\b|(?:ha)?(?:a|wa|i|zi|li|ya|yu)(?:me|ja|ko|po)\p{L}*)
    )
  `,
  'iu',
);
/** "… lakini hela haijatoka?": the question mark is that of the whole. */
const BUT_NOT_YET = /^\W*(?:lakini|ila|but)\s+(?:\p{L}+\s+)?ha\p{L}*ja\p{L}+\W*$/iu;
/** "… na latra yake imeisha": so must they be, too. */
const OF_THEIRS =
  /^\W*(?:na|and)\s+\p{L}+\s+(?:[ywzl]ake|[ywzl]ao)\s+(?!\p{L}+koje)(?:ha)?(?:i|zi|li|ya|ki|vi|u)(?:me|ja|na|po|ko)\p{L}*\W*$/iu;
/** "… na bima imeisha" */
const OF_STATE = /^\W*(?:na|and)\s/i;
/** "…, zilizotoka petty cash", "…, yaani wenye salio letu": which of them */
const WHICH_OF_THEM =
  /^\W*(?:yaani\s+)?(?:[wzyl]enye|amba(?:zo|yo|o|ye|lo)|(?:zi|i|wa|a|ya|li)(?:li|na)(?:zo|yo|o|ye|lo))\p{L}*\s/iu;
export const isBut = ({ words }: ReadRequest) => BUT_NOT_YET.test(words);
export const choosesAmong = (read: ReadRequest) =>
  isBut(read) ||
  (OF_STATE.test(read.words) && read.says.has('expired') && !asks(read)) ||
  ([CHOOSES_AMONG, OF_THEIRS, WHICH_OF_THEM].some((form) => form.test(read.words)) && !asks(read));

const ON_THE_ROAD: readonly Meaning[] = ['trips', 'trucks', 'goingTo', 'cargo', ...SAYS_LITTLE];

/** "Tuna mzigo wa Dodoma kesho, …": of what is yet to be driven there is no record, so it only says why. */
export const isPlan = (read: ReadRequest) =>
  read.periods.length > 0 &&
  read.periods.every(({ from }) => from > businessDay()) &&
  [...read.says].every((said) => ON_THE_ROAD.includes(said)) &&
  !asks(read);

/** "Boss anataka kujua …", "nimesikia ofisini kwamba …": what is asked follows. */
export const leadsOn = ({ words }: ReadRequest) => /\b(?:kujua|kwamba|to know)\s*$/i.test(words);

const ADDS = /^\W*(?:add|create|ongeza|remind me|nikumbushe)\b/i;

/** "Wateja wetu wa huko": whoever asks about them means only these. */
const OF_THERE = /(?<!\p{L})[ywzl]a\s+(?:huko|kule|pale)(?!\p{L})/iu;

/** "November supplier orders: …": it names what is asked about, and tells nothing. */
const isHeading = ({ words, says }: ReadRequest) =>
  /:\s*$/.test(words) &&
  [...says].some((said) => !SAYS_LITTLE.includes(said)) &&
  !TELLS.test(words) &&
  !beginsWithVerb(words);

/** "Kwa oda tulizoagiza mwezi uliopita, …", "for last month's orders, …": it chooses what is asked about. */
const LIMITS = /^\W*(?:kwa|kwenye|katika|for|on|of)\s+(?!(?:kifupi|ufupi|hiyo|sababu|ajili|leo|sasa|now)\b)\p{L}+/iu;

export const limitsNext = ({ words, says }: ReadRequest) =>
  LIMITS.test(words) && !TELLS.test(words) && [...says].some((said) => !SAYS_LITTLE.includes(said));

/** What it costs to take a clause for a tale, and leave it out. */
export function costOfTale(read: ReadRequest, isReason: boolean, isFirst: boolean, isFreely: boolean): number {
  const { words, says, left, names, plates, numbers, periods, currency, limit, except, leftOut, format } = read;
  // "Before I go to the bank: petty cash zote mbili, …": what it tells ends there.
  if (/:\s+\S/.test(words)) return OUT;
  // "Za dola tu, …" and "anahitaji za shilingi, …" choose; "watatulipa deni lao la dola" tells it.
  const isToldInDollars = currency !== undefined && !asks(read) && TELLS.test(words) && !SOMEBODY_NEEDS.test(words);
  if ((currency && !isToldInDollars) || limit || format || except.length + leftOut.length > 0)
    return isReason ? 0.3 : OUT;
  if (isFirst && isPlan(read)) return 0.3;
  const isOfRecords = names.length + plates.length + numbers.length + periods.length > 0;
  const said = [...says].filter((each) => !SAYS_LITTLE.includes(each));
  const isPolite = !isOfRecords && said.length === 0 && left.length === 0;
  if (isPolite) return 0;
  // "Add one: buy printer ink, Friday" is an order, and asks for no costs.
  if (ADDS.test(words)) return OUT;
  // "Niambie biashara ikoje: …" says what follows.
  if (isHeading(read) || limitsNext(read)) return OUT;
  if (isReason || (isNotAsked(read) && !isFirst) || words.trimEnd().endsWith(':') || leadsOn(read)) return 0.3;
  if (asks(read) || CHANGES.test(words) || OF_THERE.test(words) || left.some((word) => /\d/.test(word))) return OUT;
  if ((NEEDS.test(words) || LISTS.test(words)) && said.length > 0) return OUT;
  if (!isFirst && choosesAmong(read)) return OUT;
  // "Diesel tu": it tells nothing, and chooses.
  if (COST_TYPES.some((type) => says.has(type)) && !TELLS.test(words)) return OUT;
  // "Weighbridge ambazo hazijalipwa" names them, and tells nothing.
  if (said.length > 0 && endsInRelative(words)) return OUT;
  if (TELLS.test(words)) return 0.5;
  // "Before my meeting at two"
  // "Mambo ya kuzingatia …" is what somebody asks for.
  const isSubject = isFreely && left.length > 0;
  return isFirst && !isOfRecords && !isSubject && said.length === 0 ? 0.8 : OUT;
}

/** "… maana mwisho wa mwaka huu sitaki kitu kibaki": why somebody asks chooses nothing, unless it names whom he asks about. */
export function withoutReason(words: string, names: readonly KnownName[]): string {
  const clauses = clausesIn(words, false);
  const at = clauses.findIndex(({ isReason, from }) => isReason && from > 0);
  const { from = words.length } = clauses[at] ?? {};
  // "… imelipwa maana hataki kumsumbua?": the question mark is that of the whole.
  const mark = /\?\s*$/.test(words) ? '?' : '';
  const why = readRequest(words.slice(from).replace(/[?\s]+$/, ''), names);
  const isOfRecords = why.names.length + why.plates.length + why.numbers.length + why.amounts.length > 0;
  return at < 0 || isOfRecords || why.format || asks(why) ? words : words.slice(0, from).trimEnd() + mark;
}

const ASKS_NEXT = new RegExp(
  wrapped`
    [,.;!–]\s+|
    \s+(?=
      (?:
        u?ni(?:pe|patie|tumie|onyeshe|ambie|letee)|na(?:omba|taka|hitaji)|(?:wa|a)na(?:tu)?dai\p{L}*|what|how|who|
        which|give|show|send|(?:and )?(?:i )?need
      )(?!\p{L})
    )
  `,
  'iu',
);

const THAT_DAY = /(?<!\p{L})(?:siku\s+(?:nzima|hiyo(?:\s?hiyo)?)|(?:that|the whole|the entire)\s+day)(?!\p{L})/iu;

/** "Jana sikuwepo, nipe muhtasari wa siku nzima": of the day that the tale names. */
export function withDayOfTale(words: string): string {
  const { index = 0 } = ASKS_NEXT.exec(words) ?? {};
  const [day, another] = periodPlacesIn(words.slice(0, index));
  if (!day || another || day.period.from !== day.period.to || !THAT_DAY.test(words.slice(index))) return words;
  const named = words.slice(day.from, day.to);
  return words.slice(0, day.from) + words.slice(day.to).replace(THAT_DAY, named);
}

/** "Kesho nina kikao na Mlima Steel, nipe invoice zao": the day is that of the meeting, and chooses no invoices. */
export function withoutDayOfTale(words: string): string {
  const { index = 0 } = ASKS_NEXT.exec(words) ?? {};
  // "Naomba ya juzi, tafadhali" asks with what stands before it.
  if (isPolite(words.slice(index).replace(/^\W+/, ''))) return words;
  const tale = words.slice(0, index);
  const [day, another] = periodPlacesIn(tale);
  if (!day || another || day.period.from !== day.period.to || !TELLS.test(tale)) return words;
  // "Wanasema wametuma dola 3,900 juzi, imeingia?": the day is that of the money.
  const { says, amounts } = readRequest(tale);
  const isOfRecords = amounts.length > 0 || [...says].some((said) => !SAYS_LITTLE.includes(said));
  return isOfRecords ? words : words.slice(0, day.from) + words.slice(day.to);
}

const LOAD_AHEAD = new RegExp(
  wrapped`
    (?:
      \b(?:kesho(?:kutwa)?\s+)?(?:nina|tuna|kuna|we have|i have|there(?:['’]s| is))\s+(?:an?\s+)?|
      \b(?:kwa|for)\s+(?:the\s+|an?\s+)?
    )(?:mzigo|load|cargo|shehena)\s+(?:(?:wa|ya|kwenda|to|for|going)\s+)+[^,.;?]+?(?:
      [,.;]\s*|
      (?=\?|$|\s+(?:nipe|niambie|naomba|nataka|zile|gari|lori|magari|malori|which|what|give|show|where|zipi|ipi)\b)
    )
  `,
  'i',
);
/** "… wako free kesho kupeleka mzigo Mwanza", "… to take a load to Mwanza", "… for loading tomorrow" */
const TO_TAKE_LOAD =
  /\s+(?:ku(?:peleka|beba|chukua)\s+mzigo|(?:[yz]a )?kupaki(?:a|za)|to (?:take|carry|haul) (?:an? |the )?(?:load|cargo)|(?:for loading|to load))(?:\s+\p{L}+){0,3}(?=\s*(?:[,.;?]|$))/iu;
const CAN_LOAD = new RegExp(
  wrapped`
    \b(?:
      free|empty|idle|available|tupu|(?:zi|ya|li|i)na(?:yo|zo|lo)?rudi|kurudi|
      (?:coming|heading|on (?:their|its|the) way) (?:back|home)|returning|
      (?:ha(?:zi|ya|i)na|bila|without|no)\s+(?:a\s+)?(?:safari|kazi|mzigo|trips?|load)
    )\b
  `,
  'i',
);

/** "Kuna mzigo wa Mwanza, gari gani ziko free?": those that can take it aren't where it shall go, and don't load it yet. */
export function withoutLoadAhead(words: string): string {
  const rest = words.replace(LOAD_AHEAD, ' ').replace(TO_TAKE_LOAD, '').trim();
  return rest !== words && CAN_LOAD.test(rest) ? rest : words;
}
