import { normalizeAssistantText } from '@/records/matching/assistantText';

/** Whose paper it is stands above all else, beside what it is called. */
const LINES_OF_HEAD = 4;

/** "Received with thanks from", "tumepokea kutoka kwa", "imepokelewa kwa": a voucher's "Received by" or "imepokelewa na" tells who got it from us. */
const GIVEN_BY =
  /\breceived\b(?: \w+){0,5}? from\b|\b(?:tu|ni|i|zi|ya)me(?:pokea|pokelewa)\b(?: \w+){0,3}? (?:kutoka|kwa)\b/i;

/** "QIM TRANSPORT, RECEIPT 00347, Received with thanks from …": the company itself has written it, for whoever brought the money. */
export function isReceiptOfOurs(text: string, payer: string | undefined, companies: readonly string[]): boolean {
  const ours = companies.map(normalizeAssistantText).filter(Boolean);
  const isOurs = (line: string) => ours.some((name) => line.startsWith(name));
  const head = text
    .split('\n')
    .map(normalizeAssistantText)
    .filter((line) => /[a-z]{3}/.test(line))
    .slice(0, LINES_OF_HEAD);
  return payer !== undefined && !isOurs(normalizeAssistantText(payer)) && GIVEN_BY.test(text) && head.some(isOurs);
}
