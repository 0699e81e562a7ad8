import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import type { PickedFileAsset } from '@/records/documents/pickedFile';
import { withoutMisreadAmounts } from '@/records/documents/slipAmounts';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { mayHoldAnother, slipsInText } from '@/records/documents/slipsInText';

import type { SlipBatchItem } from './slipBatch';

/** Reads the slips in a photo or a PDF, which may contain several. Throws if the file can't be opened. */
export async function readSlips(file: PickedFileAsset & { readonly name: string }): Promise<readonly SlipBatchItem[]> {
  const texts = slipsInText(await recognizeDocumentTextFromAsset(file));
  return texts.map((text, place) => ({
    label: texts.length > 1 ? `${file.name} (${place + 1})` : file.name,
    uri: file.uri,
    hints: withoutMisreadAmounts(parseSlipHintsFromText(text)),
    ...(mayHoldAnother(text) && { hasMore: true }),
  }));
}
