import { wrapped } from '@/core/text/wrapped';
import { type Cell, cellText, normalizeHeader } from '@/records/documents/sheets/sheetCells';

const DONE = new Set('done,posted,ok,complete,completed,paid,yes,y,check,posted ok,already posted,imepost'.split(','));

/** How a payment went that moved no money, or whose money came back. */
const FAILED = new RegExp(
  wrapped`
    ^(?:(?:transaction|payment|money|funds|muamala|malipo|pesa) )?(?:
      failed|failure|error|unsuccessful|declined|rejected|reversed|refunded|blocked|
      (?:returned|bounced|sent(?= back)|came(?= back))(?: back)?|timed? ?out|expired|
      (?:insufficient|invalid|wrong) \p{L}+|(?:balance )?not enough(?: \p{L}+)?|(?:salio )?ha(?:li|i|zi)toshi|
      not (?:sent|successful|delivered|received|completed|credited|accepted|processed)|
      (?:i|ya|zi|u)me(?:shindikana|feli|goma|kwama|kataliwa|rudi(?:shwa)?|rejeshwa|batilishwa)|
      ha(?:i|ya|zi|u)(?:ku|ja)(?:fanikiwa|kamilika|tumwa|enda|fika|pokelewa|ingia)|
      [eé]chou[eé]e?|rejet[eé]e?|retourn[eé]e?|rembours[eé]e?
    )(?!\p{L})(?=\s*(?:$|[^\p{L}\d\s]))
  `,
  'iu',
);
const WENT_THROUGH =
  /^(?:transaction |payment )?(?:success(?:ful|fully)?|succeeded|finished|sent(?! back)|delivered|(?:i|ya|zi)me(?:fanikiwa|kamilika|tumwa|fika|isha))\b/i;
const UNDER_WAY = /^(?:pending|processing|in progress|initiated|on hold|inasubiri|inashughulikiwa)\b/i;
const HAS_TIME = /\d[ T]\d{1,2}[:.]\d\d\b/;

const YES = /^\W*(?:y|yes|ndiy?o|oui|✓|✔|x|(?:a|i|zi)me(?:sha)?lipwa)\W*$/i;
const NO = /^\W*(?:n|no|hapana|non|✗|bado)?\W*$/i;
export const saysYes = (cell: Cell) => YES.test(cellText(cell));
export const saysNo = (cell: Cell) => cellText(cell) !== '' && NO.test(cellText(cell));
/** "Paid? Y, N": no amounts, and no words that say anything else */
export const saysWhether = (cells: readonly Cell[]) =>
  cells.some(saysYes) && cells.every((cell) => saysYes(cell) || NO.test(cellText(cell)));

interface StatedLine {
  readonly status: string;
  readonly date: string;
}

/** A wallet or bank tells how each payment went, to the minute. "Completed" then says that money moved, and nothing of the books. */
export const areOutcomes = (lines: readonly StatedLine[]): boolean =>
  lines.some(({ status }) => FAILED.test(status) || WENT_THROUGH.test(status)) ||
  (lines.length > 0 && lines.every(({ status, date }) => status !== '' && HAS_TIME.test(date)));

const LONGEST_OUTCOME = 4;
const MOST_OUTCOMES = 2;

/**
 * Do these cells tell how payments went, and nothing else? Whatever heads them, or under a heading that nobody knows in few
 * different words. Sums below them may stand there, too.
 */
export function tellOutcomes(cells: readonly Cell[], isHeadingKnown = true): boolean {
  const texts = cells.map((cell) => cellText(cell)).filter(Boolean);
  const said = texts.filter((text) => /\p{L}/u.test(text));
  // Of days, one may be "on hold".
  if (said.length * 2 <= texts.length) return false;
  const isOutcome = (text: string) => isNoPayment(text) || WENT_THROUGH.test(text) || DONE.has(normalizeHeader(text));
  const others = new Set(said.filter((text) => !isOutcome(text)).map(normalizeHeader));
  const areFew = [...others].every((text) => !/\d/.test(text) && text.split(' ').length <= LONGEST_OUTCOME);
  const areOutcomes =
    others.size === 0 ||
    (!isHeadingKnown && others.size <= MOST_OUTCOMES && areFew && said.some((text) => FAILED.test(text)));
  return areOutcomes && said.some((text) => isNoPayment(text) || WENT_THROUGH.test(text));
}

/** Among outcomes, whatever isn't said to have gone through hasn't: "Queued", beside "Sent". */
export const isNotThrough = (status: string, others: readonly string[]) =>
  status !== '' &&
  !WENT_THROUGH.test(status) &&
  !DONE.has(normalizeHeader(status)) &&
  (isNoPayment(status) || others.some((other) => WENT_THROUGH.test(other)));

/** Has the payment moved no money, or not yet? */
export const isNoPayment = (status: string) => FAILED.test(status) || UNDER_WAY.test(status);

const IN_BOOKS = /\bposted\b|^imepost/;

/**
 * `areTicked`: the clerk has marked some lines and left others open, so that "Done" says what is in the books. Where each
 * line has its word, it is said of the work, or of the payment.
 */
export function isPostedStatusInFile(cell: Cell, areTicked = true): boolean {
  const status = normalizeHeader(cell);
  if (!areTicked && !IN_BOOKS.test(status)) return false;
  return DONE.has(status) || (status.includes('done') && !/not done|undone/.test(status));
}

const CANCELLED = /^(?:cancell?ed|void(?:ed)?|imefutwa|imeghairiwa)\b/i;

/** Has nothing come of it? What was refused, or isn't done yet, may still be. */
export const isCancelledInFile = (cell: Cell) => CANCELLED.test(cellText(cell));

const REFUSED = new RegExp(
  wrapped`
    ^(?:
      rejected|refused|declined|cancell?ed|void(?:ed)?|imekataliwa|imefutwa|haijakubaliwa|
      (?:annul|refus|rejet)ee?s?|
      haija(?:nunuliwa|fanyika|tumika|chukuliwa)|haikufanyika|
      (?:not (?:yet )?|to be )(?:bought|done|started|purchased|supplied|delivered|taken|used)
    )\b
  `,
  'i',
);

const HEADS_CONSENT = /\b(?:approv|authori[sz]|sanction|idhini|kubali|autoris|valid)\w*/;

/** "No", under "Approved?" */
export const isDenied = (heading: Cell, cell: Cell) =>
  /^(?:no|n|hapana|bado|non|pending|✗|x)$/i.test(cellText(cell)) && HEADS_CONSENT.test(normalizeHeader(heading));

/** "Posho T 938 DBQ (failed)", "Posho - not sent" */
const ASIDE = /\(([^()]+)\)|(?<=\s)[-–—]\s*([^-–—()]+)$/g;

/** Does a remark behind the words for a cost say that its payment failed? */
export const saysFailedAside = (text: string) =>
  [...text.matchAll(ASIDE)].some(([, inBrackets, behind = '']) => FAILED.test((inBrackets ?? behind).trim()));

/** Wherever a line says so; among the words for the cost, "Cancelled trip, parking" is one. */
export function isRefusedInFile(cell: Cell, isNameOfCost = false): boolean {
  const text = cellText(cell).normalize('NFD').replace(/\p{M}/gu, '');
  const [mark = ''] = REFUSED.exec(text) ?? [];
  return mark !== '' && (!isNameOfCost || /^\s*(?:$|[^\p{L}\d\s])/u.test(text.slice(mark.length)));
}
