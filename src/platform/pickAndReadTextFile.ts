import { getDocumentAsync } from 'expo-document-picker';
import { File } from 'expo-file-system';

import { openOnce } from './openOnce';

/** A chosen file whose text the app needs. */
export interface PickedTextFile {
  readonly name: string;
  /** Media type as the device or the browser reports it. May be empty. */
  readonly type: string;
  /** In bytes, if known. */
  readonly size?: number;
  text(): Promise<string>;
}

/**
 * Lets the user choose one file and passes it to `read`. Null if none was chosen. `accept` has the syntax of the
 * browser's file input. Phones read a temporary copy, which is always deleted afterwards.
 */
export type PickAndReadTextFile = <T>(accept: string, read: (file: PickedTextFile) => Promise<T>) => Promise<T | null>;

const openFilePicker = openOnce(getDocumentAsync);

export const pickAndReadTextFile: PickAndReadTextFile = async (_accept, read) => {
  const picked = await openFilePicker({ type: '*/*', copyToCacheDirectory: true });
  const [asset] = picked?.assets ?? [];
  if (!asset) return null;
  const copy = new File(asset.uri);
  try {
    return await read({ name: asset.name, type: asset.mimeType ?? '', size: asset.size, text: () => copy.text() });
  } finally {
    if (copy.exists) copy.delete();
  }
};
