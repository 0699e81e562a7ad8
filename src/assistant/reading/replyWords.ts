import { createStartPhraseRegex } from '../language/phrases';

const CONFIRM = createStartPhraseRegex(
  'ndio, ndiyo, yes, ok, okay, sawa, thibitisha, confirm, confirmed, proceed, endelea, do it',
);
const BARE_DO = /^fanya[!.?\s]*$/i;
const CANCEL = createStartPhraseRegex('ghairi, cancel, stop, acha, sitisha, no, hapana, usifanye');

export function isConfirmText(text: string | null | undefined): boolean {
  const reply = (text ?? '').trim();
  return CONFIRM.test(reply) || BARE_DO.test(reply);
}

export function isCancelText(text: string | null | undefined): boolean {
  return CANCEL.test((text ?? '').trim());
}

/** The reply without a yes at its beginning. */
export function removeLeadingYes(text: string): string {
  return text
    .trim()
    .replace(CONFIRM, '')
    .replace(/^[\s,.;:!–—-]+/, '');
}

/**
 * What follows a "no": "kiasi 400000" for "hapana, kiasi 400000" (no, the amount is 400000). Empty if the text doesn't
 * begin with "no".
 */
export function readTextAfterNo(text: string): string {
  return /^(?:(?:hapana|no)\b[\s,.;:!–—-]*)+([\s\S]*)$/i.exec(text.trim())?.[1] ?? '';
}
