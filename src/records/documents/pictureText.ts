import type { PickedFile } from '@/platform/pickedFile';
import { textRecognition } from '@/platform/textRecognition';

import { linearizeOcrBlocks, OCR_DOCUMENT_BREAK } from './ocrLines';
import { papersBeside } from './papersBeside';
import { isSlipText } from './slipsInText';
import { uprightText } from './uprightText';

/** False where this build has no reader, and after a browser couldn't load it: the next picture tries again. */
export function isOcrNativeAvailable(): boolean {
  return textRecognition.isAvailable();
}

/** The words of a picture as people read them; empty for one that can't be read. */
export async function recognizeTextFromImageUri(uri: string, file?: Blob): Promise<string> {
  return readPicture({ uri, file });
}

/** Readers take a logo, or a stamp over a letter, for one: a currency has its amount beside it. */
const NO_CURRENCY = /[£€](?!\s?(?:\d\.\d\d|\d{2}[\d,.]*)(?![a-z\d]))/gi;

/** "1 221 DVF": a plate begins with a T, which a photo takes for a stroke. */
const PLATE_OF_STROKE =
  /(?<![\w.,/-])[1Il|](?= ?\d{3} ?(?!(?:TZS|TSH|USD|KES|UGX|RWF|ZMW|CDF|BIF|MWK|KGS|LTR|LTS|PCS|PKT|BAG|BOX)\b)[A-Z]{3}\b)/g;

async function readPicture(picture: PickedFile): Promise<string> {
  if (!picture.file && !picture.uri.trim()) return '';
  try {
    const { blocks: seen, text } = await textRecognition.recognise(picture);
    const blocks = uprightText(seen);
    const papers = papersBeside(blocks, (side) => isSlipText(linearizeOcrBlocks(side)));
    return papers
      .map((paper) => linearizeOcrBlocks(paper, text))
      .join(OCR_DOCUMENT_BREAK)
      .replace(NO_CURRENCY, 'E')
      .replace(PLATE_OF_STROKE, 'T');
  } catch {
    return '';
  }
}
