/**
 * `file` is what `require()` returns for it. In browsers, this is the file's address, or an object that turns into it.
 */
export async function loadBundledFile(file: number): Promise<Uint8Array<ArrayBuffer>> {
  const reply = await fetch(String(file));
  if (!reply.ok) throw new Error("Couldn't load a part of the app. Check your connection and try again.");
  return new Uint8Array(await reply.arrayBuffer());
}
