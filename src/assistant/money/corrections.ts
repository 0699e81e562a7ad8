import { isOnlyAmount } from '../reading/readReplyAmount';
import { afterConfirmWord, isConfirmText } from '../reading/replyWords';

/** "Ndiyo, lakini badilisha kiasi …" */
const TO_CHANGE = /^(?:(?:lakini|ila|but|except|badilisha|rekebisha|change|weka|fanya|make it)\b[\s,:]*)+/i;
/** "Ongeza 100000" may mean a sum or the whole amount, "punguza hadi 100000" only the latter. */
const TO_ADD = /^(?:ongeza|punguza|add|increase|reduce)\b\s*(?!.*\b(?:hadi|mpaka|iwe|kuwa|to)\b)/i;

export function withoutChangeWord(words: string): string {
  return words.replace(TO_CHANGE, '');
}

export function withoutYes(words: string): string {
  return isConfirmText(words) ? withoutChangeWord(afterConfirmWord(words)) : words;
}

/** Nobody knows which amount shall be booked then. */
export function isAddition(words: string): boolean {
  return TO_ADD.test(words) && isOnlyAmount(words.replace(TO_ADD, ''));
}

/** "Weka 700000": a bare amount may be meant for others. */
export function changesAmount(words: string): boolean {
  const reply = withoutChangeWord(words);
  return isAddition(reply) || (reply !== words && isOnlyAmount(reply));
}

/** What follows a no: "ni 400000", "sio Asha ni Tuvi", "400000". */
export function saysWhatElse(words: string): boolean {
  return /^(?:sio|siyo|si|not|ni|iwe)\b/i.test(words) || isOnlyAmount(words);
}

/** "Hapana kwa sasa" */
export function mayNameNobody(words: string): boolean {
  return /^(?:kwa|to)\b/i.test(words);
}
