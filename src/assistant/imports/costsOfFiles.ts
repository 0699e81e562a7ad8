/*
 * Turns an upload into cost lines, with the payment slips and misread plates found on the way.
 * Pictures are read as text first, and the lines are taken from that text; other files go to the
 * statement reader as they are. An upload of pictures alone becomes one list in which a payment
 * photographed twice counts once, while from any other upload only the first file is read.
 */
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { readSupplierStatementRowsFromAsset } from '@/records/documents/expenseFiles';
import { isPictureFile } from '@/records/documents/pickedFile';
import { isOcrNativeAvailable, recognizeTextFromImageUri } from '@/records/documents/pictureText';

import { withTrucksOfPaper } from '../lists/misreadPlates';
import { slipsOn } from '../money/slips/readSlips';
import type { SlipBatchItem } from '../money/slips/slipBatch';
import { paidForIn } from '../reading/paidFor';
import type { Upload, UploadedFile } from '../uploads/upload';

const NO_READER = 'Kisoma maandishi ya picha hakipatikani sasa hivi. Jaribu tena baadaye, au pakia Excel/PDF.';

const isPicture = (file: UploadedFile) => isPictureFile(file) || file.kind === 'image';

async function readPicture(file: UploadedFile): Promise<string> {
  const text = isPicture(file) ? await recognizeTextFromImageUri(file.uri, file.file) : '';
  // A picture without text is no error while the reader is there; it just goes on with an empty
  // text.
  if (isPicture(file) && !text && !isOcrNativeAvailable()) throw new Error(NO_READER);
  return text;
}

const linesOf = (file: UploadedFile, text: string): Promise<readonly ExpenseFileRow[]> =>
  isPicture(file)
    ? readSupplierStatementRowsFromAsset({ ...file, name: 'statement.jpg' }, text)
    : readSupplierStatementRowsFromAsset(file);

/**
 * Gives the lines alone, from the text as it was read: plates aren't put right and slips aren't
 * looked for, as readCosts does.
 */
export async function readCostLines(file: UploadedFile): Promise<readonly ExpenseFileRow[]> {
  return linesOf(file, await readPicture(file));
}

/** The only cost of a photographed paper may have been bought, and owed, before. */
function withPaidFor(lines: readonly ExpenseFileRow[], text: string, [slip, another]: readonly SlipBatchItem[]) {
  // With a second slip or line, nothing tells which cost the words on the paper belong to.
  return slip && !another && lines.length === 1
    ? lines.map((line) => ({ ...line, ...paidForIn(text, slip.hints.beneficiary !== undefined) }))
    : lines;
}

async function readCosts(file: UploadedFile, token: string) {
  // Plates come first, because both the slips and the lines are read from the corrected text.
  const { text, misread } = await withTrucksOfPaper(await readPicture(file), token);
  const slips = file.kind === 'image' ? slipsOn(text, file) : [];
  return { file, misread, slips, lines: withPaidFor(await linesOf(file, text), text, slips) };
}

/**
 * Short or missing numbers prove nothing, as different papers may share a "12"; from four
 * characters on, the number counts if amount, currency and description agree too.
 */
const isSamePaper = (one: ExpenseFileRow, other: ExpenseFileRow) =>
  (one.documentNumber ?? '').length > 3 &&
  one.documentNumber === other.documentNumber &&
  one.total === other.total &&
  one.currency === other.currency &&
  one.description === other.description;

/** Two photos of one payment name its number twice: it counts once. */
function withoutPhotosAgain(files: readonly (readonly ExpenseFileRow[])[]): readonly ExpenseFileRow[] {
  const kept: ExpenseFileRow[] = [];
  for (const lines of files) {
    // Fixed before the file's own lines are added, so two equal lines on one paper both stay.
    const before = kept.length;
    for (const line of lines) {
      // A kept line takes in one repeat only. Where two photos each show the same two equal lines,
      // they pair off and two remain, not one.
      const at = kept.findIndex((each, place) => place < before && !each.isTwice && isSamePaper(each, line));
      const first = kept[at];
      if (first) kept[at] = { ...first, isTwice: true };
      else kept.push(line);
    }
  }
  return kept;
}

/** Receipts that are handed over together are one list, and each other file is one of its own: `others` wait. */
export async function costsOfFiles({ files, options }: Upload) {
  const taken = files.every(({ kind }) => kind === 'image') ? files : files.slice(0, 1);
  // Results keep the order of the files, so the earlier photo's line is the one kept. One picture
  // that fails to read fails the whole upload.
  const read = await Promise.all(taken.map((file) => readCosts(file, options.token ?? '')));
  const lines = withoutPhotosAgain(read.map((each) => each.lines));
  // Lines of several papers are numbered anew, since `rowIndex` has to be unique in the joined
  // list: withFeeLeft keeps one row for each.
  return {
    lines: read.length > 1 ? lines.map((line, rowIndex) => ({ ...line, rowIndex, isOwnPaper: true as const })) : lines,
    slips: read.flatMap((each) => each.slips),
    misread: read.flatMap((each) => each.misread),
    names: taken.map(({ name }) => name).join(', '),
    // What one of them is called says nothing of the others.
    title: taken.length > 1 ? `picha ${taken.length}` : files[0].name || 'expenses.xlsx',
    withoutCosts: read.flatMap((each) => (each.lines.length > 0 ? [] : each.file.name)),
    others: files.slice(taken.length),
  };
}
