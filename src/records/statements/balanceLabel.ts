import { isTotalLabel } from '../documents/sheetCells';

const WORDS = new Set(
  (
    'balance bal balances opening closing previous last beginning ending starting final current available ledger book ' +
    'cleared running account brought carried down forward fwd bf cf bd cd b c f d the at as on of start end ' +
    'initial op cl ob new due outstanding owed ufunguzi kianzio kifungu salio la ya awali mwanzo mwisho kuanzia anzia ishia ' +
    'kufungua kufunga lililopita lililobaki lililoletwa sasa jipya'
  ).split(' '),
);
const NAMES_BALANCE = /\b(?:bal(?:ance)?s?|salio|[bc]\W?(?:[fd]|forward)|(?:brought|carried) (?:forward|fwd|down))\b/i;

/** True for texts that only name a balance, such as "Opening" or "Mwanzo" (beginning). */
export function hasOnlyBalanceWords(text: string): boolean {
  const words = text.toLowerCase().match(/[a-z]+/g) ?? [];
  return words.length > 0 && words.every((word) => WORDS.has(word));
}

/** True if the text only names a balance or a total. Used if the figures prove nothing. */
export function isBalanceLabel(text: string): boolean {
  return isTotalLabel(text) || (NAMES_BALANCE.test(text) && hasOnlyBalanceWords(text));
}

const OF_BEFORE =
  /\b(?:opening|closing|previous|last|brought|carried|forward|fwd|beginning|starting|ufunguzi|mwanzo|awali|lililo\w*)\b/i;

/** "Opening entry" and "From last month" may be the balance brought forward. "Opening deposit" isn't. */
export function canBeOpeningBalance(text: string): boolean {
  const rest = text.replace(/\b(?:opening|first) deposit\b/i, ' ');
  return !/[a-z]{3}/i.test(text) || NAMES_BALANCE.test(rest) || OF_BEFORE.test(rest) || hasOnlyBalanceWords(text);
}
