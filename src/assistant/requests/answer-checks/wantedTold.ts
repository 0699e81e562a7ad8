import { wrapped } from '@/core/text/wrapped';

/** Something that a question may want, and how a reply shows that it tells it. */
interface Wanted {
  readonly asked: RegExp;
  readonly told: RegExp;
}

const OF_THEM = '(?:[zyw]ote|[zyw]ake|[zyw]ao|[zyw]etu|hizo|hizi|hayo|haya|hao|ni)';

/** "Magari mangapi", "how many trucks": the thing itself is counted, and not what is known of it. */
const counted = (things: string, howMany: string, english: string) =>
  new RegExp(
    wrapped`
      (?<!\p{L})(?:${things})\s+(?:${OF_THEM}\s+)*${howMany}(?!\p{L})|
      \bhow many (?:\w+ )?(?:${english})\b|\bnumber of (?:${english})\b
    `,
    'iu',
  );

const TIME = /\d{4}-\d\d|\bsiku \d|\bsaa \d|\bleo\b|\bjana\b/i;

/** "• Diesel: TZS 35,134,050", and neither a single record nor what is paid of them all. */
const SUMS_BY_NAME = /^\s*• (?!(?:Ime|Zime|Wame)lipwa|Lita|Jumla|Bado|\d{4}-)[^:\n·]+: (?:TZS|USD|lita|\d)/im;

/** "• Jackson Fungo · 2026-10-10 · TZS 400,000 · bado TZS 360,000": of each person or firm */
const ROWS_BY_NAME = /^\s*• [^\d·:\n]+ · [^\n]*(?:TZS|USD) \d/im;

/** "• T 919 DBP: Kasumulu tangu 2026-12-29" */
const EACH_TOLD = new RegExp(`${SUMS_BY_NAME.source}|${ROWS_BY_NAME.source}|^\\s*• T \\d{3} [A-Z]{3}: \\S`, 'im');

/** "• 2026-12-09 · T 928 DVC · Repair": no truck has another line, so each truck is told by itself. */
const ONE_LINE_EACH = /^(?!.*(\bT \d{3} [A-Z]{3}\b).*\1).*• \d{4}-\d\d-\d\d · T \d{3} [A-Z]{3} ·/s;
const PER_TRUCK = /(?<!\p{L})(?:kila|per|each) (?:gari|lori|truck|lorry|moja)(?!\p{L})/iu;

const WANTED: readonly Wanted[] = [
  { asked: /(?<!\p{L})lini(?!\p{L})|\bsince when\b|\bhow long\b|^\W*(?:and )?when\b/iu, told: TIME },
  { asked: counted('siku', 'ngapi', 'days'), told: TIME },
  { asked: /\b(?:bei|prices?)\b|\b(?:shilingi|sh|tsh|dola) ngapi\b/i, told: /\b(?:TZS|USD)\b|%/ },
  { asked: /\bwastani\b|\baverage\b/i, told: /wastani|kwa lita|kwa moja/i },
  { asked: /\btofauti (?:ni|ya|kati|yake|yao)\b|\bdifference\b/i, told: /tofauti|zaidi|pungufu|sawa/i },
  { asked: /\basilimia\b|\bper ?cent(?:age)?\b/i, told: /%/ },
  { asked: counted('lita|litre|litres', 'ngapi', 'lit(?:re|er)s'), told: /\blita:? \d|\d L\b/i },
  { asked: counted('safari|trip|trips', 'ngapi', 'trips|journeys'), told: /\bsafari\b/i },
  {
    asked: counted('gari|magari|lori|malori', '(?:ma)?ngapi', 'trucks|lorries|vehicles'),
    told: /\b(?:lori|magari|safari)\b|\bT \d{3}\b/i,
  },
  {
    asked: /(?<!\p{L})(?:gari|lori) (?:gani|ipi|lipi)(?!\p{L})|\bwhich (?:truck|lorry)\b/iu,
    told: /\bT \d{3} [A-Z]{3}\b/,
  },
  { asked: counted('wateja', 'wangapi', 'customers|clients'), told: /\bwateja\b/i },
  { asked: counted('invoice|invoices', 'ngapi', 'invoices'), told: /\binvoice/i },
  { asked: counted('order|orders|oda', 'ngapi', 'orders'), told: /\border/i },
  {
    asked:
      /(?<!\p{L})(?:i|zi|tu|ya|wa)ta(?:baki|bakia|bakiwa)\s+(?:\p{L}+\s+){0,2}(?:\p{L}*ngapi|kiasi gani)(?!\p{L})/iu,
    told: /\bi?tabaki|\bpungu|\bbila\b/i,
  },
  {
    asked:
      /(?<!\p{L})(?:tunaweza|naweza|can (?:we|i)|could we)(?!\p{L}).*(?:kulip|kumaliz|kununu|\bpay|\bsettle|\bcover|\bafford|\bbuy)/iu,
    told: /natosha|hai?toshi|hazitoshi|\bpungu|\bi?tabaki/i,
  },
  {
    asked: /(?<!\p{L})kwa kila (?!kitu|siku)|\bper (?!cent|day|lit)|\beach\b/iu,
    told: EACH_TOLD,
  },
  {
    asked: /\bcompar(?:e|ed|ison)\b|linganish|\btofauti kati\b|\bversus\b|\bvs\b/i,
    // What came in less what was spent says how both stand to each other.
    told: /\bpungufu\b|\bzaidi\b|\bsawa\b|^[^\n:]* — [^\n:]* · [^\n:]*:|^• Mapato[^\n]*\n+• Gharama/im,
  },
  {
    asked:
      /(?<!\p{L})(?:nani|who) (?:(?:ali|ame|aliye)(?:andik|wek|ingiz|rekod|badilish)\p{L}*|(?:has )?(?:booked|recorded|entered|changed|posted))(?!\p{L})|(?<!\p{L})(?:ka|ali|ame)(?:andik|wek|ingiz|rekod|badilish)\p{L}* nani(?!\p{L})/iu,
    // "Nani ameingiza zaidi?" has earned it.
    told: /\bali(?:ye)?(?:andika|weka|ingiza|badilisha)\b|^Shughuli kwenye mfumo|^Invoice[^\n]* kubwa zaidi/i,
  },
];

/** Files have more than their reply, whoever asks back tells nothing yet, and what no record has is said to be in none. */
const TELLS_NOTHING =
  /^✓|^[^\n]*\?|\b(?:haina|haziandikwi|haiandikwi|haijaandikwa|hainipi|hazisemi|zinapatikana kwa)\b/i;

/** Whether a reply tells of the right thing, but not what was asked of it: "limekaa hapo toka lini?" wants a time. */
export const missesWhatIsWanted = (words: string, message: string): boolean =>
  !TELLS_NOTHING.test(message) &&
  WANTED.some(
    ({ asked, told }) =>
      asked.test(words) &&
      !told.test(message) &&
      !(told === EACH_TOLD && PER_TRUCK.test(words) && ONE_LINE_EACH.test(message)),
  );

const CHOOSES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      tu|pekee|peke yake|only|just|bila|isipokuwa|kasoro|sio|siyo|not|without|except|nyingine|zingine|mengine|wengine|
      mwingine|jingine|others?|[wyzl]a (?:kwanza|pili|tatu|nne|tano)|(?:the )?(?:first|second|third|next)
    )(?!\p{L})
  `,
  'iu',
);
const OF_SUM = /(?<!\p{L})(?:jumla|total|\p{L}*ngapi|how (?:many|much)|kiasi gani)(?!\p{L})/iu;

/** "Za kichwa pekee", "zile nyingine": fewer or other rows are wanted, and not what they come to. */
export const choosesAnew = (words: string): boolean => CHOOSES.test(words) && !OF_SUM.test(words);
