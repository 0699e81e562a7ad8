import type { PdfObjects } from './pdfObjects';
import type { TrueTypeFont } from './trueTypeFont';

const SPACE = 0x20;

/** A font for one PDF file. It is written last, when all characters in use are known. */
export function createPdfFont(font: TrueTypeFont, name: string) {
  const used = new Map<number, number>();
  return {
    ascent: font.ascent / 1000,
    descent: font.descent / 1000,
    isUsed: () => used.size > 0,
    /** Encodes a text as glyph numbers, as the pages of a PDF file store it. */
    encode(text: string): string {
      let glyphs = '';
      for (const letter of text.normalize('NFC')) {
        const character = letter.codePointAt(0) ?? SPACE;
        // Missing letters appear as an empty box, other missing characters as a space.
        const isMissingSign = font.glyphOf(character) === 0 && !/\p{L}/u.test(letter);
        const shown = isMissingSign ? SPACE : character;
        const glyph = font.glyphOf(shown);
        if (!used.has(glyph)) used.set(glyph, shown);
        glyphs += glyph.toString(16).padStart(4, '0');
      }
      return glyphs;
    },
    /** Writes the font, and returns its object number. */
    write(pdf: PdfObjects): number {
      const glyphs = [...used].sort(([one], [other]) => one - other);
      const widths = glyphs.map(([glyph]) => `${glyph} [${Math.round(font.widthOf(glyph))}]`).join(' ');
      const file = pdf.writeDeflated(font.file, `/Length1 ${font.file.length}`);
      const heights = `/Ascent ${font.ascent} /Descent ${font.descent} /CapHeight 714 /StemV 80 /ItalicAngle 0`;
      const descriptor = pdf.write(
        `<< /Type /FontDescriptor /FontName /${name} /Flags 4 /FontBBox [${font.box.join(' ')}] ${heights} /FontFile2 ${file} 0 R >>`,
      );
      const system = '/CIDSystemInfo << /Registry (Adobe) /Ordering (Identity) /Supplement 0 >>';
      const descendant = pdf.write(
        `<< /Type /Font /Subtype /CIDFontType2 /BaseFont /${name} ${system} /CIDToGIDMap /Identity /DW 600 /W [${widths}] /FontDescriptor ${descriptor} 0 R >>`,
      );
      const characters = pdf.writeDeflated(characterMap(glyphs));
      return pdf.write(
        `<< /Type /Font /Subtype /Type0 /BaseFont /${name} /Encoding /Identity-H /DescendantFonts [${descendant} 0 R] /ToUnicode ${characters} 0 R >>`,
      );
    },
  };
}

export type PdfFont = ReturnType<typeof createPdfFont>;

/** Maps glyphs back to characters, so that text in the PDF file can be searched and copied. */
function characterMap(glyphs: readonly (readonly [number, number])[]): string {
  const hex = (value: number) => value.toString(16).padStart(4, '0');
  const lines = glyphs.map(([glyph, character]) => `<${hex(glyph)}> <${hex(character)}>`);
  const blocks: string[] = [];
  // PDF files allow at most 100 lines per block.
  for (let start = 0; start < lines.length; start += 100) {
    const block = lines.slice(start, start + 100);
    blocks.push(`${block.length} beginbfchar\n${block.join('\n')}\nendbfchar`);
  }
  return `/CIDInit /ProcSet findresource begin
12 dict begin
begincmap
/CIDSystemInfo << /Registry (Adobe) /Ordering (UCS) /Supplement 0 >> def
/CMapName /Adobe-Identity-UCS def
/CMapType 2 def
1 begincodespacerange
<0000> <ffff>
endcodespacerange
${blocks.join('\n')}
endcmap
CMapName currentdict /CMap defineresource pop
end
end`;
}
