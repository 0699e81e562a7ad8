/** What a PDF file needs to know about a font. Measurements are in thousandths of the font size. */
export interface TrueTypeFont {
  readonly file: Uint8Array<ArrayBuffer>;
  readonly ascent: number;
  readonly descent: number;
  readonly box: readonly number[];
  /** Number of the character's glyph. 0 is an empty box, for characters that the font doesn't have. */
  glyphOf(character: number): number;
  widthOf(glyph: number): number;
}

export function readTrueTypeFont(file: Uint8Array<ArrayBuffer>): TrueTypeFont {
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const tables = new Map<string, number>();
  for (let entry = 12; entry < 12 + 16 * view.getUint16(4); entry += 16) {
    tables.set(String.fromCharCode(...file.subarray(entry, entry + 4)), view.getUint32(entry + 8));
  }
  const tableAt = (name: string): number => {
    const offset = tables.get(name);
    if (offset === undefined) throw new Error(`Couldn't read the font, because its table "${name}" is missing.`);
    return offset;
  };

  const head = tableAt('head');
  const hhea = tableAt('hhea');
  const hmtx = tableAt('hmtx');
  const widthCount = view.getUint16(hhea + 34);
  const scale = 1000 / view.getUint16(head + 18);
  const glyphs = readCharacterMap(view, tableAt('cmap'));
  return {
    file,
    ascent: view.getInt16(hhea + 4) * scale,
    descent: view.getInt16(hhea + 6) * scale,
    box: [36, 38, 40, 42].map((place) => Math.round(view.getInt16(head + place) * scale)),
    glyphOf: (character) => glyphs.get(character) ?? 0,
    widthOf: (glyph) => view.getUint16(hmtx + 4 * Math.min(glyph, widthCount - 1)) * scale,
  };
}

/** Reads a character table of "format 4", which maps ranges of Unicode characters to glyphs. */
function readCharacterMap(view: DataView, cmap: number): ReadonlyMap<number, number> {
  const map = cmap + view.getUint32(cmap + 8);
  if (view.getUint16(map) !== 4)
    throw new Error("Couldn't read the font, because it has no character table of format 4.");
  const glyphs = new Map<number, number>();
  const length = view.getUint16(map + 6);
  for (let run = 0; run < length; run += 2) {
    const endPlace = map + 14 + run;
    const startPlace = endPlace + length + 2;
    const rangePlace = startPlace + 2 * length;
    const last = view.getUint16(endPlace);
    const first = view.getUint16(startPlace);
    const delta = view.getUint16(startPlace + length);
    const range = view.getUint16(rangePlace);
    for (let character = first; character <= last && character < 0xffff; character += 1) {
      const listed = range ? view.getUint16(rangePlace + range + 2 * (character - first)) : character;
      if (listed) glyphs.set(character, (listed + delta) & 0xffff);
    }
  }
  return glyphs;
}
