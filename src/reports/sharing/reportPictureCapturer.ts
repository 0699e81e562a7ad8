import type { ReportPictureRow } from './pictureLines';
import type { ExportShareTarget } from './shareTarget';

export interface ReportPictureRequest {
  readonly title: string;
  readonly rows: readonly ReportPictureRow[];
  readonly fileBase: string;
  readonly shareTarget: ExportShareTarget;
}

/** Takes a picture of a report and shares it. Ends when the share sheet has closed. */
export type ReportPictureCapturer = (request: ReportPictureRequest) => Promise<void>;

let capturer: ReportPictureCapturer | null = null;

/** `GlobalReportPictureCapture` registers here while it is mounted. */
export function registerReportPictureCapture(next: ReportPictureCapturer | null): void {
  capturer = next;
}

export function getReportPictureCapturer(): ReportPictureCapturer | null {
  return capturer;
}
