import type { ReportPictureRow } from './pictureLines';
import type { ExportShareTarget } from './shareTarget';

export interface ReportPictureRequest {
  readonly title: string;
  readonly rows: readonly ReportPictureRow[];
  readonly fileBase: string;
  readonly shareTarget: ExportShareTarget;
}

/** Makes a picture and shares it; ends when the share sheet has closed. */
export type ReportPictureCapturer = (request: ReportPictureRequest) => Promise<void>;

let capturer: ReportPictureCapturer | null = null;

/** The root's picture host registers itself here while it is mounted. */
export function registerReportPictureCapture(next: ReportPictureCapturer | null): void {
  capturer = next;
}

export function reportPictureCapturer(): ReportPictureCapturer | null {
  return capturer;
}
