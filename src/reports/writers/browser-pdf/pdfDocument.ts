import type { BoxMark, PageMark, RgbColour, TextMark } from '@/platform/pageMarks';
import type { PageFooter } from '../pageLayout';
import { buildFooterMarks } from './pageFooter';
import type { Paper } from './paper';
import { createPdfFont, type PdfFont } from './pdfFont';
import { createPdfObjects } from './pdfObjects';
import { writePdfPicture } from './pdfPicture';
import type { PrintFonts } from './printFonts';

/** Converts CSS pixels to points, the unit of PDF files. */
const POINTS = 0.75;
const SEMI_BOLD = 600;

export function createPdfDocument(fonts: PrintFonts, paper: Paper, footer?: PageFooter) {
  const pdf = createPdfObjects();
  const pageTree = pdf.reserve();
  const resources = pdf.reserve();
  const regular = { font: createPdfFont(fonts.regular, 'NotoSans-Regular'), name: 'F1' };
  const bold = { font: createPdfFont(fonts.bold, 'NotoSans-Bold'), name: 'F2' };
  const pictures = new Map<string, number>();
  const pages: number[] = [];
  /** Object numbers of the footers. They are written when the number of pages is known. */
  const footers: number[] = [];

  function drawMark(mark: PageMark): string {
    if (mark.kind === 'box') return drawBox(mark);
    if (mark.kind === 'text') return drawText(mark, mark.weight >= SEMI_BOLD ? bold : regular);
    const { src } = mark.picture;
    const id = pictures.get(src) ?? writePdfPicture(pdf, mark.picture);
    pictures.set(src, id);
    return `q ${short(mark.width)} 0 0 ${short(-mark.height)} ${short(mark.left)} ${short(mark.top + mark.height)} cm /P${id} Do Q`;
  }

  function writeMarks(marks: readonly PageMark[], id?: number): number {
    const { left, top } = paper.content;
    // Sets the origin, so that the marks can use CSS pixels from the top left corner of the content.
    const origin = `q ${POINTS} 0 0 ${-POINTS} ${short(left * POINTS)} ${short((paper.height - top) * POINTS)} cm`;
    return pdf.writeDeflated([origin, ...marks.map(drawMark), 'Q'].join('\n'), '', id);
  }

  return {
    addPage(marks: readonly PageMark[]): void {
      const contents = [writeMarks(marks)];
      if (footer) {
        const id = pdf.reserve();
        footers.push(id);
        contents.push(id);
      }
      const parts = contents.map((id) => `${id} 0 R`).join(' ');
      pages.push(
        pdf.write(`<< /Type /Page /Parent ${pageTree} 0 R /Resources ${resources} 0 R /Contents [${parts}] >>`),
      );
    },
    finish(): Blob {
      for (const [index, id] of footers.entries()) {
        if (footer) writeMarks(buildFooterMarks(footer, paper, fonts.regular, index + 1, footers.length), id);
      }
      const used = [regular, bold].filter(({ font }) => font.isUsed());
      const fontNames = used.map(({ font, name }) => `/${name} ${font.write(pdf)} 0 R`).join(' ');
      const pictureNames = [...pictures.values()].map((id) => `/P${id} ${id} 0 R`).join(' ');
      pdf.write(`<< /Font << ${fontNames} >> /XObject << ${pictureNames} >> >>`, resources);
      const kids = pages.map((id) => `${id} 0 R`).join(' ');
      const box = `/MediaBox [0 0 ${short(paper.width * POINTS)} ${short(paper.height * POINTS)}]`;
      pdf.write(`<< /Type /Pages /Count ${pages.length} ${box} /Kids [${kids}] >>`, pageTree);
      return pdf.finish(pdf.write(`<< /Type /Catalog /Pages ${pageTree} 0 R >>`));
    },
  };
}

function drawText(mark: TextMark, { font, name }: { readonly font: PdfFont; readonly name: string }): string {
  const { left, top, height, size, letterSpacing, colour, text } = mark;
  const baseline = top + (height - (font.ascent - font.descent) * size) / 2 + font.ascent * size;
  const spacing = letterSpacing ? `${short(letterSpacing)} Tc ` : '';
  // The page is flipped, so that positions count from the top. This flips the text back.
  const place = `1 0 0 -1 ${short(left)} ${short(baseline)} Tm`;
  const drawn = `BT ${shade(colour)} rg /${name} ${short(size)} Tf ${spacing}${place} <${font.encode(text)}> Tj ET`;
  return spacing ? `${drawn} 0 Tc` : drawn;
}

function drawBox({ left, top, width, height, fill, outline, radius }: BoxMark): string {
  const inset = (outline?.width ?? 0) / 2;
  const path = boxPath(left + inset, top + inset, width - 2 * inset, height - 2 * inset, radius - inset);
  const colours = [fill && `${shade(fill)} rg`, outline && `${shade(outline.colour)} RG ${short(outline.width)} w`];
  const dashes = outline?.dashed;
  const paint = fill && outline ? 'B' : fill ? 'f' : 'S';
  return [...colours, dashes && '[6 4] 0 d', path, paint, dashes && '[] 0 d'].filter(Boolean).join(' ');
}

/** Length of the handles of a Bézier curve that forms a quarter circle. */
const ROUND = 0.5523;

function boxPath(left: number, top: number, width: number, height: number, wantedRadius: number): string {
  const radius = Math.min(wantedRadius, width / 2, height / 2);
  if (radius <= 0) return `${[left, top, width, height].map(short).join(' ')} re`;
  const right = left + width;
  const bottom = top + height;
  const handle = radius * (1 - ROUND);
  const line = (...places: number[]) => `${places.map(short).join(' ')} l`;
  const curve = (...places: number[]) => `${places.map(short).join(' ')} c`;
  return [
    `${short(left + radius)} ${short(top)} m`,
    line(right - radius, top),
    curve(right - handle, top, right, top + handle, right, top + radius),
    line(right, bottom - radius),
    curve(right, bottom - handle, right - handle, bottom, right - radius, bottom),
    line(left + radius, bottom),
    curve(left + handle, bottom, left, bottom - handle, left, bottom - radius),
    line(left, top + radius),
    curve(left, top + handle, left + handle, top, left + radius, top),
    'h',
  ].join(' ');
}

function shade(colour: RgbColour): string {
  return colour.map((part) => short(part / 255)).join(' ');
}

function short(value: number): string {
  return String(Math.round(value * 100) / 100);
}
