import { OF_OFFICE_ORDER, saysOffice } from '@/assistant/imports/cost-kinds/officeCosts';
import { readSupplierCommand } from '@/assistant/imports/importWords';
import { barely, tidy } from '@/assistant/language/phrases';
import { amountsInDigits, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { currenciesIn, withoutCurrencies } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { namesOldBalance } from '@/records/documents/receipts/oldBalance';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate } from '@/records/trucks/plates';
import { isNear, isRowEdit, saysAnother, saysPayment } from './readRowEdit';

const LEAVES = barely(
  'toa, itoe, ondoa, iondoe, futa, ifute, ruka, iruke, acha, iache, puuza, ipuuze, ignore, usiweke, usiiweke, usipost, sitaki, remove, delete, skip, drop, leave, leave out, take out, goes out, is out, out',
);
/** "Usiiweke", "usitengeneze": whatever a list calls it to be put into the books. "Usiweke kama imelipwa" says how. */
const FORBIDDEN = String.raw`usi(?:zi|i)?(?:weke|post|ingize|rekodi|andike|tengeneze|unde|chapishe)(?!\s+kama\s+\w{1,3}melip)`;
/** "Usiiweke kwenye repair", "don't book it as fuel" */
const PUT_UNDER = new RegExp(
  String.raw`\b(?:${FORBIDDEN}|(?:do not|don'?t) (?:book|post|enter|put|write)(?: it| them| that)?)\s+(?:kwenye|katika|kama|chini ya|as|under|in|to)\s+(\p{L}+)(?:\s+hata kidogo)?`,
  'giu',
);
/** What kind a line isn't leaves no line out. */
const withoutDeniedKinds = (words: string) =>
  words.replace(PUT_UNDER, (text, kind: string) => (costKindIn(kind) === null ? text : ' '));
/** "Toa mstari 5 pia" */
const ALSO = /\s+(?:pia|vilevile|too|also|as well)$/i;
/** "Hiyo 350,000 sijaijua, acha": whatever the reason, the line is left out. */
const LEAVES_BEHIND = new RegExp(
  wrapped`
    (?:^|\s)(?:
      (?:[iz]i?)?ach(?:a|e)|[iz]?i?puuz[ae]|achana na(?:yo|zo)|${FORBIDDEN}|[iz]i?(?:toe|ondoe|ruke)|
      leave (?:it|them|ours?|that)(?: out| as (?:it|they) (?:is|are))?|skip (?:it|them)|
      [yz]etu (?:na )?[iz]i?baki(?: (?:kama|hivyo|vile)(?: \w+)?)?
    )$
  `,
  'i',
);
/** "Iache fundi ameahidi kurudisha hela": so is what follows. "Itoe kwenye petty cash" tells what pays it. */
const LEAVES_FOR = new RegExp(
  wrapped`
    ^(?:
      [iz]i?(?:ache|toe|ondoe|ruke|fute)|${FORBIDDEN}|(?:leave|take) (?:it|that) out|
      (?:skip|drop|remove) (?:it|that)|(?:toa|ondoa|futa|ruka) kabisa
    )\s+(?!kwenye\b|kutoka\b|kwa\b|from\b|kama\b|hivyo\b|hapo\b|as\b)\D+$
  `,
  'i',
);
/** "Ni jenereta ya ofisi, usiweke kwenye magari": whatever else it says. "Usiweke kwenye petty cash" is about what pays it. */
const FORBIDS = new RegExp(
  String.raw`\b${FORBIDDEN}\b(?!.*\b(?:cash|petty|float|akaunti|account|benki?|bank|salio|balance)\b)`,
  'i',
);
/** "Iache 6,800 kama ilivyo", "usibadilishe": it is right as it stands. */
const AS_IT_IS = new RegExp(
  wrapped`
    ^(?:(?:[iz]i?)?(?:ach[ae]|baki)|leave|keep)(?: it)?(?: at)?\s+(?:(?:kama|vile|hivyo)\s+)*
    (?:[iz]livyo|hivyo|as (?:it|they) (?:is|are|stands?))(?:\s+hivyo)?$|
    ^(?:usi(?:zi|i)?badili(?:she)?|(?:do not|don'?t) change(?: it| them)?)$
  `,
  'i',
);
/** "Tayari zipo", "already booked": the books have what it is said of. */
export const IS_THERE =
  /\b(?:(?:tayari|already)\s+(?:(?:zi|i|ya)(?:po|mo|ko)|there|booked|entered|posted)|(?:zi|i|ya)(?:po|mo|ko)\s+tayari|(?:zi|i|ya)mesha(?:wek|rekod|ingiz|post)\w+)$/i;
/** "Makato usiweke" is about what the payment itself has cost. */
const OF_FEE = /\b(?:makato|tozo|ada ya (?:kutuma|muamala)|(?:bank |transaction )?(?:fees?|charges?))\b/i;
const OURS = wrapped`
  (?:
    (?:(?:kama|vile|hivyo|i?livyo|as|it is|at|in|with|the|kwenye)\s+)*
    (?:kwetu|[yzl]etu|ours?|vitabuni|vitabu|mfumo|books?|system)(?:\s+(?:vyetu|wetu|books?|figure|amount|price))?
  )
`;
const STAYS = '(?:(?:[iz]i?)?(?:ach[ae]|baki)|leave|keep|stays?)';
/** "Acha 555,000 ilivyo kwetu", "yetu iache ilivyo", "yetu ndiyo sahihi": the books stay as they are. */
const KEEPS_OURS = new RegExp(
  [
    String.raw`^${STAYS}\s+${OURS}$`,
    String.raw`^${OURS}\s+${STAYS}(?:\s+(?:kama|vile|hivyo|[iz]livyo|as|it|is))*$`,
    String.raw`^(?:[yzl]a\s+)?${OURS}\s+(?:ndi[yo]*o|ni|is|are|was)\s+(?:sahihi|sawa|right|correct)$`,
  ].join('|'),
  'i',
);
const RESTORES = barely(
  'rudisha, irudishe, iweke tena, weka tena, ongeza, iongeze, iweke pia, weka pia, ongeza pia, restore, put back, take back, ' +
    'bring back, include, add, add back, ni sawa, iko sawa, ipo sawa, ni sahihi, iko sahihi, is right, is fine, is correct, is ok',
);
/** "Si 150", "not 18": what it was. */
const DENIED =
  /\b(?:si|sio|siyo|not|badala ya|instead of)\s+(?:(?:tarehe|lita|date|tzs|the)\s+)*(\d[\d,./-]*)(?:th|st|nd|rd)?(?:\s*(?:l|lita|lit(?:re|er)s?))?(?![\w,.])/gi;
/** "Sio posho ni matengenezo", "sio T 103 DNG ni T 103 DQC". */
const DENIED_WORDS = /\b(?:si|sio|siyo|not)\s+(?!ni\b)[a-z][^,;]*?(?=[,\s]+(?:ni|bali|but|it'?s)\s)/gi;
/** "Ni parking siyo toll" */
const DENIED_BEHIND =
  /(\b(?:ni|iwe|ilikuwa|is|was|be|it'?s)\s+[^,;]*?\w)[\s,]+(?:si|sio|siyo|not|badala ya|instead of)\s+[a-z][a-z ]*$/i;
/** They point at a line, or join the sentence. */
const FILLERS = new RegExp(
  wrapped`
    (?<![\w,.-])(?:
      ile|lile|zile|yale|hiyo|hizo|hii|hizi|mstari|line|the|that|these|those|ones?|it|ya|wa|la|za|of|for|on|tu|
      pekee|only|sio|siyo|si|not|kwanza|bado|yet|kwa sasa|for now|na|and|please|tafadhali|halafu weka|kisha weka|
      jamani|bwana|bana|boss|bosi|mkuu|kaka|dada|ndugu
    )(?![\w,.-])
  `,
  'gi',
);
const SETS = new RegExp(
  wrapped`
    ^(?:
      (?:
        ni|(?:i|zi|ya|u|a|wa)we|(?:i|zi|u|ya|[kv]i|li|wa|a)likuwa|kuwa|weka|[iz]i?weke|badilisha|rekebisha|bali|
        (?:tu|ni|i|wa|a)?li(?:lipa|lipwa|lipia|gharimu|pewa|pokea|chukua|jaza|jazwa|tumia|nunua)|took|got|given|
        (?:i|zi|ya|li)?(?:li|me)enda|tu(?:li|me)(?:kubaliana|patana)|agreed|went|is|was|are|were|should|must|be|to|
        but|change|make|we|i|paid|cost|=
      )(?:\s+|$)
    )+
  `,
  'i',
);
/** "Ilifungwa kwenye T 938 DBQ", "alipewa dereva wa …", "was fitted on …": whatever was done, it was that truck. */
const DONE_TO = new RegExp(
  wrapped`
    ^(?:(?:i|zi|u|ya|li|[kv]i|wa|a|tu)(?:li|me)\p{L}{3,}|(?:(?:was|were|is|are)\s+)?\p{L}+(?:ed|en|nt))\s+
    (?:(?:kwenye|katika|kwa|to|on|in|into|for|by|dereva|driver|gari|lori|truck)\s+)*(?=T ?\d{3})
  `,
  'iu',
);
const AMOUNT = /^\d[\d,. ]*(?:\s*(?:milioni|million|m|laki))?(?=(?:\s*(?:tzs|tshs?|shilingi|\/[=-]?))?$)/i;
const LITRES = /^(\d[\d,.]*)\s*(?:l|lts?|ltrs?|lita|lit(?:re|er)s?)$/i;

/** What a line holds now. An invoice is only of so much. */
interface Figures {
  readonly qty?: number;
  readonly unitPrice?: number;
  readonly total: number;
}

/** So few shillings buy nothing. */
const MOST_THINGS = 100;

/** "50k", "laki tatu na nusu", "dola 180": in digits, with the currency that is named. */
function amountIn(value: string): string | undefined {
  const [figure] = AMOUNT.exec(value) ?? [];
  const [named] = figure ? [] : readNamedAmounts(value);
  const isWhole = named?.from === 0 && named.to === value.length;
  const amount = figure?.trim() ?? (isWhole ? named.value : null);
  return amount ? [amount, ...currenciesIn(value)].join(' ') : undefined;
}

/** "Walitupa" in "walitupa lita 200", "the price was" */
const BEFORE_FIGURE =
  /^(?:(?!(?:lita|idadi|bei|price|tarehe|jumla|dola|shilingi|tzs|usd)\s+\d)\p{L}+\s+)+(?=(?:\p{L}+\s+)?\d)/iu;

const numberIn = (digits: string | undefined) => Number(digits?.replace(/,|[./-]+$/g, ''));

/** "Tubes ni 3 sio 2" is about their count: which figure changes, the old one tells, else how large the new one is. */
function fieldOf(amount: string, denied: number, { qty, unitPrice, total }: Figures): string {
  if (qty === undefined || unitPrice === undefined) return 'jumla';
  if (denied !== total && denied === qty) return 'idadi';
  if (denied !== total && denied === unitPrice) return 'bei';
  const [currency = ''] = /[A-Z]{3}$/.exec(amount) ?? [];
  const figure = numberIn(amount.replace(currency, '').replace(/ /g, ''));
  const isTotal = figure >= total / MOST_THINGS && (figure >= MOST_THINGS || total < MOST_THINGS ** 2 / 10);
  if (isTotal || (currency && currency !== 'TZS')) return 'jumla';
  // "Sh 3,095" counts nothing.
  if (currency) return 'bei';
  const apart = (other: number) => Math.abs(Math.log(figure / other));
  return apart(unitPrice) < apart(qty) ? 'bei' : 'idadi';
}

/** "Sio 150, ni 180", "make it 180", of one thing for 150,000, speaks of thousands: nobody buys 180 of it. */
function inFull(amount: string, denied: number, { qty = 1, total }: Figures): string {
  const thousands = /^\d{1,3}(?:\.\d)?$/.test(amount) ? Number(amount) * 1000 : 0;
  return qty === 1 && denied !== qty && isNear(thousands, total) ? `${thousands}` : amount;
}

/** "Lori ya HC-0384 ni T 202 DMW": its name is taken out by now. */
const TRUCK_IS = /^[\s,]*(?:the\s+)?(?:lori|gari|truck)\s+(?:(?:ya|la|of|for)\s+)?(?=(?:ni|iwe|is|was|should)\b)/i;

/** Nothing but figures and what they are: else the words say more than the figure that was read. */
const OF_FIGURES = new RegExp(
  wrapped`
    \b(?:
      idadi|qty|quantity|lita|lit(?:re|er)s?|lts?|ltrs?|bei|price|unit|jumla|total|amount|kiasi|tarehe|date|kwa|per|
      kila|ni|iwe|ilikuwa|was|mpya|to|is|gharama|cost|expense|rudisha|lori|gari|truck|weka|badilisha|rekebisha|
      change|edit|laki|milioni|million|tzs|tshs?|shilingi
    )\b|[^\p{L}]+
  `,
  'giu',
);

function isOnlyEdit(words: string): boolean {
  const [plate = ''] = platesIn(words);
  return isRowEdit(words) && withoutDays(withoutCurrencies(words.replace(plate, ' '))).replace(OF_FIGURES, '') === '';
}

const COUNTS = ['moja', 'mbili', 'tatu', 'nne', 'tano', 'sita', 'saba', 'nane', 'tisa', 'kumi'];
/** "Ilipata tairi moja tu", "got only 1 tyre" */
const GOT =
  /^(?:i|li|wa|a|zi)?(?:li|me)?(?:pata|pewa|chukua|nunua|kuwa na)\s+(?:\p{L}+\s+)?(\p{L}+|\d{1,2})$|^(?:got|took|had)\s+(\d{1,2})\b(?:\s+\p{L}+)?$/iu;

/** "Ilikuwa moja sio mbili" */
const COUNTED = new RegExp(
  String.raw`\b(ni|iwe|ilikuwa|zilikuwa|sio|siyo|si|is|was|were|not)\s+(${COUNTS.join('|')})\b(?!\s+(?:tu|ya|za)\s)`,
  'gi',
);
/** "Bei ilikuwa 3,090" */
const WAS = /\b(bei|lita|idadi|jumla|price|total|qty)\s+(?:ilikuwa|zilikuwa|iwe|ni|was|is|were)\s+(?=\d)/gi;

const NOT_BOOKED = /\b(?:do not|don'?t)\s+(?:book|post|enter|add|include|create|make|write|put(?: in)?)\b/gi;

/** "Mstari uache", "mafuta yaache", "tairi liache": a line is an "it" of whichever class. */
const OBJECT = /\b(usi)?(?:[uy]a?|li|zi|[kv]i)(?=(?:ache|toe|ondoe|ruke|fute|rudishe|weke|post|rekodi|ingize)\b)/gi;

/** "Hiyo ya kwanza sio yetu", "that one is not ours" */
export const NOT_OURS =
  /\b(?:(?:si|sio|siyo)\s+(?:[ylwz]a\s+)?(?:[ylwz]etu|kwetu)|ha[iyz]i?tuhusu|(?:is |are )?(?:not|isn'?t|aren'?t) ours)\b/gi;

/** "Went to T 671 DXT as well, not to T 632 DFU" */
const DENIED_TRUCK =
  /[\s,]*\b(?:si|sio|siyo|not|badala ya|instead of)\s+(?:(?:to|ya|la|for|kwa|on|of|the|lori|gari|truck)\s+)*T ?\d{3} ?[A-Z]{3}\b|[\s,]+(?:as well|too|vilevile)\b/gi;

/** "Lita 180 = 549,000" */
const COMES_TO = /((?:\b(?:lita|idadi|qty)\s+[\d.,]*\d|\d\s?(?:l|lts?|ltrs?|lita|lit(?:re|er)s?))\s*)=\s*(?=\d)/gi;

function inDigits(words: string): string {
  return amountsInDigits(words)
    .replace(COMES_TO, '$1jumla ')
    .replace(NOT_OURS, 'iruke')
    .replace(OBJECT, '$1i')
    .replace(NOT_BOOKED, 'skip')
    .replace(COUNTED, (_, verb: string, count: string) => `${verb} ${COUNTS.indexOf(count.toLowerCase()) + 1}`);
}

function countIn(said: string): number {
  const [, inSwahili, inEnglish] = GOT.exec(said) ?? [];
  const count = inSwahili ?? inEnglish ?? '';
  return Number(count) || COUNTS.indexOf(count.toLowerCase()) + 1;
}

const plainOrder = (words: string) => tidy(words.replace(FILLERS, ' ')).replace(/^[\s,.;:]+|[\s,.;:!]+$/g, '');

/** "Zimelipwa na petty cash Tunduma", "ilitoka fuel float" */
const PAID_BY = new RegExp(
  wrapped`
    ^(?:(?:(?:i|zi|ya|tu)(?:me|li)(?:sha)?(?:zi|i)?(?:lipwa|lipa|toka)|(?:was|were|are|is) paid|paid|malipo)\s+)
    (?:(?:na|kwa|kutoka|kwenye|by|from|with)\s+)?
    (?=[^\d,;.]*\b(?:cash|petty|float|till|benki?|bank|account|akaunti|operations|collections)\b)([^\d,;.]+)$
  `,
  'i',
);
const NAME = /^\p{L}[\p{L}&' -]+$/u;
/** "Parking alilipa dereva", "ni za dereva" says whose money it was. */
const DRIVER = /^(?:the\s+)?(?:(?:ma)?dereva|drivers?)$/i;
const MOST_WORDS = 4;

/** "Ni Morogoro": another place or name for what stands there. */
export function newNameIn(words: string): string | null {
  const said = plainOrder(words.replace(DENIED_WORDS, ' '));
  const value = said.replace(SETS, '');
  return value !== said && NAME.test(value) && !DRIVER.test(value) && value.split(' ').length <= MOST_WORDS
    ? value
    : null;
}

/** "Premium ni 490,000", "nati zilikuwa 8": what the file calls the amount, or what was bought. */
const CALLED = new RegExp(
  wrapped`
    ^(?!(?:bei|lita|idadi|tarehe|jumla|kiasi|lit(?:re|er)s?|price|qty|date|total|amount|kila|each)\b)\p{L}{3,}\s+
    (?:\p{L}{3,}\s+)?(?=
      (?:ni|iwe|ziwe|(?:i|zi|u|ya|[kv]i|li)likuwa|is|was|are|were)\s+
      (?:\d[\d,.]*|lita\s+\d[\d,.]*|\d[\d,.]*\s*(?:lita|lit(?:re|er)s?|ltrs?))$
    )
  `,
  'iu',
);
/** "Salum" in "ya Salum ilikuwa 70,000" */
export function calledIn(words: string): string {
  const name = CALLED.exec(plainOrder(inDigits(words)))?.[0] ?? '';
  return costKindIn(name) ? '' : (/^\p{L}+/u.exec(name)?.[0].toLowerCase() ?? '');
}

/** "… tulipunguziwa", "… kwa sababu walikosea": why a figure changed. Who has paid is no reason. */
const REASON = new RegExp(
  wrapped`
    (?<=\d\S*(?: (?:tu|only))?)\s+(?!.*(?:\d|lip(?:a|w|i)|paid|cash|petty|akaunti|account|supplier|lori|truck|gari))(?:
      kwa sababu|sababu|kwani|maana|because|since|as|after|(?:ni|tu|u|a|wa|i|zi|ya)(?:li|me)\p{L}{3,}|
      (?:they|we|he|she|i)\s+\p{L}+
    )(?:\s.*)?$
  `,
  'iu',
);
/** "9,500 kila moja" */
const OF_EACH =
  /^(?:bei\s+|kila\s+\p{L}+\s+)?(?:ni\s+|iwe\s+|is\s+)?(\d[\d,]*)(?:\s+(?:kila\s+\p{L}+|each|per\s+\p{L}+))$|^(?:kila|each)\s+\p{L}+\s+(?:ni|iwe|is)\s+(\d[\d,]*)$/iu;

const withoutFigure = (said: string) => tidy(said.replace(/(?<![\w,.])(?:lita \d[\d,]*|\d[\d,]{3,})(?![\w,.])/i, ' '));

export const keepsOurs = (words: string) => KEEPS_OURS.test(withoutFigure(plainOrder(words)));

/** Whatever the reason is. */
function isLeftOut(said: string): boolean {
  const isOfPart = OF_FEE.test(said) || namesOldBalance(said);
  const isLeftFor = [LEAVES_BEHIND, LEAVES_FOR, FORBIDS, IS_THERE].some((test) => test.test(said));
  return LEAVES.test(said.replace(ALSO, '')) || (isLeftFor && !/\d/.test(said) && !isOfPart) || keepsOurs(said);
}

function wholeOrder(words: string, denied: number, figures?: Figures): string | null {
  const said = plainOrder(words).replace(CALLED, '');
  const [, before, behind] = OF_EACH.exec(said) ?? [];
  if (before ?? behind) return `bei ${before ?? behind}`;
  if (isLeftOut(said)) return 'ruka';
  if (RESTORES.test(said) || AS_IT_IS.test(withoutFigure(said))) return 'rudisha';
  const count = countIn(said);
  if (count > 0) return `idadi ${count}`;
  const value = said.replace(SETS, '');
  const target = said.replace(DONE_TO, '');
  const set = target === said ? value : target;
  const [plate] = set === said ? [] : platesIn(set);
  if (plate === set) return `lori ${formatSystemTruckPlate(plate)}`;
  if (value !== said && !/\d/.test(value) && costKindIn(value)) return `aina ${value}`;
  const day = value !== said && withoutDays(value) === '' ? readReplyDate(value) : null;
  if (day) return `tarehe ${day}`;
  const litres = LITRES.exec(value)?.[1];
  if (litres) return `lita ${litres}`;
  // "70,000 sio 80,000"
  const amount = value === said && Number.isNaN(denied) ? undefined : amountIn(value);
  if (amount && figures) {
    const inShillings = inFull(amount, denied, figures);
    return `${fieldOf(inShillings, denied, figures)} ${inShillings}`;
  }
  if (amount) return `jumla ${amount}`;
  // "Walitupa lita 200 sio 240": whatever was done, the new figure takes the place of the wrong one.
  const isOfOld = figures && [figures.total, figures.qty, figures.unitPrice].includes(denied);
  const figure = isOfOld ? said.replace(BEFORE_FIGURE, '') : said;
  if (figure !== said && value === said) return wholeOrder(`ni ${figure}`, denied, figures);
  const payer = PAID_BY.exec(said)?.[1];
  if (payer) return `malipo ${payer}`;
  const supplier = readSupplierCommand(said)?.replace(/\s+(?:ni|iwe|is)$/, '');
  if (supplier) return `supplier ${supplier}`;
  return [value, said].find(isOnlyEdit) ?? null;
}

/** Some paper or person knows better. */
const STATES =
  /^\D*(?:(?<!\p{L})(?:(?:i|zi|a|wa)na(?:sema|onyesha|soma)|(?:i|zi)(?:me|li)?andikwa|wame?andika)|\b(?:says?|shows?|reads?|states?))\s+(?:ni\s+)?(?=(?:\p{L}+\s+)?\d)/iu;

/** "Ongeza lita 20 kwenye ya T 133 DPA": without "kwenye", they may be a fill of their own. */
const MOVES_LITRES = new RegExp(
  wrapped`
    ^\W*(?:(ongeza|zidisha|add)|punguza|reduce|take)\s+(?:lita\s+(\d{1,4})|(\d{1,4})\s*(?:l|lita|lit(?:re|er)s?))\s+
    (?:kwenye|katika|to|on|from)(?:\s+(?:ile|hiyo|the|one|ya|that|of))*\W*$
  `,
  'i',
);

function litresAfter(said: string, { qty = 0 }: Figures): number {
  const [, adds, behind, before] = MOVES_LITRES.exec(said) ?? [];
  const moved = Number(behind ?? before ?? 0);
  return qty > 0 && moved > 0 ? Math.max(0, adds ? qty + moved : qty - moved) : 0;
}

/**
 * What words say shall become of something that is known, in the way in which commands say it: "ni lita 160 si 150" is
 * "lita 160". A clause without figures may give the reason: "itoe, haijathibitishwa". Null where they say anything else.
 */
export function orderIn(text: string, figures?: Figures): string | null {
  // "Iwe siku 3, yaani 90,000", "slip ya dereva inasema lita 300"
  const words = withoutDeniedKinds(text)
    .replace(/^.*[\s,]yaani\s+(?=\S*\d)/i, 'ni ')
    .replace(STATES, 'ni ');
  const litres = figures ? litresAfter(words, figures) : 0;
  if (litres > 0) return `lita ${litres}`;
  if (saysAnother(words)) return 'ni gharama nyingine';
  if (saysPayment(words)) return 'inalipa deni';
  const said = inDigits(words).replace(WAS, '$1 ');
  const denied = numberIn([...said.matchAll(DENIED)].at(-1)?.[1]);
  const asserted = said
    .replace(TRUCK_IS, '')
    .replace(DENIED_TRUCK, ' ')
    .replace(DENIED, ' ')
    .replace(DENIED_WORDS, ' ')
    .replace(DENIED_BEHIND, '$1');
  const whole = wholeOrder(asserted, denied, figures) ?? wholeOrder(asserted.replace(REASON, ''), denied, figures);
  if (whole) return whole;
  if (saysOffice(words)) return OF_OFFICE_ORDER;
  const clauses = asserted.split(/[,;–]\s+/).map((clause) => ({ clause, order: wholeOrder(clause, denied, figures) }));
  const [only, another] = clauses.filter(({ order }) => order !== null);
  const isReason = clauses.every(({ clause, order }) => order !== null || !/\d/.test(clause));
  return only && !another && isReason ? only.order : null;
}
