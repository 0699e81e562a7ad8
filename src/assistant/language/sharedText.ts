import { normalizeAssistantText } from '@/records/matching/assistantText';
import { createPhraseRegex } from './phrases';

/** A text that was copied or forwarded from another chat. */
export interface SharedText {
  readonly kind: 'command' | 'question' | 'unknown';
  readonly cleaned: string;
}

const LABEL = /^\[whatsapp[^\]]*\]\s*/i;
const FORWARDED = /^forwarded message\s*/i;
const COMMAND = createPhraseRegex('salio, balance, invoice, ankara, ripoti, report, export, lipa, pay, lori, truck');
const QUESTION = createPhraseRegex('nini, ngapi, je, how, what');
const ABOUT_SHARING = createPhraseRegex('whatsapp, share sheet, bandika, paste, kutoka whatsapp, share text');

export function parseInboundShareText(text: string): SharedText {
  const cleaned = text.trim().replace(LABEL, '').replace(FORWARDED, '').trim();
  if (COMMAND.test(normalizeAssistantText(cleaned))) return { kind: 'command', cleaned };
  return { kind: cleaned.includes('?') || QUESTION.test(cleaned) ? 'question' : 'unknown', cleaned };
}

export function isInboundShareHelpRequest(text: string): boolean {
  return ABOUT_SHARING.test(normalizeAssistantText(text));
}

export function inboundShareHintMessage(): string {
  return [
    'Unaweza kutuma maandishi kutoka WhatsApp / share sheet hapa.',
    'Nakili ujumbe na ubandike kwenye HARBO Assistant — mfano salio, invoice, au amri ya export.',
    'Au tumia share kutoka faili (PDF/slip) kama kawaida.',
  ].join('\n');
}
