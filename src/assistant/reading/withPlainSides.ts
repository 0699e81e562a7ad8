import { readNamedAmounts } from './namedAmounts';
import { DAY } from './readReplyDate';

const FUNDS = '(?:hela|pesa|fedha|balance|salio|funds)';
/** "Ilipwe sasa kwa hela zao za Rusumo": who pays. */
const OUT_OF_FUNDS = new RegExp(
  String.raw`\b((?:i|zi)?lip(?:a|e|ia|ie|wa|we)\s+)(?:(?:sasa|leo|yote|zote)\s+)?kwa\s+` +
    String.raw`${FUNDS}\s+(?:(?:zetu|yetu|letu|zao|yao|lao)\s+)?(?:za|ya|la)\s+`,
  'gi',
);
/** "Ulinzi wamelalamika, wapelekee 4.5m …", "Isaka waongezee 10m …"; "madereva", "walinzi" and "naomba" are no company. */
const NO_COMPANY = String.raw`(?!(?:ma|wa|na|tuna|nina|tafadhali|please|pls|basi|sasa|hebu|leo|jana|kisha|halafu|boss?i?|samahani)\p{L}*[\s,])`;
const GIVE_THEM = new RegExp(
  String.raw`^${NO_COMPANY}([^\d,;:]{3,50}?)[\s,]+(?:wa(?:me|na|li)\p{L}+(?:\s+\p{L}+){0,3}[\s,]+)?` +
    String.raw`(?:u|tu|ni)?wa(?:ongeze|peleke|weke|jazi|tumi)[ea]\s+(?=\S*\d|(?:elfu|laki|milioni)\b)`,
  'iu',
);
/** "Morogoro Diesel wanahitaji kuongezewa balance" */
const NEED_MORE = new RegExp(
  String.raw`^([^\d,;:]{3,50}?)\s+wana(?:hitaji|omba|taka)\s+kuongezewa\b(?:\s+${FUNDS}\b)?`,
  'i',
);
/** "10.8m kama ijumaa iliyopita": as much as then, and not on that day. */
const LIKE_THEN = new RegExp(String.raw`\s+kama\s+(?:(?:ile|hiyo)\s+)?(?:(?:ya|za)\s+)?${DAY}`, 'gi');

/** An order that says in a roundabout way who pays and who receives, in the words that its readers know. */
export function withPlainSides(order: string): string {
  const plain = order
    .replace(OUT_OF_FUNDS, '$1kutoka ')
    .replace(GIVE_THEM, 'ongeza $1 ')
    .replace(NEED_MORE, 'topup $1');
  return readNamedAmounts(plain).length > 0 ? plain.replace(LIKE_THEN, '') : plain;
}
