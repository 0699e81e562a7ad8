import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { findPaymentMessageStart, splitIntoSlips } from '@/records/documents/splitIntoSlips';

import type { SlipBatchItem } from './slipBatch';

const ANNOUNCES = /^(?:slip|sms|meseji|message|ujumbe)?\W*$/i;

interface PastedSlips {
  readonly slips: readonly SlipBatchItem[];
  /** What the user wrote above the messages. */
  readonly words: string;
}

/** Reads messages from a bank or a wallet that were pasted into the chat. They count as slips. */
export function readPastedSlips(written: string): PastedSlips | null {
  const start = findPaymentMessageStart(written);
  if (start < 0) return null;
  const before = written.slice(0, start).trim();
  const texts = splitIntoSlips(written.slice(start));
  const slips = texts.map((text, place) => ({
    label: texts.length > 1 ? `Ujumbe ${place + 1}` : 'Ujumbe',
    uri: '',
    hints: parseSlipHintsFromText(text),
  }));
  return { slips, words: ANNOUNCES.test(before) ? '' : before };
}
