/** Words that say what a figure is. In a dark photo, OCR may misread one of their letters. */
const WORDS = [
  ...['total', 'jumla', 'amount', 'kiasi', 'balance', 'salio', 'charge', 'charges', 'commission', 'makato', 'gharama'],
  ...['payable', 'change', 'chenji', 'discount', 'outstanding', 'opening', 'closing', 'subtotal', 'transaction'],
];
/** Characters that OCR confuses with each other. */
const ALIKE = ['o0qcea', 'il1tfj', 's5', 'b8h', 'nmr', 'uv', 'z2', 'g9q', 'a4'];
/** Shorter words with a lost letter may be others: "Juma" is a name, "jumla" means total. */
const LEAST_TO_LOSE = 6;

function areAlike(one: string, other: string): boolean {
  return one === other || ALIKE.some((letters) => letters.includes(one) && letters.includes(other));
}

function isSpoiled(word: string, known: string): boolean {
  const start = [...known].findIndex((letter, place) => letter !== word[place]);
  if (word.length === known.length) {
    const isRestSame = word.slice(start + 1) === known.slice(start + 1);
    return isRestSame && areAlike(word.charAt(start), known.charAt(start));
  }
  const [shorter, longer] = word.length < known.length ? [word, known] : [known, word];
  const at = start < 0 ? known.length : start;
  // "Charged" is a word of its own, not a misread "charge".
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

/** Misread shillings before an amount, as in "T5h350,000", "TZ5 90,000" or "[ZS 5,000,000". */
const SHILLINGS = /(?<![a-z\d])(?:[ti][s5]h|(?!\d{3})[ti1[|][z2][s5])(?=[\s.:]*\d)/gi;
const OF_KENYA = /(?<![a-z\d])k5h(?=[\s.:]*\d)/gi;

/** OCR may read the "C" of a code as "€", as in "€0261017.0918". */
const NO_EURO = /[€£](?=0|\d{6})/g;
const IN_SHILLINGS = /(?<![a-z])(?:tzs|tshs?|tin|vrn)(?![a-z])/i;

/** OCR may read an "S" as "$", as in "TRAN ID $88120034". So many dollars would have commas. */
const NO_DOLLARS = /\$(?=\d{6,}(?![\d,.]))/g;

/** Corrects misread labels and currencies, and separates them from the figures, as in "1,200,000Balance". */
export function correctMisreadLabels(text: string): string {
  const read = text.replace(SHILLINGS, 'Tsh').replace(NO_DOLLARS, 'S');
  return (
    read
      .replace(IN_SHILLINGS.test(read) ? /[€£]/g : NO_EURO, 'C')
      // Corrects "USD" only at the end of a line, as in a column heading, because "USB 32 GB" is right.
      .replace(/\bu[s5][b0](?=[^\S\n]*$)/gim, 'USD')
      .replace(OF_KENYA, 'Ksh')
      .replace(/(?<=,\d{3}(?:\.\d\d)?)(?=[a-z]{3})/gi, ' ')
      .replace(/(?<=[a-z]{2})(?=\d{1,3}(?:,\d{3})+)/gi, ' ')
      .replace(/(?<=[a-z])(?=(?:TZS|TSH|USD)\b)/g, ' ')
      .replace(/[a-z\d]{5,}/gi, (word) => (/[a-z]/i.test(word) ? wholeWord(word) : word))
  );
}
