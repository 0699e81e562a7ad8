import { Asset } from 'expo-asset';
import { File } from 'expo-file-system';

/** Reads a file that came with the app, given as require() gives it. */
export async function readBundledFile(file: number): Promise<Uint8Array<ArrayBuffer>> {
  const asset = Asset.fromModule(file);
  // An installed Android app keeps pictures as resources: they pass for downloaded under a bare name that no file has.
  if (!asset.localUri?.includes(':')) asset.downloaded = false;
  await asset.downloadAsync();
  return new File(asset.localUri ?? asset.uri).bytes();
}
