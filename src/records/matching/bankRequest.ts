import { joinPatternLines } from '@/core/text/joinPatternLines';
import { normalizeAssistantText } from './assistantText';

/** Reads a chat request, in English or Swahili, for a bank account's details. */
const DETAIL_PHRASE = /\b(?:(?:bank|account|benk|akaunti|transfer) details?|maelezo ya (?:benk|akaunti|malipo))\b/;
const SENDING = /\b(?:nipe|nitumie|toa|tuma|export|share|send|nipatie)\b/;
const WHAT_IS_SENT = /\b(?:bank|benk|account|akaunti|malipo|mteja)\b/;
const ACCOUNT = /\b(?:bank|benk|account|akaunti)\b/;
const FORM_OR_RECEIVER = /\b(?:pdf|picture|photo|image|png|picha|export|send|share|mteja|customer)\b/;
const PAYMENT_TO_CUSTOMER = /\bmalipo kwa mteja\b/;

export function isBankExportRequest(text: string): boolean {
  const asked = normalizeAssistantText(text);
  return (
    DETAIL_PHRASE.test(asked) ||
    (SENDING.test(asked) && WHAT_IS_SENT.test(asked)) ||
    (ACCOUNT.test(asked) && FORM_OR_RECEIVER.test(asked)) ||
    PAYMENT_TO_CUSTOMER.test(asked)
  );
}

export function bankExportFormatFromText(text: string): 'picture' | 'pdf' {
  const asked = normalizeAssistantText(text);
  return /picture|photo|image|png|picha/.test(asked) && !/\bpdf\b/.test(asked) ? 'picture' : 'pdf';
}

/** Tried in this order. The captured words name the account. */
const NAMING_PATTERNS: readonly RegExp[] = [
  /\b(?:(?:bank|account|benk|akaunti) details?|maelezo ya (?:benk|akaunti))\s+(?:ya|za|for|kwa|of)\s+(.+)/i,
  // Each run of spaces belongs to the word before it. Otherwise a long run would take very long to match.
  new RegExp(
    joinPatternLines`
      \b(?:nipe|nitumie|toa|tuma|export|send|share)\s+(?:(?:pdf|picha|picture|photo|image)\s*)?
      (?:(?:ya|za|for|kwa|of)\s*)?(?:(?:benk|bank|account|akaunti|maelezo)\s*)?(?:ya|za|for|kwa|of)?\s+(.+)
    `,
    'i',
  ),
  /\b(?:ya|za|for|kwa|of)\s+(\S.*?)(?:\s+(?:pdf|picha|picture|as|customer|mteja)|$)/i,
  /\b(?:benk|bank|account|akaunti)\s+(\S.*?)(?:\s+(?:pdf|picha|picture|export)|$)/i,
];

/** If no pattern finds the account, these words are removed in this order. The rest names it. */
const REQUEST_WORDS: readonly (readonly [RegExp, string])[] = [
  [/^(?:please\s+)?(?:export|share|send|get|give me|nipatie|toa|nipe|nitumie|tuma)\s+/, ''],
  [/\b(?:bank|account|benk|akaunti|transfer) details?\b/g, ' '],
  [/\bmaelezo ya (?:benk|akaunti|malipo)\b/g, ' '],
  [/\b(?:for customer|for client|to customer|kwa mteja|malipo kwa mteja)\b/g, ' '],
  [/\b(?:as|a)\s+(?:pdf|picture|photo|image|png|picha)\b/g, ' '],
  [/\b(?:pdf|picture|photo|image|png|picha|excel|xlsx|export|share|send)\b/g, ' '],
  [/^(?:ya|za|for|kwa|of)\s+/, ''],
  [/\s+(?:ya|za|for|kwa|of)\s+/g, ' '],
  [/\b(?:bank|benk|account|akaunti|maelezo)\b/g, ' '],
];

export function extractBankQueryFromText(text: string): string {
  for (const pattern of NAMING_PATTERNS) {
    const named = pattern.exec(text)?.[1];
    if (named !== undefined) return normalizeAssistantText(named);
  }
  const rest = REQUEST_WORDS.reduce((left, [words, gap]) => left.replace(words, gap), normalizeAssistantText(text));
  return normalizeAssistantText(rest);
}

const FILLERS: ReadonlySet<string> = new Set(
  (
    'for to the a an and or in on at of my please export share send get give me pdf picture photo image png picha excel ' +
    'xlsx details detail customer client transfer malipo nipatie toa kwa mteja nipe nitumie tuma maelezo ya za benk ' +
    'akaunti account bank as ready lipia'
  ).split(' '),
);

/** The words that name the account. If there are none, ask the user for it. */
export function bankQueryTokens(text: string): readonly string[] {
  return extractBankQueryFromText(text)
    .split(' ')
    .filter((word) => word !== '' && !FILLERS.has(word));
}
