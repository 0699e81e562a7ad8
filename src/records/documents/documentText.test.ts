import { pdfs } from '../../../test/platform/pdfText';
import { pictures } from '../../../test/platform/textRecognition';
import { ocrTextFromDocumentAsset, recognizeDocumentTextFromAsset } from './documentText';

pdfs.set('slip.pdf', 'NMB BANK\nAmount: TZS 500,000');
pdfs.set('content://scan.pdf?id=7', 'Page 1');
pictures.set('slip.jpg', 'Kiasi 500000');
pictures.set('offer.pdf.png', 'PRO FORMA 619');
pictures.set(
  'stamped.jpg',
  'ANKARA 22/12/2026\nELIPWA\n29/12/2026\nPAIN\nPA1D 29 DEC 2026\nPROC ESSED\nIme lip wa\nExpiry date 27112/2027',
);
pictures.set('written.jpg', '7671 DXT pancha + tube\n7 160 DXJ 7 250 CTN\n1907 LPO');
pictures.set('screen.jpg', '14:31 4G 23%\nUmelipa\n646,800\uFEFF TZS');

it.each([
  [{ uri: 'slip.pdf', name: 'SLIP.PDF' }, 'NMB BANK\nAmount: TZS 500,000'],
  [{ uri: 'slip.jpg' }, 'Kiasi 500000'],
  [{ uri: 'offer.pdf.png', name: 'offer.pdf.png' }, 'PRO FORMA 619'],
  [{ uri: 'blurred.jpg' }, ''],
  [
    { uri: 'stamped.jpg' },
    'ANKARA 22/12/2026\nIMELIPWA\n29/12/2026\nPAIN\nPAID 29 DEC 2026\nPROCESSED\nImelipwa\nExpiry date 27/12/2027',
  ],
  // What a phone shows is clear, however faint.
  [{ uri: 'screen.jpg' }, '14:31 4G 23%\nUmelipa\n646,800 TZS'],
  [{ uri: 'written.jpg' }, 'T671 DXT pancha + tube\nT 160 DXJ 7 250 CTN\n1907 LPO'],
])('reads %j', async (file, text) => {
  expect(await recognizeDocumentTextFromAsset(file)).toBe(text);
});

it('says on a phone that a scanned PDF has no words', async () => {
  const scan = { uri: 'content://scan.pdf?id=7', name: 'scan' };
  await expect(recognizeDocumentTextFromAsset(scan)).rejects.toThrow('This PDF can’t be read on a phone.');
});

it('reads statements from their own text', async () => {
  expect(await ocrTextFromDocumentAsset({ uri: 'slip.pdf' })).toBe('NMB BANK\nAmount: TZS 500,000');
  expect(await ocrTextFromDocumentAsset({ uri: 'slip.jpg' })).toBe('');
});
