import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';

export interface FleetFaultMessage {
  readonly id: string;
  /** "text", "photo", "video" or "do_not_drive". */
  readonly kind: string;
  readonly body: string;
  readonly senderName: string;
  readonly senderRole: string;
  readonly createdAt: string;
  /** As the server words it. */
  readonly status: string;
  /** Of a clip. */
  readonly seconds: number;
  readonly bytes: number;
}

/** What a driver and the office say to each other about one breakdown. */
export interface BreakdownThread {
  readonly messages: readonly FleetFaultMessage[];
  readonly call: { readonly number: string; readonly label: string } | null;
  readonly doNotDrive: boolean;
  /** The engineer who helps; empty while there is none. */
  readonly helpingName: string;
}

/** Of a report, as the list or its own address gives it. */
export function readBreakdownThread(report: JsonRecord): BreakdownThread {
  const call = isJsonRecord(report.call) ? report.call : {};
  const number = fieldText(call.number);
  return {
    messages: recordsIn(report.messages).map(readMessage),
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

export const LONGEST_CLIP_SECONDS = 30;
const LARGEST_CLIP_BYTES = 12 * 1024 * 1024;

/** Phones tell the length of a clip in milliseconds, some in seconds. */
export function clipSeconds(duration: number): number {
  return duration > 1000 ? duration / 1000 : duration;
}

export function isClipTooLong(seconds: number, bytes: number | null): boolean {
  return seconds > LONGEST_CLIP_SECONDS || (bytes ?? 0) > LARGEST_CLIP_BYTES;
}
