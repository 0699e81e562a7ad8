const DOLLARS = '(?:dola|dollars?|usd)';
const SHILLINGS = '(?:shilingi|shillings?|tzs|tsh)';
const NOT = `(?:no|without|nothing|zero|(?:do|does)(?:n['’]?t| not)|bila|wasio na|ha(?:wa)?na|hakuna|ha(?:wa|tu|i)?(?:wa|m)?dai(?:wi)?)`;
const WHO = /\b(?:wateja|mteja|customers?|clients?|nani|who|debtors?|wadaiwa)\b/i;
const DEBT = /\b(?:debt|debts|debtors?|ow(?:e|es|ed|ing)|deni|madeni|wadaiwa|\p{L}*dai(?:wa|wi)?)\b/iu;

/** "Bila shilingi yoyote", "nothing owing in TZS", "shilingi hakuna"; but "sio shilingi" only says in which money it is told. */
const lacks = (money: string) =>
  new RegExp(
    String.raw`[\s,]+(?:(?:na|lakini|ila|yaani|but|and|with|or)\s+)*(?:${NOT}(?:\s+(?!${DOLLARS}|${SHILLINGS})\S+){0,3}?\s+${money}|${money}\s+(?:yao\s+|zao\s+)?(?:ni\s+)?(?:zero|sifuri|hakuna|hawana|hawadaiwi))(?:\s+(?:at all|yoyote|moja|debts?|kabisa))*(?!\p{L})`,
    'iu',
  );

/** "Deni lao lote ni la dola", "their whole debt is in dollars", "which customers owe us only in dollars" */
const allIn = (money: string) =>
  new RegExp(
    String.raw`\b(?:m?a?deni\s+(?:lake|lao|yao|yake)\s+[yl]ote\s+(?:ni\s+)?(?:[yl]a|kwa)|(?:whole|entire) debt is in|owes?\s+(?:us\s+)?only(?:\s+in)?)\s+${money}\b`,
    'i',
  );

/** "Wanadaiwa dola bila shilingi yoyote": whoever owes only the one money, where both are named. */
export function withOneMoney(words: string): string {
  if (!WHO.test(words) || !DEBT.test(words)) return words;
  for (const [owed, other, name] of [
    [DOLLARS, SHILLINGS, 'USD'],
    [SHILLINGS, DOLLARS, 'TZS'],
  ] as const) {
    const rest = words.replace(lacks(other), '');
    const isOwed = new RegExp(String.raw`\b${owed}\b`, 'i');
    const isAll = rest !== words || allIn(owed).test(words);
    if (isAll && isOwed.test(rest) && !new RegExp(String.raw`\b${other}\b`, 'i').test(rest))
      return `${rest.replace(isOwed, name).replace(/[\s?.!]+$/, '')} kwa pesa moja tu`;
  }
  return words;
}
