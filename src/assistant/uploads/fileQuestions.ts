import { formatWithCents } from '@/core/money/moneyText';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { createPhraseRegex, escapeRegExp } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { platesIn } from '../reading/readReplyPlate';

/** A line of an open file, as far as users ask about it. */
export interface FileEntry {
  /** The invoice number, or the line's description. */
  readonly name: string;
  readonly isNumber?: boolean;
  readonly day?: string;
  readonly truck?: string;
  /** Negative for money that went out. */
  readonly amount?: number;
  readonly currency: string;
  readonly isInBooks: boolean;
  /** What the books have instead of this line, as text. */
  readonly inBooks?: string;
}

export interface OpenFile {
  readonly title: string;
  /** The last reply was about this file, so "how much came in?" is about its lines. */
  readonly isSpokenOf?: boolean;
  readonly entries: readonly FileEntry[];
  /** The closing balance, as text. */
  readonly closing?: string;
  /** What the books have, but the file lacks. */
  readonly notListed?: readonly Omit<FileEntry, 'isInBooks'>[];
}

const SAYS_FILE = createPhraseRegex(
  'statement, faili, file, mistari, mstari, humu, lines, rows, orodha hii, taarifa hii, karatasi hii, this list, this sheet',
);
/** "Statement ya KOPEL" (KOPEL's statement) may not be the open file. */
const WHOSE =
  /\b(?:statement|faili|file)\s+(?:ya|za|of|for)\s+(?!(?:hii|hiyo|mteja|benki?|bank|customer|supplier|leo)\b)([a-z][\w&-]{2,})/i;
/** Only the books can answer questions with these words. */
const OF_BOOKS = createPhraseRegex(
  'mfumo, mfumoni, vitabu, books, system, deni, madeni, imelipwa, zimelipwa, haijalipwa, hazijalipwa, paid, unpaid',
);
const OF_LINE = createPhraseRegex(
  'lori, gari, truck, tarehe, siku, lini, date, kiasi, amount, shilingi, dola, bei, ngapi, ipo, iko, haipo, imepost, haijapost, posted',
);
const MISSING =
  /\b(?:hawaja\w+|ha(?:i|zi|ya)(?:ja)?lingan\w*|(?:do not|don'?t|doesn'?t) (?:match|agree)|they (?:lack|left out|missed|don'?t|(?:do )?not)|ha(?:zi|i)ja(?:post|wek|rekod|ing)\w*|ha(?:zi|i)po|zisizo(?:kuwa|post\w*)|hatuna|hatuja\w+|tofauti|differen\w+|we (?:lack|don'?t have)|zimebaki|zilizobaki|missing|not posted|zimekosekana)\b/i;
const THERE = /\b(?:zi(?:me|li|lizo)post\w*|zipo|zimewekwa|already posted|posted)\b/i;
/** Asks for certain lines of a file, such as "onyesha tofauti" (show the differences). */
const WHICH =
  /\b(?:ipi|zipi|yapi)\b|^(?:ni|tu)?(?:onyesh|oneshe|show|list)\w*\s+(?:me\s+)?(?:the\s+)?(?:tofauti|differen\w+|missing|ambazo|zisizo\w+|zilizo\w+|zile)\b/i;
const CAME_IN = createPhraseRegex(
  'amelipa, kalipa, alilipa, wamelipa, walilipa, settle, zimeingia, ziliingia, zilizoingia, imeingia, iliingia, mapokezi, deposits, came in, credits',
);
const WENT_OUT = createPhraseRegex('zimetoka, zilitoka, zilizotoka, imetoka, ilitoka, withdrawals, went out, debits');
/** "Jumla ya zilizoingia" (the total of what came in) is about a bank statement. */
const OF_LINES = createPhraseRegex('zilizoingia, zilizotoka');
const LAST_BALANCE = /\b(?:salio|balance)\b/i;
const LARGEST = createPhraseRegex('kubwa, kubwa zaidi, largest, biggest, highest');

/** "Zipi hawajaweka?" (which ones haven't they entered?) asks what the file lacks. */
const THEY_LACK =
  /\bhawaja\w+|\b(?:ha(?:zi|i)po|hakuna)\s+(?:kwao|kwenye (?:orodha|list|statement) yao)\b|\bthey\s+(?:lack|left out|missed|(?:don'?t|(?:do )?not) (?:have|list|show))\b/i;
/** Questions such as "how much came in?", which name no person or time. */
const BARE =
  /^(?:(?:so|and|na|je)[\s,]+)?(?:how (?:much|many)|which (?:one|line)|ngapi|ipi|zipi|jumla|kiasi gani|zime(?:ingia|toka)|ime(?:ingia|toka))(?:\s+(?:money|came|come|went|in|out|is|was|are|were|the|of|it|them|all|total|biggest|largest|highest|smallest|ni|ngapi|gani|kiasi|zime(?:ingia|toka)|ime(?:ingia|toka)|kubwa|zaidi))*\W*$/i;
/** "Nani amelipa kubwa hapo?" (who has paid most there?) is about the file that we have just spoken of. */
const POINTS = /\b(?:hapo|humo|these|those|them|(?:malipo|pesa|miamala|deposits?) (?:hizi|hizo|haya|hayo))\b/i;
const LISTED = 10;
const MOST_DIFFERENCES = 25;
const AGREES = /\bdo(?:es)?\b[^.?!]*\b(?:agree|match|tally)\b|\b(?:i|zi|ya)nalingana\b[^.!]*\?/i;
const DIFFERS = /\b(?:tofauti|differ\w*|ha(?:i|zi|ya)(?:ja)?lingan\w*|(?:do not|don'?t|doesn'?t) (?:match|agree))\b/i;

function sumText(entries: readonly FileEntry[]): string {
  const sums = new Map<string, number>();
  for (const { amount = 0, currency } of entries) sums.set(currency, (sums.get(currency) ?? 0) + Math.abs(amount));
  return [...sums].map(([currency, sum]) => `${currency} ${formatWithCents(sum)}`).join(' + ');
}

function entryText({ name, day, truck, amount, currency, isInBooks, inBooks }: FileEntry): string {
  const money = amount === undefined ? '' : `${currency} ${formatWithCents(Math.abs(amount))}`;
  const side = amount !== undefined && amount < 0 ? 'imetoka' : '';
  const state = inBooks ?? (isInBooks ? 'ipo kwenye mfumo' : 'haipo kwenye mfumo');
  return [name.slice(0, 60), money, side, truck, day, state].filter(Boolean).join(' · ');
}

function isAbout(words: string, title: string): boolean {
  const whose = WHOSE.exec(words)?.[1]?.toLowerCase() ?? '';
  return SAYS_FILE.test(words) && title.toLowerCase().includes(whose);
}

/** The lines that a question names by invoice number or truck. */
function namedIn(words: string, entries: readonly FileEntry[], isOfFile: boolean): readonly FileEntry[] {
  const byNumber = entries.filter(
    ({ name, isNumber }) => isNumber && new RegExp(`(?<![\\w-])${escapeRegExp(name)}(?![\\w-])`, 'i').test(words),
  );
  if (byNumber.length > 0) return OF_LINE.test(words) || isOfFile ? byNumber : [];
  const plates = isOfFile ? platesIn(words) : [];
  return entries.filter(({ truck }) => truck && plates.some((plate) => truckPlatesMatch(plate, truck)));
}

/** Answers a question from the open file. Null if it is about something else. */
export function answerFromFile(
  words: string,
  { title, isSpokenOf, entries, closing, notListed = [] }: OpenFile,
): string | null {
  if (!(isQuestionMessage(words) || WHICH.test(words)) || OF_BOOKS.test(words)) return null;
  const isOfFile =
    isAbout(words, title) ||
    (closing !== undefined && OF_LINES.test(words)) ||
    (isSpokenOf === true && (BARE.test(words) || POINTS.test(words)));
  const named = namedIn(words, entries, isOfFile);
  if (named.length > 0) return [`Kwenye ${title}:`, ...named.map((entry) => `• ${entryText(entry)}`)].join('\n');
  const asksIfSame = AGREES.test(words);
  const isAboutState = MISSING.test(words) || asksIfSame;
  if (!isOfFile && !(isAboutState && !WHOSE.test(words))) return null;
  if (platesIn(words).length > 0) return `${platesIn(words).join(', ')} haipo kwenye ${title}.`;
  if (closing && LAST_BALANCE.test(words)) return `Salio la mwisho kwenye ${title}: ${closing}.`;
  const [inBooks, sides] = [
    isAboutState ? false : THERE.test(words) ? true : null,
    CAME_IN.test(words) ? 1 : WENT_OUT.test(words) ? -1 : 0,
  ];
  const meant = entries.filter(
    ({ isInBooks, inBooks: other, amount = 0 }) =>
      (inBooks === null || (isInBooks && !other) === inBooks) && (sides === 0 || amount * sides > 0),
  );
  const shown = LARGEST.test(words)
    ? meant.toSorted((a, b) => Math.abs(b.amount ?? 0) - Math.abs(a.amount ?? 0)).slice(0, 1)
    : meant;
  const theyLack = THEY_LACK.test(words);
  if (DIFFERS.test(words) || asksIfSame || theyLack) {
    const other = notListed.map((entry) => ({ ...entry, isInBooks: true, inBooks: 'haipo kwenye orodha hii' }));
    const texts = [...(theyLack ? [] : meant), ...other].map((entry) => `• ${entryText(entry)}`);
    const more = texts.length > MOST_DIFFERENCES ? [`… na nyingine ${texts.length - MOST_DIFFERENCES}.`] : [];
    return texts.length === 0
      ? `Kwenye ${title}: hakuna tofauti, mistari yote ${entries.length} ni sawa na mfumo.`
      : [`Tofauti kwenye ${title}: ${texts.length}.`, ...texts.slice(0, MOST_DIFFERENCES), ...more].join('\n');
  }
  if (inBooks === false && meant.length === 0) {
    return `Kwenye ${title}: mistari yote ${entries.length} ipo kwenye mfumo tayari.`;
  }
  const what = [
    sides > 0 ? 'zilizoingia' : sides < 0 ? 'zilizotoka' : '',
    inBooks === null ? '' : inBooks ? 'ambazo zipo kwenye mfumo' : 'ambazo hazipo kwenye mfumo',
  ].filter(Boolean);
  if (LARGEST.test(words) && shown[0]) return `Kwenye ${title}: ${entryText(shown[0])}`;
  return [
    `Kwenye ${title}: mistari ${meant.length}${what.length > 0 ? ` ${what.join(' ')}` : ''}, jumla ${sumText(meant) || 0}.`,
    ...shown.slice(0, LISTED).map((entry) => `• ${entryText(entry)}`),
    ...(shown.length > LISTED ? [`… na mingine ${shown.length - LISTED}.`] : []),
  ].join('\n');
}
