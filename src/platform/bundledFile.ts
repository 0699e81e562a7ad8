import { Asset } from 'expo-asset';
import { File } from 'expo-file-system';

/** Reads a file that is part of the app. `file` is what `require()` returns for it. */
export async function loadBundledFile(file: number): Promise<Uint8Array<ArrayBuffer>> {
  const asset = Asset.fromModule(file);
  // Installed Android apps store pictures as resources. Expo then takes them for downloaded, with a `localUri` that is
  // no file.
  if (!asset.localUri?.includes(':')) asset.downloaded = false;
  await asset.downloadAsync();
  return new File(asset.localUri ?? asset.uri).bytes();
}
