/** Everything that writes and shares files. The app loads this code separately, with the first export. */
export { shareTrackingReportPdf } from './documents/documentPdfs';
export {
  copyRequestSummaryLink,
  downloadRequestSummaryPdf,
  saveRequestSummaryImage,
  shareRequestSummaryImage,
  shareRequestSummaryPdf,
} from './requests/requestSummaryExport';
export { shareNumberedReportPictures, shareReportPicture } from './sharing/reportPictures';
export { buildTrackingStageSheetRows, buildTrackingSummaryCsvContent } from './tracking/stageSheet';
export { shareReportCsv } from './writers/csvShare';
export { shareReportPdf } from './writers/reportPdf';
export { shareReportTables as shareTables } from './writers/shareReportTables';
export { withTotals } from './writers/tableTotals';
export { shareReportXlsx, shareReportXlsxZip, shareTrackingReportXlsx } from './writers/workbookShare';
