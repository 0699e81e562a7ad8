import { runInSlices } from '@/core/actions/runInSlices';
import { loadDrawablePictureUrl } from '@/platform/loadDrawablePicture';
import type { PrintFonts } from './printFonts';

export interface PrintFrame {
  /** The frame's empty body, with the styles of the document. */
  readonly body: HTMLElement;
  /** The document's original content, which the caller lays out in `body` part by part. */
  readonly content: readonly ChildNode[];
  close(): void;
}

/** Name of the PDF file's fonts inside the frame. */
const FAMILY = 'Print';
const WRITTEN_AT_ONCE = 20_000;

/** Opens a document in an invisible frame, with the PDF file's fonts. */
export async function openPrintFrame(
  html: string,
  width: number,
  height: number,
  fonts: PrintFonts,
): Promise<PrintFrame> {
  const frame = document.createElement('iframe');
  // We can read the document, but its scripts can't run.
  frame.setAttribute('sandbox', 'allow-same-origin');
  frame.setAttribute('aria-hidden', 'true');
  frame.tabIndex = -1;
  frame.style.cssText = `position: fixed; top: 0; left: 0; width: ${width}px; height: ${height}px; border: 0;
    background: #fff; opacity: 0; z-index: -1; pointer-events: none`;
  // Laying out a long document at once would freeze the screen.
  frame.style.display = 'none';
  const close = () => frame.remove();
  try {
    document.body.append(frame);
    const page = frame.contentDocument;
    const window = page?.defaultView;
    if (!page || !window) throw new Error('Could not open the report page.');
    await runInSlices(writePage(page, html));
    layOutAsOnPaper(page);
    await Promise.all([...page.images].map(loadPicture));
    const { body } = page;
    const content = [...body.childNodes];
    body.replaceChildren();
    frame.style.display = 'block';

    const faces = [
      new window.FontFace(FAMILY, fonts.regular.file, { weight: '100 500' }),
      new window.FontFace(FAMILY, fonts.bold.file, { weight: '600 900' }),
    ];
    for (const face of faces) page.fonts.add(await face.load());
    const style = page.createElement('style');
    style.textContent = `
      :root { color-scheme: light !important; background: #fff !important }
      * { font-family: ${FAMILY}, sans-serif !important }
      body {
        display: flow-root !important; width: ${width}px !important; height: auto !important; min-height: 0 !important;
        max-width: none !important; margin: 0 !important; padding-top: 0 !important; padding-bottom: 0 !important;
        box-sizing: border-box !important; background: none !important;
      }`;
    page.head.append(style);
    return { body, content, close };
  } catch (error) {
    close();
    throw error;
  }
}

function* writePage(page: Document, html: string): Generator<void, void> {
  page.open();
  for (let start = 0; start < html.length; start += WRITTEN_AT_ONCE) {
    page.write(html.slice(start, start + WRITTEN_AT_ONCE));
    yield;
  }
  page.close();
}

/** The browser treats the frame as a screen. This applies the document's print styles instead. */
function layOutAsOnPaper(page: Document): void {
  for (const { cssRules } of page.styleSheets) {
    for (const rule of cssRules) {
      if (!isMediaRule(rule)) continue;
      if (rule.media.mediaText === 'print') rule.media.mediaText = 'all';
      else if (rule.media.mediaText === 'screen') rule.media.mediaText = 'not all';
    }
  }
}

function isMediaRule(rule: CSSRule): rule is CSSMediaRule {
  return 'media' in rule;
}

async function loadPicture(picture: HTMLImageElement): Promise<void> {
  const address = await loadDrawablePictureUrl(picture.src);
  if (!address) {
    picture.remove();
    return;
  }
  if (address !== picture.src) picture.src = address;
  // Safari reports no events from this frame, because scripts can't run there.
  await picture.decode().catch(() => {});
}
