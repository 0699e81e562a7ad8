import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import type { PickedFileAsset } from '@/records/documents/pickedFile';
import { withoutMisread } from '@/records/documents/slipAmounts';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { mayHoldAnother, slipsInText } from '@/records/documents/slipsInText';

import type { SlipBatchItem } from './slipBatch';

/** The slips of a photo or a PDF: several may lie on it. Fails for a file that can't be opened. */
export async function readSlips(file: PickedFileAsset & { readonly name: string }): Promise<readonly SlipBatchItem[]> {
  const texts = slipsInText(await recognizeDocumentTextFromAsset(file));
  return texts.map((text, place) => ({
    label: texts.length > 1 ? `${file.name} (${place + 1})` : file.name,
    uri: file.uri,
    hints: withoutMisread(parseSlipHintsFromText(text)),
    ...(mayHoldAnother(text) && { hasMore: true }),
  }));
}
