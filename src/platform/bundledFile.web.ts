import { Asset } from 'expo-asset';

export async function readBundledFile(file: number): Promise<Uint8Array<ArrayBuffer>> {
  const reply = await fetch(Asset.fromModule(file).uri);
  if (!reply.ok) throw new Error('A file of the app could not be loaded.');
  return new Uint8Array(await reply.arrayBuffer());
}
