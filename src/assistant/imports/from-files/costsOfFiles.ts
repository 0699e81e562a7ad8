import { withFeesApart } from '@/assistant/imports/cost-kinds/feesApart';
import { type MisreadPlate, withTrucksOfPaper } from '@/assistant/lists/misreadPlates';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { findAccount } from '@/assistant/money/names/accounts';
import { slipsOn } from '@/assistant/money/slips/on-papers/readSlips';
import { HIDES_ANOTHER } from '@/assistant/money/slips/on-papers/slipDoubts';
import { accountOfReceipt } from '@/assistant/money/slips/on-papers/slipInRecords';
import { isSamePayment, mayBeSamePayment, withoutPhotosAgain } from '@/assistant/money/slips/on-papers/slipTwins';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { slipsNamed } from '@/assistant/money/slips/which-slips/meantSlips';
import { paidForIn } from '@/assistant/reading/costs/paidFor';
import type { Upload, UploadedFile } from '@/assistant/uploads/upload';
import { fieldText } from '@/core/json/jsonRecord';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { readSupplierStatementRowsFromAsset } from '@/records/documents/expenseFiles';
import { paperIs } from '@/records/documents/payment-proof/paperState';
import { showsPaid } from '@/records/documents/payment-proof/paymentState';
import { isPictureFile } from '@/records/documents/pickedFile';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';
import { areAtOtherTimes } from '@/records/documents/slips/copiesOfSlip';
import { areMessages } from '@/records/documents/slips/slipsInText';
import { formatSystemTruckPlate } from '@/records/trucks/plates';
import { costsOfPhone } from './ownMoney';

const NO_READER = 'Kisoma maandishi ya picha hakipatikani sasa hivi. Jaribu tena baadaye, au pakia Excel/PDF.';

const isPicture = (file: UploadedFile) => isPictureFile(file) || file.kind === 'image';

async function readPicture(file: UploadedFile): Promise<string> {
  const text = isPicture(file) ? await recognizeDocumentTextFromAsset(file) : '';
  if (isPicture(file) && !text && !isOcrNativeAvailable()) throw new Error(NO_READER);
  return text;
}

const linesOf = (file: UploadedFile, text: string): Promise<readonly ExpenseFileRow[]> =>
  isPicture(file)
    ? readSupplierStatementRowsFromAsset({ ...file, name: 'statement.jpg' }, text)
    : readSupplierStatementRowsFromAsset(file);

export async function readCostLines(file: UploadedFile): Promise<readonly ExpenseFileRow[]> {
  return linesOf(file, await readPicture(file));
}

/** What a wallet or a bank shows of a payment is no seller's receipt: it may name whom it went to without a word for that. */
const wasSent = ({ hints: { beneficiary, rawText = '' } }: SlipBatchItem) =>
  beneficiary !== undefined || (paperIs(rawText) === undefined && showsPaid(rawText, 'told'));

/** The cost of each photographed paper may have been bought, and owed, before. */
function withPaidFor(lines: readonly ExpenseFileRow[], text: string, slips: readonly SlipBatchItem[]) {
  if (lines.length !== slips.length) return lines;
  return lines.map((line, at) => {
    const slip = slips[at];
    const own = slips.length === 1 ? text : (slip?.hints.rawText ?? '');
    return slip?.hints.amount === line.total || slips.length === 1
      ? { ...line, ...paidForIn(own, slip !== undefined && wasSent(slip)) }
      : line;
  });
}

/** "From HARBO LOGISTICS 06619236980", "Cash box: Dar es Salaam": an account of the company, by its number or name, has paid. */
async function withPayingAccount(lines: readonly ExpenseFileRow[], slips: readonly SlipBatchItem[], token: string) {
  const accounts = await loadBanks(token).catch(() => []);
  const isOpen = ({ paidFrom = '' }: ExpenseFileRow) => !paidFrom || findAccount(accounts, paidFrom) === null;
  if (slips.length === 0 || !lines.some(isOpen)) return lines;
  const [account, another] = new Set(slips.map((slip) => accountOfReceipt(slip, accounts)));
  const paidFrom = another ? '' : fieldText(account?.account_name);
  return paidFrom ? lines.map((line) => (isOpen(line) ? { ...line, paidFrom, isPaid: true as const } : line)) : lines;
}

interface Picture {
  readonly file: UploadedFile;
  readonly misread: readonly MisreadPlate[];
  readonly slips: readonly SlipBatchItem[];
  readonly lines: readonly ExpenseFileRow[];
  /** Which of the payments on it nobody has spoken of, or that another one can't be read */
  readonly left?: string;
}

async function readCosts(file: UploadedFile, words: string, token: string): Promise<Picture> {
  const read = await readPaper(file, words, token);
  return { ...read, lines: await withPayingAccount(read.lines, read.slips, token) };
}

async function readPaper(file: UploadedFile, words: string, token: string): Promise<Picture> {
  const { text, misread } = await withTrucksOfPaper(await readPicture(file), token);
  const shown = file.kind === 'image' ? slipsOn(text, file) : [];
  // "Posho ya Hamisi", beside a screen that shows what others were sent, too
  const named = areMessages(text) ? slipsNamed(shown, words) : null;
  if (named) {
    const own = named.items.map(({ hints }) => hints.rawText).join('\f');
    return { file, misread, slips: named.items, left: named.left, lines: await linesOf(file, own) };
  }
  const { kept: slips } = withoutPhotosAgain(shown, '');
  const isHiding = slips.some(({ hasMore }) => hasMore);
  const areOnce = slips.length < shown.length;
  // The customer's copy and the agent's lie beside each other: only one of them is read. So is what lies over another paper.
  const own = areOnce || (isHiding && slips.length === 1) ? slips.map(({ hints }) => hints.rawText).join('\f') : text;
  const lines = withPaidFor(await linesOf(file, own), own, slips);
  return {
    file,
    misread,
    slips,
    lines: areOnce ? lines.map((line) => ({ ...line, isTwice: true as const })) : lines,
    ...(isHiding && { left: `⚠️ ${file.name}: ${HIDES_ANOTHER}.` }),
  };
}

const isSamePaper = (one: ExpenseFileRow, other: ExpenseFileRow) =>
  (one.documentNumber ?? '').length > 3 &&
  one.documentNumber === other.documentNumber &&
  one.total === other.total &&
  one.currency === other.currency &&
  one.description === other.description;

/** The photo whose lines leave less to ask, and else the one that lists more. */
function clearerOf(one: Picture, other: Picture): Picture {
  const doubtsOf = ({ lines }: Picture) => lines.filter(({ doubt, truckHint }) => doubt || !truckHint).length;
  const [first, second] = [one, other].map(doubtsOf);
  if (first !== second) return Number(first) < Number(second) ? one : other;
  return other.lines.length > one.lines.length ? other : one;
}

/** Several pictures may show the same payments: what is surely the same counts once, and of what only resembles another the user is asked. */
function ofEachPaper(read: readonly Picture[], words: string): readonly Picture[] {
  const kept: Picture[] = [];
  for (const picture of read) {
    const isShownOn = (earlier: Picture, test: typeof isSamePayment) =>
      picture.slips.length > 0 &&
      picture.slips.length === earlier.slips.length &&
      picture.slips.every(({ hints }, at) => test(earlier.slips[at]?.hints ?? {}, hints, words));
    const at = kept.findIndex((earlier) => isShownOn(earlier, isSamePayment));
    const first = kept[at];
    if (first) {
      const clearer = clearerOf(first, picture);
      kept[at] = { ...clearer, lines: clearer.lines.map((line) => ({ ...line, isTwice: true as const })) };
    } else if (kept.some((earlier) => isShownOn(earlier, mayBeSamePayment))) {
      kept.push({ ...picture, lines: picture.lines.map((line) => ({ doubt: 'seen before' as const, ...line })) });
    } else kept.push(picture);
  }
  return kept;
}

/** A payment whose number stands on two photos counts once, whatever else is on them. */
function withoutRepeated(pictures: readonly Picture[]): readonly ExpenseFileRow[] {
  const kept: { line: ExpenseFileRow; readonly on: Picture }[] = [];
  for (const on of pictures) {
    const areApart = ({ slips }: Picture) =>
      slips.every((slip) => on.slips.every(({ hints }) => areAtOtherTimes(slip.hints, hints)));
    for (const line of on.lines) {
      const first = kept.find(
        (each) => each.on !== on && !areApart(each.on) && !each.line.isTwice && isSamePaper(each.line, line),
      );
      if (first) first.line = { ...first.line, isTwice: true };
      else kept.push({ line, on });
    }
  }
  return kept.map(({ line }) => line);
}

/** Of a truck that another photo shows as it is, nobody needs to hear how one has misread it. */
const misreadOnAll = (pictures: readonly Picture[]) =>
  pictures.flatMap(({ misread }) =>
    misread.filter(({ truck }) =>
      pictures.every(
        (other) =>
          other.misread.some((each) => each.truck === truck) ||
          other.slips.every(({ hints }) => formatSystemTruckPlate(hints.truckPlate) !== truck),
      ),
    ),
  );

/** Receipts that are handed over together are one list, and each other file is one of its own: `others` wait. */
export async function costsOfFiles({ files, words, options, isOwnMoney }: Upload) {
  const taken = files.every(({ kind }) => kind === 'image') ? files : files.slice(0, 1);
  const read = await Promise.all(taken.map((file) => readCosts(file, words, options.token ?? '')));
  const listed = withoutRepeated(ofEachPaper(read, words));
  const lines = withFeesApart(isOwnMoney ? await costsOfPhone(files[0], listed) : listed);
  return {
    lines: read.length > 1 ? lines.map((line, rowIndex) => ({ ...line, rowIndex, isOwnPaper: true as const })) : lines,
    slips: read.flatMap((each) => each.slips),
    misread: misreadOnAll(read),
    left: read.flatMap((each) => each.left ?? []).join('\n'),
    names: taken.map(({ name }) => name).join(', '),
    // What one of them is called says nothing of the others.
    title: taken.length > 1 ? `picha ${taken.length}` : files[0].name || 'expenses.xlsx',
    withoutCosts: read.flatMap((each) => (each.lines.length > 0 ? [] : each.file.name)),
    others: files.slice(taken.length),
  };
}
