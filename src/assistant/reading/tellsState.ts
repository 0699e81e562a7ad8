/** "Hassan called", "the queue is long", "foleni ni ndefu", but no "ada ni ya mtoto" */
const TELLS_STATE =
  /^(?:\p{L}+\s+){1,6}(?:is|are|was|were|has|have|had|called|says?|said|told|wants?|needs?|asked|\p{L}{2,}ed|(?:ni|iko|yuko|wako)(?!\s+(?:[yzwlvk]a|cha)\b))(?!\p{L})(?!.*\b(?:paid|sold|sent|bought)\b)/iu;
/** "Queue is long", "yuko hapa": no money was ever spent on that. */
export function tellsState(words: string): boolean {
  return TELLS_STATE.test(words.trim()) || /^(?:yuko|wako|iko|is|are|has|was)(?!\p{L})/iu.test(words.trim());
}
