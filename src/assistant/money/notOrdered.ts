import { anywhere } from '../language/phrases';
import { invoiceRefsIn } from '../reading/readInvoiceReference';

export const NO_CONDITIONS =
  'Sijarekodi kitu: siwezi kusubiri sharti litimie. Angalia kwanza, kisha andika agizo lenyewe bila sharti.';
export const ONLY_TOLD =
  'Sawa, nimekusoma. Sijarekodi kitu, kwa sababu hii inaonekana ni taarifa, si agizo. Ikiwa irekodiwe sasa, andika agizo lenyewe, mfano "toa 50000 petty cash Dar ya chai".';

const LATER =
  '(?:kesho|keshokutwa|baadaye|(?:wiki|mwezi|mwaka|juma\\p{L}+|ijumaa|alhamisi)\\s+(?:ijayo|ujao|lijalo|ujayo)|tomorrow|next\\s+(?:week|month|monday|tuesday|wednesday|thursday|friday))';
/** "Nitatoa", "tutahamisha", but not "nitaleta risiti" */
const WILL_MOVE = String.raw`(?<!\p{L})(?:ni|tu)ta(?:to[al]|lip|tum|wek|ongez|hamish|jaz|wa(?:p|lip|tum|wek|ongez))\p{L}*`;
/** What somebody will do, would have done, or has done already: nothing is to be booked now. */
const TELLS_ONLY: readonly RegExp[] = [
  // "Kesho nitatoa …", "wiki ijayo tutahamisha …"
  new RegExp(`(?<!\\p{L})${LATER}(?!\\p{L}).*${WILL_MOVE}`, 'iu'),
  new RegExp(`${WILL_MOVE}.*(?<!\\p{L})${LATER}`, 'iu'),
  // "Laiti tungekuwa tumewawekea …"
  /^laiti\b|\b(?:ni|tu|a|wa|i|zi)(?:si)?nge(?:li)?(?:kuwa|we|lip|tum|wek|ongez|hamish)\p{L}*/iu,
  // "Ameshailipa yeye jana", "alishaitoa na kuiandika mwenyewe"
  /\b(?:a|wa)(?:me|li)sha\p{L}*(?:lip|to|tum|wek|hamish|andik|rekodi)\p{L}*/iu,
  /\b(?:has|have)? ?already (?:paid|moved|sent|transferred|topped|booked|recorded|withdrawn|taken)\b/i,
  // Out of somebody's own pocket.
  /\b(?:kwa )?(?:hela|pesa|fedha) (?:yake|zake|yao|zao)(?: (?:mwenyewe|wenyewe|mfukoni|binafsi))?\W*(?:$|[,.;]|mfukoni|mwenyewe)|\bhatumdai\b|\b(?:his|her|their) own (?:money|pocket)\b/i,
  // "FYI", "nakujulisha tu"
  /^(?:fyi|kwa taarifa|taarifa tu)\b|\bjust so you know\b|\bna(?:ku|wa)(?:julisha|ambia) tu\b/i,
];
/** "Cheque ya HL-0382 ime bounce", "haikufanikiwa", "nikumbushe kesho kutoa …": nothing was paid. */
const NOT_DONE = new RegExp(
  [
    String.raw`\b(?:[iu]|ya|zi)(?:me|li)\s?(?:bounce|kataliwa|futwa|rudishwa|shindikana)\b|\bha(?:i|ya|zi)(?:ku|ja)fanikiw\p{L}+`,
    String.raw`\b(?:bounced|dishonou?red|(?:was|were|been) (?:rejected|declined))\b`,
    // "Gearbox failed" and "for returned goods" only tell what it is for.
    String.raw`\b(?:cheque|payment|transfer)\b.*\b(?:failed|returned|rejected|declined)\W*$`,
    String.raw`^(?:u?ni?kumbushe|remind me)\b`,
  ].join('|'),
  'iu',
);
/** "… andika", "naomba urekodi": then it is to be booked all the same. */
const ORDERS_IT = anywhere('andika, iandike, irekodi, rekodi, urekodi, uiandike, iweke, record it, book it, naomba');

/** "Frank Mtui kaweka 750k operations, ni hela yake": it has come in. */
const BRINGS_IN = /(?<!\p{L})(?:ka|(?:a|wa)(?:me|li))(?:wek|let|ingiz)\p{L}*/iu;

/** Does a text only tell of money? Whoever asks to write it down orders it. */
export function onlyTells(words: string): boolean {
  if (NOT_DONE.test(words)) return true;
  // "Wameshalipa HL-0376": what others have paid is to be booked.
  const isBooked = ORDERS_IT.test(words) || BRINGS_IN.test(words);
  return !isBooked && invoiceRefsIn(words).length === 0 && TELLS_ONLY.some((told) => told.test(words));
}
