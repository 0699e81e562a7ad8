import { printInBrowser } from '@/platform/printInBrowser';
import type { PrintableHtml } from './printableHtml';

export async function sharePrintableHtml({ html, landscape, layout }: PrintableHtml, name: string): Promise<void> {
  const { sharePrintableHtmlOnWeb } = await import('./browser-pdf/browserPdf');
  await sharePrintableHtmlOnWeb(html, name, { landscape, layout });
}

export function openPrintDialog({ html }: PrintableHtml): Promise<void> {
  return printInBrowser(html);
}
