import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

export interface FleetFaultMessage {
  readonly id: string;
  /** "text", "photo", "video" or "do_not_drive". */
  readonly kind: string;
  readonly body: string;
  readonly senderName: string;
  readonly senderRole: string;
  readonly createdAt: string;
  /** The server's own text. */
  readonly status: string;
  /** Length of a video. */
  readonly seconds: number;
  readonly bytes: number;
}

/** What a driver and the office write to each other about a breakdown. */
export interface BreakdownThread {
  readonly messages: readonly FleetFaultMessage[];
  readonly call: { readonly number: string; readonly label: string } | null;
  readonly doNotDrive: boolean;
  /** Name of the engineer who helps. Empty while there is none. */
  readonly helpingName: string;
}

export function readBreakdownThread(report: JsonRecord): BreakdownThread {
  const call = isJsonRecord(report.call) ? report.call : {};
  const number = fieldText(call.number);
  return {
    messages: readRecords(report.messages).map(readMessage),
    call: number ? { number, label: fieldText(call.label) } : null,
    doNotDrive: Boolean(report.doNotDrive),
    helpingName: fieldText(report.helpingName) || fieldText(report.assigneeName),
  };
}

function readMessage(message: JsonRecord, place: number): FleetFaultMessage {
  return {
    id: fieldText(message.id) || String(place),
    kind: fieldText(message.kind) || 'text',
    body: fieldText(message.body),
    senderName: fieldText(message.senderName),
    senderRole: fieldText(message.senderRole),
    createdAt: fieldText(message.createdAt),
    status: fieldText(message.status),
    seconds: Number(message.durationS) || 0,
    bytes: Number(message.sizeBytes) || 0,
  };
}

export const MAX_CLIP_SECONDS = 30;
const LARGEST_CLIP_BYTES = 12 * 1024 * 1024;

/** Most phones give the length of a video in milliseconds, some in seconds. */
export function clipDurationToSeconds(duration: number): number {
  return duration > 1000 ? duration / 1000 : duration;
}

export function isClipTooLong(seconds: number, bytes: number | null): boolean {
  return seconds > MAX_CLIP_SECONDS || (bytes ?? 0) > LARGEST_CLIP_BYTES;
}
