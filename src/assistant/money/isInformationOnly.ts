import { createPhraseRegex } from '../language/phrases';
import { findAllInvoiceReferences } from '../reading/readInvoiceReference';

export const CONDITIONAL_COMMAND_MESSAGE =
  'Sijarekodi kitu, kwa sababu umeweka sharti. Likitimia, niandikie tena bila sharti.';
export const INFORMATION_ONLY_MESSAGE =
  'Sijarekodi kitu, kwa sababu inaonekana unanipa taarifa tu. Ukitaka nirekodi, andika mfano "toa 50000 petty cash Dar ya chai".';

const LATER =
  '(?:kesho|keshokutwa|baadaye|(?:wiki|mwezi|mwaka|juma\\p{L}+|ijumaa|alhamisi)\\s+(?:ijayo|ujao|lijalo|ujayo)|tomorrow|next\\s+(?:week|month|monday|tuesday|wednesday|thursday|friday))';
/** "Nitatoa" (I will withdraw), but not "nitaleta risiti" (I will bring the receipt) */
const WILL_MOVE = String.raw`(?<!\p{L})(?:ni|tu)ta(?:to[al]|lip|tum|wek|ongez|hamish|jaz|wa(?:p|lip|tum|wek|ongez))\p{L}*`;
/** What somebody will do, would have done or has already done. Nothing should be booked now. */
const TELLS_ONLY: readonly RegExp[] = [
  // "Kesho nitatoa …" (tomorrow I will withdraw …)
  new RegExp(`(?<!\\p{L})${LATER}(?!\\p{L}).*${WILL_MOVE}`, 'iu'),
  new RegExp(`${WILL_MOVE}.*(?<!\\p{L})${LATER}`, 'iu'),
  // "Laiti tungekuwa tumewawekea …" (if only we had put in …)
  /^laiti\b|\b(?:ni|tu|a|wa|i|zi)(?:si)?nge(?:li)?(?:kuwa|we|lip|tum|wek|ongez|hamish)\p{L}*/iu,
  // "Ameshailipa yeye jana" (he already paid it himself yesterday)
  /\b(?:a|wa)(?:me|li)sha\p{L}*(?:lip|to|tum|wek|hamish|andik|rekodi)\p{L}*/iu,
  /\b(?:has|have)? ?already (?:paid|moved|sent|transferred|topped|booked|recorded|withdrawn|taken)\b/i,
  // Paid out of somebody's own pocket.
  /\b(?:kwa )?(?:hela|pesa|fedha) (?:yake|zake|yao|zao)(?: (?:mwenyewe|wenyewe|mfukoni|binafsi))?\W*(?:$|[,.;]|mfukoni|mwenyewe)|\bhatumdai\b|\b(?:his|her|their) own (?:money|pocket)\b/i,
  // "FYI", "nakujulisha tu" (just to let you know)
  /^(?:fyi|kwa taarifa|taarifa tu)\b|\bjust so you know\b|\bna(?:ku|wa)(?:julisha|ambia) tu\b/i,
];
/** Nothing was paid: "cheque ya HL-0382 ime bounce" (the cheque for HL-0382 has bounced). */
const NOT_DONE = new RegExp(
  [
    String.raw`\b(?:[iu]|ya|zi)(?:me|li)\s?(?:bounce|kataliwa|futwa|rudishwa|shindikana)\b|\bha(?:i|ya|zi)(?:ku|ja)fanikiw\p{L}+`,
    String.raw`\b(?:bounced|dishonou?red|(?:was|were|been) (?:rejected|declined))\b`,
    // Without a cheque, a payment or a transfer, such words only say what the money is for: "gearbox failed".
    String.raw`\b(?:cheque|payment|transfer)\b.*\b(?:failed|returned|rejected|declined)\W*$`,
    String.raw`^(?:u?ni?kumbushe|remind me)\b`,
  ].join('|'),
  'iu',
);
/** Requests to book it all the same: "andika" (write it down), "naomba urekodi" (please record it). */
const ORDERS_IT = createPhraseRegex(
  'andika, iandike, irekodi, rekodi, urekodi, uiandike, iweke, record it, book it, naomba',
);

/** Money that has come in: "Frank Mtui kaweka 750k operations" (Frank Mtui has put 750k into operations). */
const BRINGS_IN = /(?<!\p{L})(?:ka|(?:a|wa)(?:me|li))(?:wek|let|ingiz)\p{L}*/iu;

/** Does a text only tell about a payment, without asking to book it? */
export function isInformationOnly(words: string): boolean {
  if (NOT_DONE.test(words)) return true;
  // "Wameshalipa HL-0376" (they have already paid HL-0376) still has to be booked.
  const isBooked = ORDERS_IT.test(words) || BRINGS_IN.test(words);
  return !isBooked && findAllInvoiceReferences(words).length === 0 && TELLS_ONLY.some((told) => told.test(words));
}
