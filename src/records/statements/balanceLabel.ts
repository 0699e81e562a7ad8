import { saysSum } from '@/records/documents/sheets/sheetCells';

const WORDS = new Set(
  (
    'balance bal balances opening closing previous last beginning ending starting final current available ledger book ' +
    'cleared running now account brought carried forward fwd bf cf bd cd b c f d the at as on of start end ' +
    'initial ob due outstanding owed ufunguzi kianzio salio la ya awali mwanzo mwisho kuanzia kufungua kufunga lililopita lililobaki lililoletwa sasa cash asubuhi jioni jana leo morning evening yesterday today'
  ).split(' '),
);
const NAMES_BALANCE = /\b(?:bal(?:ance)?s?|salio|[bc]\W?[fd]|(?:brought|carried) (?:forward|fwd|down))\b/i;

/** "Account 0661923" only says whose a balance is, and "jana" of when. */
const BESIDE_BALANCE = new Set(
  'account at as on of the cash asubuhi jioni jana leo morning evening yesterday today'.split(' '),
);

/** "Opening", "Mwanzo": enough for a figure that is the balance itself. */
export function hasOnlyBalanceWords(text: string): boolean {
  const words = text.toLowerCase().match(/[a-z]+/g) ?? [];
  return words.some((word) => !BESIDE_BALANCE.has(word)) && words.every((word) => WORDS.has(word));
}

/** "Opening cash", "Cash in hand": what lies in a till */
const CASH_THERE =
  /^\W*(?:(?:opening|closing|starting|ending|remaining) (?:cash|float)|(?:cash|money) (?:in|at|on) hand|(?:cash|fedha|pesa) (?:mkononi|iliyopo|taslimu iliyopo))\W*$/i;

/** A text that only says which balance or sum it is. Asked where the figures prove nothing. */
export function isBalanceLabel(text: string): boolean {
  return saysSum(text) || CASH_THERE.test(text) || (NAMES_BALANCE.test(text) && hasOnlyBalanceWords(text));
}

/** "Closing balance", "Salio la sasa" */
export const saysLastBalance = (text: string) =>
  /\b(?:closing|ending|final|now|current|available|mwisho|kufunga|sasa)\b/i.test(text);

const OF_BEFORE =
  /\b(?:opening|closing|previous|last|brought|carried|forward|fwd|beginning|starting|ufunguzi|mwanzo|awali|lililo\w*)\b/i;

/** "Opening entry", "From last month": it may tell what was there before. "Opening deposit" doesn't. */
export function mayTellBalance(text: string): boolean {
  const rest = text.replace(/\b(?:opening|first) deposit\b/i, ' ');
  return !/[a-z]{3}/i.test(text) || NAMES_BALANCE.test(rest) || OF_BEFORE.test(rest) || hasOnlyBalanceWords(text);
}

const LEADS_WITH_BALANCE = /^\W*(?:bal(?:ance)?s?|salio)\b(?!.*(?:pa(?:y|id)|lip|invoice|ankara|\d{3}))/i;

/** "Salio la nyuma", "Balance from November", but not "Balance payment HL-0370": enough where it is all that the account held. */
export const leadsWithBalance = (text: string) => LEADS_WITH_BALANCE.test(text);
