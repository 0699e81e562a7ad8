import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { SlipHints } from '@/records/documents/slipHints';
import { chancesOfWays, signsOfWay, WAYS, type Way } from '@/records/documents/taught/likelyWay';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { cameToUs, isOurs, ownSides } from './ownSides';

/** Whoever fills up a till or a float is one of the company's own people. */
const OWN_USE = /\b(?:cash|float|till|salary|mishahara)\b/i;

/**
 * What a paper tells of the company's own accounts, by rules: money came `in` from somebody else, or was `moved` from one to
 * the other. It went `out` where it names none of them, too.
 */
export function wayByRules(hints: SlipHints, accounts: readonly JsonRecord[]): Way {
  const { rawText = '', payer = '', transactionKind } = hints;
  const isOwnPayer = isOurs(payer, accounts);
  const hasCome = cameToUs(hints, accounts);
  const isIncome =
    hasCome ||
    (!isOwnPayer && (transactionKind === 'deposit' || hints.isReceived === true)) ||
    (payer !== '' && !isOwnPayer && invoiceNumbersIn(rawText).length > 0);
  const { from, into } = ownSides(hints, accounts, isIncome);
  if (from && into) return 'moved';
  // Cash that lies in a till now
  if (from && transactionKind === 'withdraw' && /\bpetty cash\b/i.test(hints.narration ?? '')) return 'moved';
  if (isIncome && into) return OWN_USE.test(fieldText(into.account_name)) ? 'moved' : 'in';
  return isIncome && (hasCome || hints.isReceived) ? 'in' : 'out';
}

/**
 * So sure are other papers before the rules are overruled: they miss most of what came in from people whom nobody knows, and
 * cash that somebody of ours has drawn or paid in.
 */
const SURE: Readonly<Record<Way, number>> = { out: 0.9, in: 0.9, moved: 0.7 };

export const wayHeldAgainst = (rules: Way, chances: ReturnType<typeof chancesOfWays>): Way =>
  WAYS.find((way) => chances[way] >= SURE[way]) ?? rules;

/** Which way the money of a paper went. Without the company's accounts, only rules can tell. */
export function ownMoneyOn(hints: SlipHints, accounts: readonly JsonRecord[]): Way {
  const rules = wayByRules(hints, accounts);
  return accounts.length === 0 ? rules : wayHeldAgainst(rules, chancesOfWays(signsOfWay(hints, accounts, rules)));
}

/** The way that a paper's money is taken to have gone counts, unless too few papers like this one bear it out. */
const LEAST_CHANCE = 0.7;

export const isBorneOut = (ways: readonly Way[], chances: ReturnType<typeof chancesOfWays>) =>
  ways.reduce((sum, way) => sum + chances[way], 0) >= LEAST_CHANCE;

/**
 * "Received T. Kapinga", at the foot of a voucher that pays him, has put nothing into an account; what is itself called a
 * deposit is one, whoever got it.
 */
export function withoutFalseDeposit(hints: SlipHints, accounts: readonly JsonRecord[]): SlipHints {
  const { transactionKind, isReceived, slipTitle = '' } = hints;
  if (transactionKind !== 'deposit' || isReceived || /\bdeposit\b/i.test(slipTitle) || accounts.length === 0)
    return hints;
  const rules = wayByRules(hints, accounts);
  const isPaidOut = rules === 'out' && chancesOfWays(signsOfWay(hints, accounts, rules)).out >= SURE.out;
  return isPaidOut ? { ...hints, transactionKind: 'payment' } : hints;
}

/** Do other papers speak against it? Without the company's accounts, nobody can tell. */
export function isWayDoubtful(
  hints: SlipHints,
  accounts: readonly JsonRecord[],
  taken: readonly Way[] = WAYS,
): boolean {
  if (accounts.length === 0) return false;
  const rules = wayByRules(hints, accounts);
  // What came into an account of the company, and names an invoice, has paid that.
  const isProven = rules === 'in' && taken.includes(rules) && invoiceNumbersIn(hints.rawText ?? '').length > 0;
  return !isProven && !isBorneOut(taken, chancesOfWays(signsOfWay(hints, accounts, rules)));
}
