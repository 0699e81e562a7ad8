/** Matches remarks such as "Hassan called" or "foleni ni ndefu" (the queue is long). */
const TELLS_STATE =
  /^(?:\p{L}+\s+){1,6}(?:is|are|was|were|has|have|had|called|says?|said|told|wants?|needs?|asked|\p{L}{2,}ed|(?:ni|iko|yuko|wako)(?!\s+(?:[yzwlvk]a|cha)\b))(?!\p{L})(?!.*\b(?:paid|sold|sent|bought)\b)/iu;
/**
 * Whether the text describes a situation, such as "yuko hapa" (he is here). Nobody pays for that, so it's no purpose of
 * a payment.
 */
export function isSituationDescription(words: string): boolean {
  return TELLS_STATE.test(words.trim()) || /^(?:yuko|wako|iko|is|are|has|was)(?!\p{L})/iu.test(words.trim());
}
