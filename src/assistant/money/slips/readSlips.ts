import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import type { PickedFileAsset } from '@/records/documents/pickedFile';
import { withoutMisread } from '@/records/documents/slipAmounts';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { mayHoldAnother, slipsInText } from '@/records/documents/slipsInText';

import type { SlipBatchItem } from './slipBatch';

type Paper = Pick<PickedFileAsset, 'uri'> & { readonly name: string };

/** The slips of a photo or a PDF: several may lie on it. Fails for a file that can't be opened. */
export async function readSlips(file: PickedFileAsset & Paper): Promise<readonly SlipBatchItem[]> {
  return slipsOn(await recognizeDocumentTextFromAsset(file), file);
}

/** Those on a paper whose text was read already. */
export function slipsOn(text: string, file: Paper): readonly SlipBatchItem[] {
  const texts = slipsInText(text);
  return texts.map((text, place) => ({
    label: texts.length > 1 ? `${file.name} (${place + 1})` : file.name,
    uri: file.uri,
    hints: withoutMisread(parseSlipHintsFromText(text)),
    ...(mayHoldAnother(text) && { hasMore: true }),
  }));
}
