import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { slipsInText, startOfMessage } from '@/records/documents/slipsInText';

import type { SlipBatchItem } from './slipBatch';

/** "Slip:", "message" */
const ANNOUNCES = /^(?:slip|sms|meseji|message|ujumbe)?\W*$/i;

interface PastedSlips {
  readonly slips: readonly SlipBatchItem[];
  /** What the user has written before them. */
  readonly words: string;
}

/** A message of a wallet or a bank says what a slip says: pasted into the chat, it is one. */
export function pastedSlipsIn(written: string): PastedSlips | null {
  const start = startOfMessage(written);
  if (start < 0) return null;
  const before = written.slice(0, start).trim();
  const texts = slipsInText(written.slice(start));
  const slips = texts.map((text, place) => ({
    label: texts.length > 1 ? `Ujumbe ${place + 1}` : 'Ujumbe',
    uri: '',
    hints: parseSlipHintsFromText(text),
  }));
  return { slips, words: ANNOUNCES.test(before) ? '' : before };
}
