import { pdfText } from '@/platform/pdfText';

import { isPdfFile, isPictureFile, type PickedFileAsset } from './pickedFile';
import { recognizeTextFromImageUri } from './pictureText';

/** A PDF with fewer characters than this is a scan. */
const LEAST_TEXT = 20;
const NO_PDF_PICTURES = 'This PDF can’t be read on a phone. Choose an Excel or CSV file, or open the app in a browser.';

const FUEL_LINE =
  /(?<![\d,.])\d{1,4}(?:,\d{3})*(?:\.\d{1,2})? \d{2,4}(?:\.\d+)? \d{1,3}(?:,\d{3})*(?:\.\d{1,2})?(?![\d,])/;
const NAMED_AMOUNT = /\b(?:total|jumla|amount)\b ?[:-]? ?(?:(?:TZS|TSH) ?)?\d/i;

/** The lines of a PDF's own text, which a scan doesn't have. */
export function extractPdfTextLinesFromAsset(file: PickedFileAsset): Promise<readonly string[]> {
  return pdfText.readLines(file);
}

export async function extractPlainTextFromPdfAsset(file: PickedFileAsset): Promise<string> {
  return (await extractPdfTextLinesFromAsset(file)).join('\n');
}

/** Empty on phones, which can't draw PDF pages. */
export async function ocrPdfFirstPageViaCanvas(file: PickedFileAsset): Promise<string> {
  const page = await pdfText.drawFirstPage(file).catch(() => null);
  return page ? recognizeTextFromImageUri('', page) : '';
}

/** Empty for a picture without text. Throws for a PDF that this device can't read. */
export async function recognizeDocumentTextFromAsset(file: PickedFileAsset): Promise<string> {
  if (!isPdfFile(file) && !/\.pdf/i.test(file.uri)) return recognizeTextFromImageUri(file.uri, file.file);
  // Closes the wide gaps between labels and their values.
  const own = (await extractPlainTextFromPdfAsset(file)).replace(/ {2,}/g, ' ');
  if (own.length >= LEAST_TEXT) return own;
  const page = await pdfText.drawFirstPage(file);
  if (!page) throw new Error(NO_PDF_PICTURES);
  return (await recognizeTextFromImageUri('', page)) || own;
}

function pdfTextLikelyHasFuelAmounts(text: string): boolean {
  const line = text.replace(/\s+/g, ' ');
  return FUEL_LINE.test(line) || NAMED_AMOUNT.test(line);
}

/** The amounts of statements and fuel forms are often only a picture on the page, so that is read too. */
export async function ocrTextFromDocumentAsset(file: PickedFileAsset): Promise<string> {
  if (isPictureFile(file)) return '';
  const own = await extractPlainTextFromPdfAsset(file);
  if (!isPdfFile(file) || (own.length >= LEAST_TEXT && pdfTextLikelyHasFuelAmounts(own))) return own;
  return [own, await ocrPdfFirstPageViaCanvas(file)].filter(Boolean).join('\n');
}
