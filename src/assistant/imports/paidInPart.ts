import { formatMoneyWhole } from '@/core/money/moneyText';

import { readNamedAmounts } from '../reading/namedAmounts';

/** "Iliyobaki tutalipa baadae", "zilizobaki ni deni", "the rest next week" */
const REST_IS_LEFT =
  /(?<!\p{L})(?:(?:i|zi|ki|li|ya)li(?:yo|zo|cho|lo)baki\p{L}*|the rest|the remainder|the balance)\s+(?:(?:ni|iwe|is|we|will be|bado|ita\p{L}+|tuna\p{L}+)\s+)*(?:(?:tu|ni|wa|i|zi|u)ta\p{L}+|bado|deni|baada\p{L}*|kesho|wiki|mwezi|later|tomorrow|next|owed|unpaid|will|we['’]ll)(?!\p{L})/iu;

/** "200,000 imetoka petty cash Dar, iliyobaki tutalipa baadae": neither that amount nor that till is all that a cost has. */
export function paysOnlyPart(words: string): boolean {
  return REST_IS_LEFT.test(words);
}

/** A cost is recorded as paid or as owed: its user reads what isn't in the books yet. */
export function tellPaidInPart(words: string): string {
  const [paid] = paysOnlyPart(words) ? readNamedAmounts(words).flatMap(({ value }) => value ?? []) : [];
  return paid
    ? `⚠️ Umesema imelipwa sehemu tu, ${formatMoneyWhole(paid)}. Gharama yote itaandikwa kama deni, na malipo hayo bado hayajarekodiwa.`
    : '';
}
