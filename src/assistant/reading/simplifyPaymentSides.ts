import { readMentionedAmounts } from './mentionedAmounts';
import { DATE_PATTERN } from './readReplyDate';

const FUNDS = '(?:hela|pesa|fedha|balance|salio|funds)';
/** Matches "ilipwe kwa hela zao za Rusumo" (pay it with their Rusumo money), which names the payer. */
const OUT_OF_FUNDS = new RegExp(
  String.raw`\b((?:i|zi)?lip(?:a|e|ia|ie|wa|we)\s+)(?:(?:sasa|leo|yote|zote)\s+)?kwa\s+` +
    String.raw`${FUNDS}\s+(?:(?:zetu|yetu|letu|zao|yao|lao)\s+)?(?:za|ya|la)\s+`,
  'gi',
);
/** Matches "Isaka waongezee 10m" (Isaka, add 10m for them). */
const NO_COMPANY = String.raw`(?!(?:ma|wa|na|tuna|nina|tafadhali|please|pls|basi|sasa|hebu|leo|jana|kisha|halafu|boss?i?|samahani)\p{L}*[\s,])`;
const GIVE_THEM = new RegExp(
  String.raw`^${NO_COMPANY}([^\d,;:]{3,50}?)[\s,]+(?:wa(?:me|na|li)\p{L}+(?:\s+\p{L}+){0,3}[\s,]+)?` +
    String.raw`(?:u|tu|ni)?wa(?:ongeze|peleke|weke|jazi|tumi)[ea]\s+(?=\S*\d|(?:elfu|laki|milioni)\b)`,
  'iu',
);
/** Matches "Morogoro Diesel wanahitaji kuongezewa balance" (need a top-up). */
const NEED_MORE = new RegExp(
  String.raw`^([^\d,;:]{3,50}?)\s+wana(?:hitaji|omba|taka)\s+kuongezewa\b(?:\s+${FUNDS}\b)?`,
  'i',
);
/** Matches "kama ijumaa iliyopita" (like last Friday). It's about the amount, not the date. */
const LIKE_THEN = new RegExp(String.raw`\s+kama\s+(?:(?:ile|hiyo)\s+)?(?:(?:ya|za)\s+)?${DATE_PATTERN}`, 'gi');

/**
 * Rewrites an order that names payer or receiver in a roundabout way, with "kutoka" (from), "ongeza" (add) or "topup".
 */
export function simplifyPaymentSides(order: string): string {
  const plain = order
    .replace(OUT_OF_FUNDS, '$1kutoka ')
    .replace(GIVE_THEM, 'ongeza $1 ')
    .replace(NEED_MORE, 'topup $1');
  return readMentionedAmounts(plain).length > 0 ? plain.replace(LIKE_THEN, '') : plain;
}
