/*
 * Decides whether a message from a web page is a PDF report that the app may share. The checks run
 * from cheap to costly: the page's origin and the length come before parsing, and the full base64
 * check comes last. One failed check rejects the whole message, except that an unusable name is
 * replaced.
 */
import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { isBase64 } from '@/reports/writers/base64';

import { OPERATIONS_ORIGIN } from './operationsSite';

export const MAX_REPORT_BYTES = 12 * 1024 * 1024;
/**
 * Base64 turns 3 bytes into 4 characters, so 12,582,912 bytes become 16,777,216.
 */
const MAX_BASE64_LENGTH = (MAX_REPORT_BYTES / 3) * 4;
const MAX_MESSAGE_LENGTH = MAX_BASE64_LENGTH + 2048;

/** The start of every PDF file, in base64. */
const PDF_START = 'JVBERi0';
const DEFAULT_NAME = 'Truck-owner-report.pdf';

export interface OperationsPdf {
  readonly id: string;
  /** Safe as a file name. */
  readonly name: string;
  readonly base64: string;
}

/** Reads a message from a web page. Null unless it is a PDF report from the operations site. */
export function parseOperationsPdf(pageAddress: string, data: string): OperationsPdf | null {
  if (!isOperationsPage(pageAddress) || data.length > MAX_MESSAGE_LENGTH) return null;
  const message = parseJsonRecord(data);
  if (message?.type !== 'qim-operations-pdf' || message.mimeType !== 'application/pdf') return null;
  const { id, base64, name } = message;
  // The id becomes part of a file name, so slashes and dots are refused.
  if (typeof id !== 'string' || !/^[a-z\d-]{1,80}$/i.test(id)) return null;
  if (typeof base64 !== 'string' || !isPdfText(base64)) return null;
  return { id, name: fileName(name), base64 };
}

function isOperationsPage(address: string): boolean {
  try {
    return new URL(address).origin === OPERATIONS_ORIGIN;
  } catch {
    return false;
  }
}

function isPdfText(base64: string): boolean {
  return base64.startsWith(PDF_START) && base64.length <= MAX_BASE64_LENGTH && isBase64(base64);
}

function fileName(name: unknown): string {
  const safe = (fieldText(name) || DEFAULT_NAME).replace(/[^a-z\d._ -]/gi, '_').slice(0, 100);
  // The ending is added after the cut to 100 characters, so a name can reach 104.
  return /\.pdf$/i.test(safe) ? safe : `${safe}.pdf`;
}
