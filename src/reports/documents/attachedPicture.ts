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

/** The web address of the picture that proves a payment. A path on somebody's device or a bare name is none. */
export function readOptionalAttachmentImageUri(record: JsonRecord): string | null {
  return firstFilledText(record, PICTURE, (text) => !/^https?:\/\//i.test(text)) || null;
}
