import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { wrapped } from '@/core/text/wrapped';

const OUT = String.raw`(?:kama|as)\s+(?:an?\s+)?(?:plain\s+|normal\s+|cash\s+)?(?:withdraw(?:al)?s?|wdl)(?!\p{L})(?:\s+(?:za|ya)\s+kawaida)?`;
/** "…, put it as a withdrawal", behind what the line is */
const PUT_SO = new RegExp(
  wrapped`
    (?<=\p{L}.*)[\s,;.]+(?:(?:na|and|so|basi)\s+)?
    (?:(?:put|post|book|record|enter|add)\s+(?:it|that|this)|(?:u|tu)?i(?:wek|rekod|andik|post)\p{L}*)\s+${OUT}
  `,
  'iu',
);
/** "Zingine post kama withdrawal" */
const SO = new RegExp(String.raw`\s+${OUT}`, 'iu');
/** "… ada iwe bank charge", "and the fee as a bank charge" */
const FEES = wrapped`
  (?:the\s+|ile\s+|hizo\s+|hiyo\s+)?(?:ada|tozo|makato|fees?|charges?|commission)\s+
  (?:(?:i|zi|ya)we|ni|is|are|be|as|kama)\s+(?:an?\s+|kama\s+)?(?:bank\s+)?charges?(?!\p{L})
`;
const FEES_SO = new RegExp(String.raw`(?:[\s,;.]+(?:(?:na|and|lakini|but|ila)\s+)?${FEES})(?=\W*$)`, 'iu');

/** "Zingine post kama withdrawal, ada iwe bank charge": what left the bank is nothing else, and its fees are charges by now. */
export function withoutKindAgain(words: string, { findings }: BankReconDraft): string {
  if (words.includes('?')) return words;
  const hasCharges = findings.some(({ status }) => status === 'bank_charge');
  const plain = hasCharges ? words.replace(FEES_SO, '') : words;
  const left = plain.replace(PUT_SO, '').replace(SO, '').trim();
  return left || words;
}
