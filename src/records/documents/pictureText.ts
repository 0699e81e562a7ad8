import type { PickedFile } from '@/platform/pickedFile';
import { textRecognition } from '@/platform/textRecognition';

import { linearizeOcrBlocks, OCR_DOCUMENT_BREAK } from './ocrLines';
import { rotateTextUpright } from './rotateTextUpright';
import { isSlipText } from './splitIntoSlips';
import { splitSideBySideDocuments } from './splitSideBySideDocuments';

/** False if this build has no OCR, or if the browser couldn't load it yet. */
export function isOcrNativeAvailable(): boolean {
  return textRecognition.isAvailable();
}

/** Empty if the picture can't be read. */
export async function recognizeTextFromImageUri(uri: string, file?: Blob): Promise<string> {
  return readPicture({ uri, file });
}

/** OCR may read a logo or a stamp as "£" or "€". Without an amount beside it, that isn't a currency. */
const NO_CURRENCY = /[£€](?!\s?(?:\d\.\d\d|\d{2}[\d,.]*)(?![a-z\d]))/gi;

/** OCR may read the "T" at the start of a plate as a stroke, as in "1 221 DVF". */
const PLATE_OF_STROKE =
  /(?<![\w.,/-])[1Il|](?= ?\d{3} ?(?!(?:TZS|TSH|USD|KES|UGX|RWF|ZMW|CDF|BIF|MWK|KGS|LTR|LTS|PCS|PKT|BAG|BOX)\b)[A-Z]{3}\b)/g;

async function readPicture(picture: PickedFile): Promise<string> {
  if (!picture.file && !picture.uri.trim()) return '';
  try {
    const { blocks: seen, text } = await textRecognition.recognise(picture);
    const blocks = rotateTextUpright(seen);
    const papers = splitSideBySideDocuments(blocks, (side) => isSlipText(linearizeOcrBlocks(side)));
    return papers
      .map((paper) => linearizeOcrBlocks(paper, text))
      .join(OCR_DOCUMENT_BREAK)
      .replace(NO_CURRENCY, 'E')
      .replace(PLATE_OF_STROKE, 'T');
  } catch {
    return '';
  }
}
