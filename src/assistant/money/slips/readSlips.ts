import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import type { PickedFileAsset } from '@/records/documents/pickedFile';
import { removeMisreadAmounts } from '@/records/documents/slipAmounts';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { mayShowSecondPayment, splitIntoSlips } from '@/records/documents/splitIntoSlips';

import type { SlipBatchItem } from './slipBatch';

/** Reads the slips in a photo or a PDF, which may contain several. Throws if the file can't be opened. */
export async function readSlips(file: PickedFileAsset & { readonly name: string }): Promise<readonly SlipBatchItem[]> {
  const texts = splitIntoSlips(await recognizeDocumentTextFromAsset(file));
  return texts.map((text, place) => ({
    label: texts.length > 1 ? `${file.name} (${place + 1})` : file.name,
    uri: file.uri,
    hints: removeMisreadAmounts(parseSlipHintsFromText(text)),
    ...(mayShowSecondPayment(text) && { hasMore: true }),
  }));
}
