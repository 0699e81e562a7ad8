import { numberWord } from '@/core/money/numberWords';

type Form = readonly [written: RegExp, meant: string | ((...found: string[]) => string)];

/** "Eh, naomba …": so people begin to speak, and to ask. */
const WISHES = new RegExp(
  String.raw`^(?:(?:eh+|e?ah+|aa+h*|mm+h*|uh+|um+|erm?|yaani|habari(?: za \w+)?|hello|hi|hey|(?:good )?(?:morning|afternoon|evening)|` +
    'mambo(?: vipi)?|shikamoo|salaam|samahani(?: sana)?|apologies|sorry|(?:na|nina|naku|tuna)?omba(?: msaada wa)?|(?:ni)?nataka|tunataka|' +
    `ni?ngependa|tungependa|nahitaji|tafadhali|please|pls|kindly|sasa|hebu|basi|u?nisaidie(?=\\s+ku)|i (?:want|need|would like)(?: to)?|` +
    String.raw`can you|could you|let'?s|boss|bosi)\b[\s,.]*)+`,
  'i',
);
const STEMS = 'hamish|ongez|wek|andik|lip|tum|jaz|to|und|tengenez|ingiz|pelek';
/** "Kuhamisha", "uhamishe" and "tuhamishe" are the same order as "hamisha"; "Mto" is a customer. */
const ORDER_FORMS: readonly Form[] = [
  [new RegExp(`^ku(${STEMS})a\\b`, 'i'), '$1a'],
  [new RegExp(`^(?:u|tu|mu|m)(${STEMS})e\\b`, 'i'), '$1a'],
  [/^(?:ku|u|tu)(rekodi)\b/i, '$1'],
  // "Utoaji wa fedha 300000 …"
  [new RegExp(`^u(${STEMS})aji\\s+(?:wa|ya|kwa)\\b`, 'i'), '$1a'],
];

const DIGITS = 'moja|mbili|tatu|nne|tano|sita|saba|nane|tisa';
/** "Tarehe kumi na tano" */
const DAY_IN_WORDS = new RegExp(
  String.raw`(?<=\b(?:tarehe|date)\s+)(?:(?:ya|iwe|ni)\s+)?((?:kumi|ishirini|thelathini)(?:\s+na\s+(?:${DIGITS}))?|mosi|${DIGITS})\b`,
  'gi',
);
const dayInFigures = (_: string, said = '') => {
  const numbers = said.split(/\s+na\s+/i).map((word) => numberWord(word.replace(/^mosi$/i, 'moja')));
  return String(numbers.reduce((sum, number) => sum + (number?.kind === 'number' ? number.value : 0), 0));
};

/** As people type on a phone. */
const SHORT: Readonly<Record<string, string>> = {
  lkn: 'lakini',
  bt: 'but',
  tar: 'tarehe',
  trh: 'tarehe',
  trf: 'transfer',
  tfr: 'transfer',
  sory: 'sorry',
  ops: 'operations',
  inv: 'invoice',
  'p expense': 'personal expense',
  'p revenue': 'personal revenue',
};
const EACH_SHORT = new RegExp(`\\b(?:${Object.keys(SHORT).join('|')})\\b(?![-_/\\d])`, 'gi');

/** What people write in another way than the readers of money know it, in the order in which it is changed. */
const FORMS: readonly Form[] = [
  [EACH_SHORT, (word) => SHORT[word.toLowerCase()] ?? word],
  [WISHES, ''],
  ...ORDER_FORMS,
  [DAY_IN_WORDS, dayInFigures],
  // "Agnes Maro's rent"
  [/(?<=\p{L})['’]s\b/giu, ''],
  // "Create an invoice", "book a personal revenue"
  [/^(create|make|book|record|add|pay|enter|post)\s+(?:an?|the)\s+(?:new\s+)?/i, '$1 '],
  [/\bout of\b/gi, 'from'],
  // "Benki ya Pwani, akaunti ya operations"
  [/(\b(?:benki?|bank)\b[^,;\d]{0,40}?)\s*,?\s+(?:akaunti|account)\s+(?:ya\s+)?(?=\p{L})/giu, '$1 '],
  // The till of the office
  [/\bpesa ndogo(?:[ -]ndogo)?\b/gi, 'petty cash'],
  [/\b(?:toka|kutka|ktoka|kutok)\b/gi, 'kutoka'],
  [/\bkw(?:nd|ed|en)a\b/gi, 'kwenda'],
  // "Itoke Iringa badala ya Morogoro"
  [/\b(?:i|zi|li|ya)toke\b/gi, 'kutoka'],
  // "Chukua kwa SELCOM"
  [/^chukua\s+(?:kwa|kutoka)\s+(?=\D+$)/i, 'kutoka '],
  // "SELCOM > PUMA 300000", "ziende PUMA"
  [/\s*(?:[-=]*>|→)\s*/g, ' kwenda '],
  [/\b(?:li|i|zi|ya|u)ende\b/gi, 'kwenda'],
  // "Sio nusu" is the whole of it.
  [/\b(?:sio|siyo|si|not)\s+(?:nusu|robo|half|a quarter)\b/gi, 'yote'],
  // "HL 0370", "h l 0370": no amount begins with a nought.
  [/\b([a-z]) ([a-z]) (?=0\d{2,5}\b)/gi, '$1$2 '],
  [/\b(?!(?:sio|siyo|si|not|no|na|ni|ya|la|wa|to|ref|simu|tel)\b)([a-z]{2,3}) (0\d{2,5})\b(?! ?\d)/gi, '$1-$2'],
  // "Jina liwe Permit", "mmiliki awe Esther Swai"
  [/\b(?:li|u|a|ya|zi|ki|vi)we\b/gi, 'iwe'],
];

export function asWritten(words: string): string {
  return FORMS.reduce(
    (text, [written, meant]) =>
      typeof meant === 'string' ? text.replace(written, meant) : text.replace(written, meant),
    words,
  );
}
