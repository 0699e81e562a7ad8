/*
 * Fills two in-memory stores, keyed by URI, from which the readers get the text of PDFs and
 * pictures. The cases then follow the two ways to a document's text: one for any document, one for
 * statements.
 */
import { pdfs } from '../../../test/platform/pdfText';
import { pictures } from '../../../test/platform/textRecognition';
import { ocrTextFromDocumentAsset, recognizeDocumentTextFromAsset } from './documentText';

pdfs.set('slip.pdf', 'NMB BANK\nAmount: TZS 500,000');
// With 6 characters this stays below the 20 that count as real text.
pdfs.set('content://scan.pdf?id=7', 'Page 1');
pictures.set('slip.jpg', 'Kiasi 500000');

it.each([
  [{ uri: 'slip.pdf', name: 'SLIP.PDF' }, 'NMB BANK\nAmount: TZS 500,000'],
  [{ uri: 'slip.jpg' }, 'Kiasi 500000'],
  [{ uri: 'blurred.jpg' }, ''],
])('reads %j', async (file, text) => {
  expect(await recognizeDocumentTextFromAsset(file)).toBe(text);
});

it('says on a phone that a scanned PDF has no words', async () => {
  // The name has no ending, so the ".pdf" inside the URI must do.
  const scan = { uri: 'content://scan.pdf?id=7', name: 'scan' };
  await expect(recognizeDocumentTextFromAsset(scan)).rejects.toThrow('This PDF can’t be read on a phone.');
});

it('reads statements from their own text', async () => {
  expect(await ocrTextFromDocumentAsset({ uri: 'slip.pdf' })).toBe('NMB BANK\nAmount: TZS 500,000');
  // Empty although this picture has text, since pictures are turned away before any reading.
  expect(await ocrTextFromDocumentAsset({ uri: 'slip.jpg' })).toBe('');
});
