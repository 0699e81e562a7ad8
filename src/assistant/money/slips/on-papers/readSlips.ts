import { withTrucksOfPaper } from '@/assistant/lists/misreadPlates';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { businessDay } from '@/core/time/businessTime';
import { isCalendarDay } from '@/core/time/calendarDays';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { slipsOfList } from '@/records/documents/payment-lists/listedPayments';
import type { PickedFileAsset } from '@/records/documents/pickedFile';
import { parseSlipHintsFromText, type SlipHints } from '@/records/documents/slipHints';
import { isLongAgo, withoutMisread } from '@/records/documents/slips/slipAmounts';
import { hidesPaper, mayHoldAnother, slipsInText } from '@/records/documents/slips/slipsInText';

type Paper = Pick<PickedFileAsset, 'uri'> & { readonly name: string };

/**
 * The slips of a photo or a PDF: several may lie on it. The company's trucks tell which plate was misread, and whose trailer it
 * is. Fails for a file that can't be opened.
 */
export async function readSlips(file: PickedFileAsset & Paper, token: string) {
  const { text, misread } = await withTrucksOfPaper(await recognizeDocumentTextFromAsset(file), token);
  // "Trailer reg. T 143 EEF" is written where its truck has none.
  const trucks = misread.flatMap(({ truck, isTrailer }) => (isTrailer ? truck : []));
  const named = trucks.reduce((read, truck) => read.replaceAll(truck, `lori ${truck}`), text);
  return { slips: slipsOn(named, file), misread };
}

/** "IMG-20261216-WA0012", "Screenshot_2026-12-16": phones name a photo by its day. */
const DAY_OF_PHOTO = /(?<!\d)(20\d\d)([-_.]?)([01]\d)\2([0-3]\d)(?!\d)/;

/** Where a slip shows no day, it was most likely paid when its photo was taken. */
function withDayOfPhoto(hints: SlipHints, name: string): SlipHints {
  const [, year, , month, day] = DAY_OF_PHOTO.exec(name) ?? [];
  const date = [year, month, day].join('-');
  const isMeant = !hints.date && isCalendarDay(date) && date <= businessDay() && !isLongAgo(date);
  return isMeant ? { ...hints, date, isDateGuessed: true } : hints;
}

/** Those on a paper whose text was read already. */
export function slipsOn(text: string, file: Paper): readonly SlipBatchItem[] {
  const texts = slipsInText(text);
  const isListed = slipsOfList(text).length > 0;
  const isOver = hidesPaper(text, texts.length);
  return texts.map((text, place) => ({
    label: texts.length > 1 ? `${file.name} (${place + 1})` : file.name,
    uri: file.uri,
    hints: withDayOfPhoto(withoutMisread(parseSlipHintsFromText(text)), file.name),
    ...(isListed ? { isListed } : ((isOver && place === 0) || mayHoldAnother(text)) && { hasMore: true }),
  }));
}
