import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

const PICTURE = fieldList(
  'attachment_url',
  'image_url',
  'proof_url',
  'receipt_url',
  'photo_url',
  'document_url',
  'receipt_image',
  'proof_image',
  'image',
  'attachment',
  'photo',
);

/** Web address of the photo that proves a payment. Null if the record only has a path on a device or a file name. */
export function readOptionalAttachmentImageUri(record: JsonRecord): string | null {
  return firstFilledText(record, PICTURE, (text) => !/^https?:\/\//i.test(text)) || null;
}
