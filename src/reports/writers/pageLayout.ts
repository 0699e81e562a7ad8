/** Margins and footer of a document's printed pages. Margins are in millimetres. */
export interface PageLayout {
  readonly margins: PageMargins;
  readonly footer?: PageFooter;
}

export interface PageMargins {
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
  readonly left: number;
}

/** Texts at the bottom of each page. */
export interface PageFooter {
  readonly left: string;
  /** The page number is added at the end, such as "2 of 30". */
  readonly right: string;
}

export const NARROW_MARGINS: PageMargins = { top: 8, right: 8, bottom: 8, left: 8 };
export const READABLE_MARGINS: PageMargins = { top: 12, right: 12, bottom: 12, left: 12 };

/** The layout as a CSS rule, for printers that read it from the document's styles. */
export function pageLayoutCss({ margins, footer }: PageLayout, size = 'A4'): string {
  const { top, right, bottom, left } = margins;
  const style = 'font: 10px sans-serif; color: #64748b; white-space: pre';
  const boxes = footer
    ? `@bottom-left { content: ${cssText(footer.left)}; ${style} }
       @bottom-right { content: ${cssText(footer.right)} counter(page) " of " counter(pages); ${style} }`
    : '';
  return `@page { size: ${size}; margin: ${top}mm ${right}mm ${bottom}mm ${left}mm; ${boxes} }`;
}

/** Quotes a text for CSS. Escapes characters that could end the quotes or the style sheet. */
function cssText(text: string): string {
  const safe = text.replace(/["'\\<>&\p{Cc}]/gu, (sign) => `\\${sign.codePointAt(0)?.toString(16)} `);
  return `"${safe}"`;
}

/** In points. */
export const A4_SIZE = { width: 595, height: 842 };
/** In points. */
export const A4_LANDSCAPE_SIZE = { width: 842, height: 595 };
