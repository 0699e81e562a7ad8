import { getDocumentAsync } from 'expo-document-picker';
import { File } from 'expo-file-system';

/** A file of the user whose words are wanted. */
export interface ChosenTextFile {
  readonly name: string;
  /** As the device or the browser reports it; may be empty. */
  readonly type: string;
  /** In bytes, where it is known. */
  readonly size?: number;
  text(): Promise<string>;
}

/**
 * Lets the user choose one file and gives it to `read`; null when none is chosen. `accept` is in the browser's syntax,
 * and empty for every file. A phone copies what is chosen: that copy is gone at the end, whatever came of it.
 */
export type ReadChosenFile = <T>(accept: string, read: (file: ChosenTextFile) => Promise<T>) => Promise<T | null>;

export const readChosenFile: ReadChosenFile = async (_accept, read) => {
  const { assets } = await getDocumentAsync({ type: '*/*', copyToCacheDirectory: true });
  const [asset] = assets ?? [];
  if (!asset) return null;
  const copy = new File(asset.uri);
  try {
    return await read({ name: asset.name, type: asset.mimeType ?? '', size: asset.size, text: () => copy.text() });
  } finally {
    if (copy.exists) copy.delete();
  }
};
