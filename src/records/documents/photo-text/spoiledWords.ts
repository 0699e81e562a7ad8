/** The words that say what a figure is. A dim photo spoils a letter of them. */
const WORDS = [
  ...['total', 'jumla', 'amount', 'kiasi', 'balance', 'salio', 'charge', 'charges', 'commission', 'makato', 'gharama'],
  ...['payable', 'change', 'chenji', 'discount', 'outstanding', 'opening', 'closing', 'subtotal', 'transaction'],
  ...['ada', 'tozo'],
];
export function saysWhatFigureIs(word: string): boolean {
  return WORDS.includes(word.toLowerCase());
}

/** Letters that are taken for each other, and for digits. */
const ALIKE = ['o0qcea', 'il1tfj', 's5', 'b8h', 'nmr', 'uv', 'z2', 'g9q', 'a4'];
/** Shorter words are too like others: "Juma" is nobody's sum. */
const LEAST_TO_LOSE = 6;

function areAlike(one: string, other: string): boolean {
  return one === other || ALIKE.some((letters) => letters.includes(one) && letters.includes(other));
}

/** One letter was misread or, in a long word, lost or added. */
function isSpoiled(word: string, known: string): boolean {
  const start = [...known].findIndex((letter, place) => letter !== word[place]);
  if (word.length === known.length) {
    const isRestSame = word.slice(start + 1) === known.slice(start + 1);
    return isRestSame && areAlike(word.charAt(start), known.charAt(start));
  }
  const [shorter, longer] = word.length < known.length ? [word, known] : [known, word];
  const at = start < 0 ? known.length : start;
  // "Charged" is a word of its own.
  if (at === shorter.length) return false;
  const isLost = longer.length - shorter.length === 1 && longer.slice(at + 1) === shorter.slice(at);
  return isLost && known.length >= LEAST_TO_LOSE;
}

function wholeWord(word: string): string {
  const small = word.toLowerCase();
  if (WORDS.includes(small)) return word;
  const [known, another] = WORDS.filter((each) => isSpoiled(small, each));
  return known && !another ? known : word;
}

/** "T5h350,000", "TZ5 90,000", "[ZS 5,000,000", "K5h12,500", and "TZ 600,000" below its label */
const SHILLINGS = /(?<![a-z\d])(?:[ti][s5]h|(?!\d{3})[ti1[|][z2][s5])(?=[\s.:]*\d)|^tz(?= \d{1,3}(?:,\d{3})+)/gim;
const OF_KENYA = /(?<![a-z\d])k5h(?=[\s.:]*\d)/gi;

/** A photo takes the "C" of a code for a euro: "€0261017.0918". On receipts of shops here, and in shillings, there is none. */
const NO_EURO = /[€£](?=0|\d{6})/g;
const IN_SHILLINGS = /(?<![a-z])(?:tzs|tshs?|tin|vrn)(?![a-z])/i;

/** In receipts of shops here, and in shillings */
export function withoutEuros(text: string): string {
  return text.replace(IN_SHILLINGS.test(text) ? /[€£]/g : NO_EURO, 'C');
}

/** "TRAN ID $88120034": so many dollars have their commas. */
const NO_DOLLARS = /\$(?=\d{6,}(?![\d,.]))/g;

/** The text with the words whole that say what its figures are, and apart from them: "1,200,000Balance". */
export function withWholeWords(text: string): string {
  const read = text.replace(SHILLINGS, 'Tsh').replace(NO_DOLLARS, 'S');
  return (
    withoutEuros(read)
      // At the head of a column; "USB 32 GB" is none.
      .replace(/\bu[s5][b0p](?=[^\S\n]*(?:TZS[^\S\n]*)?$)/gim, 'USD')
      .replace(/(?<=\b(?:total|jumla|amount|kiasi|due|paid)\W{0,3})u[s5][b0op](?=\W{0,3}\d)/gi, 'USD')
      .replace(/\bu[s5][b0op](?= \d{1,3}(?:,\d{3})*\.\d\d\b)/gi, 'USD')
      .replace(OF_KENYA, 'Ksh')
      .replace(/(?<=,\d{3}(?:\.\d\d)?)(?=[a-z]{3})/gi, ' ')
      .replace(/(?<=[a-z]{2})(?=\d{1,3}(?:,\d{3})+)/gi, ' ')
      .replace(/(?<=[a-z])(?=(?:TZS|TSH|USD)\b)/g, ' ')
      .replace(/[a-z\d]{5,}/gi, (word) => (/[a-z]/i.test(word) ? wholeWord(word) : word))
  );
}

/** What is stamped on papers to say what became of them */
const STAMPS = ['PAID', 'IMELIPWA', 'ZIMELIPWA', 'YAMELIPWA', 'PROCESSED', 'EXECUTED', 'POSTED', 'IMEPOKELEWA'];
/** Alone on its line, or with its day */
const STAMPED =
  /^(?:[^\p{L}\d\n]*\s)?(?!\d)(\S{4,12})(?=(?:\W{1,4}\d{1,2}[\s./-](?:\d{1,2}|[A-Z]{3})[\s./-]\d[^\n]*|\W*)$)/gmu;

/** Its edge, or the ink, has spoiled one letter of a stamp, or cut off its beginning: "\\MELIPWA", "ELIPWA", "PA1D". */
function wholeStamp(word: string): string | undefined {
  return STAMPS.find((stamp) => {
    const isLong = stamp.length > LEAST_TO_LOSE;
    if (isLong && word.length >= LEAST_TO_LOSE && stamp.endsWith(word)) return true;
    const wrong = [...stamp].findIndex((letter, at) => letter !== word[at]);
    const isOne = word.length === stamp.length && word.slice(wrong + 1) === stamp.slice(wrong + 1);
    return isOne && (isLong || !/\p{L}/u.test(word.charAt(wrong)));
  });
}

/** What else is stamped, or printed by itself, and may break */
const TORN = [
  ...STAMPS,
  'RECEIVED',
  'APPROVED',
  'COMPLETED',
  'SUCCESSFUL',
  'PENDING',
  'REJECTED',
  'DECLINED',
  'FAILED',
];
/** "PROC ESSED", "IMELI" above "PWA", "Ime lip wa": of what stands askew, a photo sees pieces. */
const IN_PIECES = new RegExp(
  String.raw`(?<![\p{L}\d])(?:${TORN.map((word) => [...word].join(String.raw`(?:-?\s\W{0,2})?`)).join('|')})(?![\p{L}\d])`,
  'giu',
);

export function withWholeStamps(text: string): string {
  return text
    .replace(IN_PIECES, (pieces) => pieces.replace(/\P{L}/gu, ''))
    .replace(STAMPED, (line, word: string) => {
      const stamp = wholeStamp(word);
      return stamp ? line.replace(word, () => stamp) : line;
    });
}
