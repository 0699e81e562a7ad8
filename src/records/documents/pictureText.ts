import type { PickedFile } from '@/platform/pickedFile';
import { textRecognition } from '@/platform/textRecognition';

import { linearizeOcrBlocks } from './ocrLines';

/** False where this build has no reader, and after a browser couldn't load it: the next picture tries again. */
export function isOcrNativeAvailable(): boolean {
  return textRecognition.isAvailable();
}

/** The words of a picture as people read them; empty for one that can't be read. */
export async function recognizeTextFromImageUri(uri: string, file?: Blob): Promise<string> {
  return readPicture({ uri, file });
}

async function readPicture(picture: PickedFile): Promise<string> {
  if (!picture.file && !picture.uri.trim()) return '';
  try {
    const { blocks, text } = await textRecognition.recognise(picture);
    return linearizeOcrBlocks(blocks, text);
  } catch {
    return '';
  }
}
