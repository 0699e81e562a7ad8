import { OTHERS } from './othersTold';

const STAYS = `(?:i|zi|ya|u)?(?:ach|bak|ka)(?:e|i|ie)|(?:(?:i|zi|ya)ko|[yz]iko|ni) (?:sawa|sahihi)|keep|leave|stay|(?:are|is) (?:fine|right|correct|ok(?:ay)?)`;
/** "…, toll acha ilivyo", "…. Hizo nyingine usizibadilishe" */
const AS_IT_IS = /[,;.]\s+[^,;.]*(?<!\p{L})(?:(?:i|zi)livyo|usi(?:i|zi)badilishe|as (?:it is|they are))\W*$/iu;
/** "…, zingine ziache", "… and keep the other three lines" */
const OTHERS_STAY = new RegExp(
  String.raw`(?:[,;.]|\s(?:na|and|but|ila|lakini))\s+(?=[^,;.]*(?<!\p{L})(?:${OTHERS})(?!\p{L}))(?=[^,;.]*(?<!\p{L})(?:${STAYS})(?!\p{L}))[^,;.]*\W*$`,
  'iu',
);

/** "Iweke tena pamoja na zile nyingine mbili" */
const WITH_OTHERS = new RegExp(
  String.raw`\s(?:pamoja na|(?:together |along )?with)\s+(?:\p{L}+\s+)?(?:${OTHERS})(?:\s+(?:\p{L}+|\d{1,2}))?\W*$`,
  'iu',
);

/** A sentence without what it says of lines that shall stay as they are. */
export const withoutWhatStays = (words: string) =>
  [AS_IT_IS, OTHERS_STAY, WITH_OTHERS].reduce((left, stays) => left.replace(stays, ''), words);
