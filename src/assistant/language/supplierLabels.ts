import { normalizeAssistantText } from '@/records/matching/assistantText';
import { collapseWhitespace, createPhraseRegex } from './phrases';

const AFTER_NAME = [
  createPhraseRegex('total amount, amount total, jumla, kiasi cha jumla, full amount, total, jumla yote'),
  createPhraseRegex('kiasi, amount, tsh, tzs, leo, today'),
  /\b\d[\d,.\s]*(?:milioni|million|m|laki)?\b/i,
];
const KNOWN = createPhraseRegex(
  'qim, selcom, puma, nuvik, mirlo, velmora, cashyard, equity, nmb, crdb, tigo, airtel, vodacom, mpesa',
);
const CASH_YARD = /\bcash\s*yard\b/i;
const PARTICLE = createPhraseRegex('bin, ibn, bint');

/** The name at the beginning of a text, without the amount and the words after it. */
export function cleanSupplierFragment(text: string): string {
  return collapseWhitespace(AFTER_NAME.reduce((left, words) => left.split(words)[0] ?? '', text));
}

/** Whether the text names a well-known supplier, or is a single short word. */
export function looksLikeKnownSupplierLabel(text: string): boolean {
  const name = cleanSupplierFragment(normalizeAssistantText(text));
  return name !== '' && (mentionsKnownSupplier(name) || /^[a-z0-9]{2,12}$/.test(name));
}

export function mentionsKnownSupplier(text: string): boolean {
  return KNOWN.test(text) || CASH_YARD.test(text);
}

export function hasNameParticle(name: string): boolean {
  return PARTICLE.test(name);
}

/** Names of three or more words without digits are taken for people. */
export function looksLikePersonNameLabel(text: string): boolean {
  const words = cleanSupplierFragment(text).split(' ');
  return (
    hasNameParticle(words.join(' ')) || (words.length >= 3 && words.every((word) => /^[a-z'.-]{1,18}$/i.test(word)))
  );
}
