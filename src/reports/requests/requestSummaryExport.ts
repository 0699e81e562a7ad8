/*
 * Exports a request's summary as a PDF, a picture or a copied link. Each export builds the
 * document anew from the request and its kind, and passes on just the parts it needs. Errors
 * aren't caught here: the promise rejects, and the caller has to show the message.
 */
import { copyToClipboard } from '@/platform/clipboard';
import {
  buildRequestSummaryDocument,
  type RequestSummaryKind,
  type RequestSummarySource,
} from '@/records/requests/requestSummary';
import { shareReportPicture } from '@/reports/sharing/reportPictures';
import { shareReportPdf } from '@/reports/writers/reportPdf';

type RequestExport = (request: RequestSummarySource, kind: RequestSummaryKind) => Promise<void>;

/**
 * Without a sheet title, the document's own title is used for sharing.
 */
export const downloadRequestSummaryPdf: RequestExport = (request, kind) => exportPdf(request, kind);

export const shareRequestSummaryPdf: RequestExport = (request, kind) =>
  exportPdf(request, kind, 'Share request summary — choose the app or contact yourself');

export const saveRequestSummaryImage: RequestExport = async (request, kind) => {
  const { title, sections, fileBase } = buildRequestSummaryDocument(request, kind);
  await shareReportPicture(title, sections, fileBase, { shareTarget: 'default' });
};

/** The share sheet can both save and share a picture. */
export const shareRequestSummaryImage = saveRequestSummaryImage;

export const copyRequestSummaryLink: RequestExport = async (request, kind) => {
  const { link } = buildRequestSummaryDocument(request, kind);
  if (!link) throw new Error('This request has no shareable link.');
  // A refused copy comes back as a false result, not as an error. Throwing here lets callers treat
  // it like any other failed export.
  if (!(await copyToClipboard(link))) throw new Error("Couldn't copy the link, because the browser doesn't allow it.");
};

async function exportPdf(request: RequestSummarySource, kind: RequestSummaryKind, sheetTitle?: string): Promise<void> {
  const { title, sections, fileBase } = buildRequestSummaryDocument(request, kind);
  // Only `reportTitle` differs between downloading and sharing. Title, sections and file name are
  // the same.
  await shareReportPdf(title, sections, fileBase, { reportTitle: sheetTitle ?? title, shareTarget: 'default' });
}
