import { PictureCaptureHost, type PictureHost } from './PictureCaptureHost';
import { ReportSummarySnapCard } from './ReportSummarySnapCard';
import { type ReportPictureRequest, registerReportPictureCapture } from './reportPictureCapturer';
import { resolveExportShareDialogTitle } from './shareTarget';

/** Lets every screen share its reports as pictures. Mounted once, at the root of the app. */
export function GlobalReportPictureCapture() {
  return (
    <PictureCaptureHost
      ref={registerHost}
      card={({ title, rows }, onAssetsReady) => (
        <ReportSummarySnapCard title={title} rows={rows} onAssetsReady={onAssetsReady} />
      )}
      dialogTitle={({ title, shareTarget }) =>
        resolveExportShareDialogTitle({ fileKind: 'picture', defaultTitle: title, reportTitle: title, shareTarget })
      }
      fileBase={({ fileBase }) => fileBase}
      timeOutMessage="Report image timed out waiting for assets."
      missingViewMessage="Could not prepare report image."
    />
  );
}

function registerHost(host: PictureHost<ReportPictureRequest> | null): void {
  registerReportPictureCapture(host && ((request) => host.captureAndShare(request)));
}
