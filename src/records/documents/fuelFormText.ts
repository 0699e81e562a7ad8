import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { readPickedFileBase64 } from '@/platform/pickedFile';

import { extractPlainTextFromPdfAsset, ocrPdfFirstPageViaCanvas } from './documentText';
import { type ExpenseDocumentHints, hasAmounts, mergeHints, parseExpenseDocumentHints } from './fuelFormHints';
import { isPdfFile, type PickedFileAsset } from './pickedFile';
import { recognizeTextFromImageUri } from './pictureText';

async function fetchExpensePdfTextFromApi(token: string, file: PickedFileAsset): Promise<string> {
  const body = { file_name: file.name ?? '', content_base64: await readPickedFileBase64(file) };
  const reply = await fetchAuthedResourcePost('/assistant/parse-expense-pdf', token, body, { onlyReads: true });
  return isJsonRecord(reply) ? fieldText(reply.text) : '';
}

/**
 * What a fuel form says: for a PDF the server is asked first, and the device reads on only while neither a price nor a
 * total is known. A reader that fails leaves what the others gave.
 */
export async function extractCustomerExpenseFromAsset(
  file: PickedFileAsset,
  token: string,
): Promise<{ readonly text: string; readonly hints: ExpenseDocumentHints }> {
  const readers = isPdfFile(file)
    ? [
        () => fetchExpensePdfTextFromApi(token, file),
        () => extractPlainTextFromPdfAsset(file),
        () => ocrPdfFirstPageViaCanvas(file),
      ]
    : [() => recognizeTextFromImageUri(file.uri, file.file)];
  const texts = new Set<string>();
  let hints: ExpenseDocumentHints = {};
  for (const read of readers) {
    if (hasAmounts(hints)) break;
    const text = (await read().catch(() => '')).trim();
    if (!text) continue;
    texts.add(text);
    hints = mergeHints(hints, parseExpenseDocumentHints(text));
  }
  const text = [...texts].join('\n');
  // Litres of one text and the price of another belong together.
  return { text, hints: texts.size > 1 ? mergeHints(hints, parseExpenseDocumentHints(text)) : hints };
}
