import { type NamedAmount, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { HALF, ONLY } from '@/assistant/reading/amounts-days/onlySoMuch';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { isTill } from '@/assistant/reading/names/till';
import { findingAt } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { asksAboutLines, linesMeantIn, openLines } from '@/assistant/reconciliation/which-line/lineWords';
import { paymentPlacesIn } from '@/assistant/uploads/told/paymentSaid';
import { SENTENCES } from '@/assistant/uploads/which-line/eachClause';
import { formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import { formatSystemTruckPlate, normTruckPlate } from '@/records/trucks/plates';

/** What a wallet prints itself, also of a till's money */
const OF_WALLET =
  /\b(?:[mt][- ]?pesa|tigo|airtel|halo(?:pesa)?|selcom|wakala|agent|merchant|umetuma|umepokea|completed|pay bill|lipa namba)\b/i;

/**
 * The sheet of a till, and any list without a balance, is kept by hand: whoever has written it may have mistyped an amount. What a
 * bank has moved is certain.
 */
export function isOwnSheet({ accountLabel, fileName, uploadedLines }: BankReconDraft): boolean {
  const texts = [fileName, ...uploadedLines.map(({ narration, words = '' }) => `${narration} ${words}`)];
  const isProven = uploadedLines.some(({ balance }) => balance !== undefined);
  return (isTill(accountLabel) || !isProven) && !texts.some((text) => OF_WALLET.test(text));
}

const DENIES = /(?<!\p{L})(?:si|sio|siyo|not|badala ya|instead of|and not)\s+(?:tzs|tsh|sh|usd)?\s*$/iu;

/** "… ni 45,000", at the end of a clause that is said of a line */
const TELLS = /(?<!\p{L})(?:ni|iwe|ilikuwa|is|was|should be)\s+(?:tzs|tsh|sh)?\s*$/iu;

const CLAUSES = /[,;.]\s+|\s(?=(?:kwa hiyo|so|na bado|and)\s)/i;

/** "Wamelipa 3,600, bado 300": of two amounts that come to the line, the other is still to come. */
function amountMoved(said: string, [first, second, more]: readonly NamedAmount[], whole: number) {
  if (!first || !second) return { moved: first, isRestOwed: false };
  const isOwed = ({ from, to }: NamedAmount) => {
    const [before = ''] = said.slice(0, from).split(CLAUSES).slice(-1);
    const [behind = ''] = said.slice(to).split(CLAUSES);
    return paymentPlacesIn(`${before}${said.slice(from, to)}${behind}`).some(({ is }) => is === 'owed');
  };
  if (more || (first.value ?? 0) + (second.value ?? 0) !== whole) return null;
  return isOwed(first) ? { moved: second, isRestOwed: !isOwed(second) } : { moved: first, isRestOwed: isOwed(second) };
}

interface Corrected {
  readonly draft: BankReconDraft;
  readonly message: string;
  /** What else was said. */
  readonly rest: string;
}

/**
 * "Parking ni 15,000 sio 150,000, nilikosea kuandika": the line with the amount that is denied gets the other one, and so does
 * the only line that is named where nothing is denied: "mzani wa T 726 DLK ni 45,000", "Fundi tumelipa nusu tu".
 */
export function withAmountCorrected(words: string, draft: BankReconDraft): Corrected | null {
  if (!isOwnSheet(draft) || asksAboutLines(words)) return null;
  const sentences = words.split(SENTENCES);
  const isHalf = (sentence: string) => HALF.test(sentence) && ONLY.test(sentence);
  const said = sentences.find((sentence) => readNamedAmounts(sentence).length > 0 || isHalf(sentence)) ?? '';
  const amounts = readNamedAmounts(said);
  const [denied, another] = amounts.filter(({ from }) => DENIES.test(said.slice(0, from)));
  const told = amounts.filter((amount) => amount !== denied);
  if (another || (told.length === 0 && !isHalf(said))) return null;
  const open = openLines(draft).filter(({ amount }) => !denied || amount === denied.value);
  const named = new Set(linesMeantIn(said, open).flatMap(({ lines }) => (lines.length === 1 ? lines : [])));
  const [line, other] = open.length > 1 || !denied ? open.filter((each) => named.has(each.line)) : open;
  const part = line && !other ? amountMoved(said, told, line.amount) : null;
  if (!line || !part) return null;
  const { moved } = part;
  const isTold = moved && TELLS.test(said.slice(0, moved.from)) && !/^[^,;]*\p{L}/u.test(said.slice(moved.to));
  const amount = moved ? moved.value : line.amount / 2;
  const isLess = (part.isRestOwed || ONLY.test(said)) && (amount ?? 0) < line.amount;
  if (!amount || amount === line.amount || !(denied || isTold || isLess)) return null;
  const uploadedLines = draft.uploadedLines.map((each) =>
    each.number === line.line ? { ...each, ...(each.debit > 0 ? { debit: amount } : { credit: amount }) } : each,
  );
  const message = `✓ Mstari ${line.line}: ${formatWithCents(amount)}, sio ${formatWithCents(line.amount)}.`;
  const rest = sentences.filter((sentence) => sentence !== said && /\p{L}/u.test(sentence)).join('. ');
  return { draft: { ...draft, uploadedLines }, message, rest };
}

/** "T 202 DMV ni DMW", "not 202 DMV, 202 DMW" */
const OTHER_LETTERS = new RegExp(
  wrapped`
    \bT?\s?(\d{3})\s?([A-Z]{3})\s+(?:(?:hiyo|hapo|ile)\s+)?(?:ni|is|iwe|should be|weka|ilikuwa|was)\s+(?:T?\s?(\d{3})\s?)?([A-Z]{3})(?![\p{L}\d])
  `,
  'iu',
);

const isOf =
  (plate: string) =>
  ({ narration, truck = '' }: BankReconLine) =>
    normTruckPlate(narration).includes(plate) || normTruckPlate(truck) === plate;

/** "…, gari ni T 744 DBK" */
const TRUCK_IS =
  /[,;.]\s+(?:(?:gari|lori|truck|plate|namba|hiyo|it)(?:\s+(?:yake|lake|sahihi))?\s+)?(?:ni|iwe|is|was|should be)\s+(?:ya\s+)?$/iu;

/** "Hiyo 930,000 bank wameandika T 381 DZB, gari ni T 744 DBK": the truck of the only line that has the first one. */
function otherTruckSaid(words: string, { uploadedLines }: BankReconDraft) {
  const [own, other, another] = platePlacesIn(words);
  if (!own || !other || another || !TRUCK_IS.test(words.slice(0, other.from))) return null;
  const amounts = readNamedAmounts(words.slice(0, own.from)).map(({ value }) => value);
  const lines = uploadedLines.filter(isOf(normTruckPlate(own.plate)));
  const named = lines.filter(({ debit, credit }) => amounts.includes(debit || credit));
  const [line, more] = named.length > 0 ? named : lines;
  return line && !more ? { line, truck: other.plate } : null;
}

/** A truck that is written wrong on a single line: the command that puts it right. */
export function truckCorrected(words: string, draft: BankReconDraft): string | null {
  const told = otherTruckSaid(words, draft);
  if (told && findingAt(draft, told.line.number))
    return `mstari ${told.line.number} ni ${withoutPlate(told.line.narration).trim()} ya ${formatSystemTruckPlate(told.truck)}`;
  const [, digits = '', letters = '', otherDigits = digits, others = ''] = OTHER_LETTERS.exec(words) ?? [];
  const [line, another] = digits ? draft.uploadedLines.filter(isOf(normTruckPlate(`T${digits}${letters}`))) : [];
  if (!line || another || !findingAt(draft, line.number)) return null;
  const what = withoutPlate(line.narration).trim();
  return `mstari ${line.number} ni ${what} ya ${formatSystemTruckPlate(`T${otherDigits}${others}`.toUpperCase())}`;
}
