import { loadBundledFile } from '@/platform/bundledFile';
import { readTrueTypeFont, type TrueTypeFont } from './trueTypeFont';

export interface PrintFonts {
  readonly regular: TrueTypeFont;
  readonly bold: TrueTypeFont;
}

let fonts: Promise<PrintFonts> | null = null;

/** The fonts of PDF files, loaded with the first one. */
export function loadPrintFonts(): Promise<PrintFonts> {
  fonts ??= readFonts().catch((error: unknown) => {
    fonts = null;
    throw error;
  });
  return fonts;
}

async function readFonts(): Promise<PrintFonts> {
  const [regular, bold] = await Promise.all([
    loadBundledFile(require('../../../../assets/fonts/NotoSansPrint-Regular.ttf')),
    loadBundledFile(require('../../../../assets/fonts/NotoSansPrint-Bold.ttf')),
  ]);
  return { regular: readTrueTypeFont(regular), bold: readTrueTypeFont(bold) };
}
