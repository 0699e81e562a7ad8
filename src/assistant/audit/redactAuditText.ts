/**
 * Matches a word for a secret and the secret itself: "password is hunter2", "nenosiri langu ni siri9" (my password is
 * siri9).
 */
const SECRET =
  /\b(password|passwd|pwd|nenosiri|pin|otp|token|secret)\b(?:\s+(?:yangu|langu|yake|lake|yetu|letu|ya\s+\S+|la\s+\S+|code|number|namba|is|ni|was|it's)\b)*\s*[:=]?\s*\S+/gi;
const CARD = /\b\d{4}[ -]\d{4}[ -]\d{4}[ -]\d{1,7}(?:[ -]\d{1,7})?\b/g;
const LONG_NUMBER = /\b\d{9,}\b/g;

/** Hides passwords, card numbers and most digits of account numbers, before a text goes into the server's audit log. */
export function redactAuditText(text: string | null | undefined): string {
  return (text ?? '')
    .replace(SECRET, '$1 [hidden]')
    .replace(CARD, '[card]')
    .replace(LONG_NUMBER, (digits) => '*'.repeat(digits.length - 4) + digits.slice(-4))
    .replace(/\s+/g, ' ')
    .trim();
}
