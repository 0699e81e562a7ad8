import { Asset } from 'expo-asset';

export async function readBundledFile(file: number): Promise<Uint8Array<ArrayBuffer>> {
  const reply = await fetch(Asset.fromModule(file).uri);
  if (!reply.ok) throw new Error("Couldn't load a part of the app. Check your connection and try again.");
  return new Uint8Array(await reply.arrayBuffer());
}
