/**
 * What follows a word for a secret, with the little words in between: "password is hunter2", "nenosiri langu ni siri9".
 */
const SECRET =
  /\b(password|passwd|pwd|nenosiri|pin|otp|token|secret)\b(?:\s+(?:yangu|langu|yake|lake|yetu|letu|ya\s+\S+|la\s+\S+|code|number|namba|is|ni|was|it's)\b)*\s*[:=]?\s*\S+/gi;
const CARD = /\b\d{4}[ -]\d{4}[ -]\d{4}[ -]\d{1,7}(?:[ -]\d{1,7})?\b/g;
const LONG_NUMBER = /\b\d{9,}\b/g;

/** A text without passwords, cards and whole account numbers, for the record on the server. */
export function redactAuditText(text: string | null | undefined): string {
  return (text ?? '')
    .replace(SECRET, '$1 [hidden]')
    .replace(CARD, '[card]')
    .replace(LONG_NUMBER, (digits) => '*'.repeat(digits.length - 4) + digits.slice(-4))
    .replace(/\s+/g, ' ')
    .trim();
}
