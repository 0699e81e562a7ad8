import { canAccessModule, moduleTitle } from '../actions/moduleAccess';
import { createPhraseRegex } from '../language/phrases';
import { buildVerbPattern } from '../reading/buildVerbPattern';
import { mentionsTripCost } from '../reading/fixedCosts';
import { maskNames } from '../reading/maskNames';
import { hasMoneyVerb, mentionsIncomingPayment, mentionsTillSpending } from '../reading/moneyVerbs';
import { platesIn } from '../reading/readReplyPlate';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import type { PartyNames } from './knownNames';
import { type MentionedParty, readCommandParts } from './namedParties';

const ORDER_NUMBER = /\bso-?\d{3,}/i;
const SALARY = createPhraseRegex('mshahara, mishahara, salary, salaries, payroll, wages, akatwe, mkopo');
const PAYS = /\b(?:pay|paid|advance|invoice|ankara)\b|lip/i;
const PAYS_OUT = new RegExp(`^${buildVerbPattern('lip-, p-, mpatie, pay, give')}\\s`, 'i');
const PAYS_COST = new RegExp(`^${buildVerbPattern('lip-, pay')}\\s`, 'i');
const PUTS_IN = /\b\p{L}*(?:wek|ingi|deposit|rudishwa|rejeshwa|rudi\b)\p{L}*/iu;
const TRUCK =
  /\bt\s?\d{3}\b|\b(?:gari|magari|lori|malori|trucks?|trela|trailers?)\b|\b(?:safari|trip)\s+(?:(?:ya|no|namba|number)\.?\s+)?\d{3,}/i;

/** The name of the salary account doesn't make a payment a salary: other things are paid from it, too. */
const SALARY_ACCOUNT = /\b(?:akaunti|account)\s+ya\s+mishahara\b|\bsalary account\b/gi;

/** "Mmiliki wa T 617 DAR" (the owner of T 617 DAR) is about the owner's money, not the truck's. */
const OF_OWNER = /\b(?:mmiliki|mwenye|owners?|wamiliki|binafsi|(?:matumizi|mapato) yake)\b/i;

/** What the chat can't book, by the module that does. */
const ELSEWHERE = {
  'order-payments': 'Malipo ya order yanarekodiwa kwenye',
  hr: 'Mishahara na advance zake zinarekodiwa kwenye',
  'cash-transfers': 'Pesa kati ya akaunti za kampuni zinahamishwa kwenye',
  'cash-deposits': 'Pesa zinazoingia kwenye akaunti ya kampuni zinarekodiwa kwenye',
  expenses: 'Gharama za lori na safari zinarekodiwa kwenye',
};
type Elsewhere = keyof typeof ELSEWHERE;

const isAccount = ({ sorts }: MentionedParty) => sorts.join() === 'account';

function ofAccounts(words: string, parties: readonly MentionedParty[]): Elsewhere | null {
  const [account, other, another] = parties;
  // A supplier has paid money back: "Bima Salama wametulipa, imeingia NMB" (Bima Salama paid us, it arrived at NMB).
  const isRefund =
    parties.some(isAccount) && parties.every((each) => isAccount(each) || each.sorts.join() === 'supplier');
  if (isRefund && mentionsIncomingPayment(words) && other) return 'cash-deposits';
  if (!account || another || !parties.every(isAccount)) return null;
  if (other) return 'cash-transfers';
  // "Mteja amelipa 500000 NMB" (the customer paid 500000 to NMB) pays an invoice.
  const comesIn = account.side === 'to' || (PUTS_IN.test(words) && account.side !== 'from');
  return comesIn && !PAYS.test(words) && !mentionsTillSpending(words) ? 'cash-deposits' : null;
}

/** The module for payments that the chat can't book, such as salaries, trip costs and deposits. Otherwise null. */
export function findUnsupportedPaymentModule(order: string, names: PartyNames): Elsewhere | null {
  // "Mafuta" (fuel) in the customer's name "Mafuta Express" is no cost.
  const words = maskNames(order, names.customers);
  const isPaid = hasMoneyVerb(words) || PAYS.test(words);
  if (isPaid && ORDER_NUMBER.test(words)) return 'order-payments';
  const parties = readCommandParts(order, names).flatMap(({ party }) => party ?? []);
  const hasAccount = parties.some(({ sorts }) => sorts.includes('account'));
  // "Cash withdrawal 500000 NMB, salary ya Juma" (Juma's salary) is a withdrawal, and the salary is its purpose.
  const isSalary =
    SALARY.test(words.replace(SALARY_ACCOUNT, ' ')) && !OF_OWNER.test(words) && (!hasAccount || PAYS_OUT.test(words));
  if (isPaid && isSalary) return 'hr';
  // A truck's diesel, paid from an account, is a trip cost: "diesel ya T 355 DNJ kutoka operations" (from operations).
  const isOutOfAccount = parties.length > 0 && parties.every(isAccount);
  return isTripCost(words, parties) && (PAYS_COST.test(words) || isOutOfAccount)
    ? 'expenses'
    : ofAccounts(words, parties);
}

const PREPARES = new RegExp(`\\b${buildVerbPattern('lip-, anda-, tengenez-, pay, process, run, prepare')}`, 'i');

/** Orders to pay salaries need no amount: "andaa mishahara ya Oktoba" (prepare the October salaries). */
export function isSalaryCommand(words: string): boolean {
  return SALARY.test(words) && PREPARES.test(words);
}

const withoutNames = (words: string, parties: readonly Pick<MentionedParty, 'name'>[]) =>
  parties.reduce((left, { name }) => left.replace(name, ' '), words);

/** Is this a truck's cost? "Truck" within a name, as in "Fundi Truck Spares", doesn't count. */
export function isAboutTruck(words: string, parties: readonly Pick<MentionedParty, 'name'>[]): boolean {
  const rest = withoutNames(words, parties);
  return !OF_OWNER.test(rest) && (platesIn(rest).length > 0 || TRUCK.test(rest));
}

/** Money that a truck's driver gets is an allowance, whatever the user calls it. */
const TO_DRIVER = /\b(?:dereva|driver)\b/i;

/** An allowance, a toll or diesel for a truck. These costs belong to a trip. */
export const isTripCost = (words: string, parties: readonly Pick<MentionedParty, 'name'>[] = []) =>
  (mentionsTripCost(withoutNames(words, parties)) || TO_DRIVER.test(words)) && isAboutTruck(words, parties);

export const TRIP_COST_REFUSAL = `${ELSEWHERE.expenses} Expenses, si kama cash withdraw.`;

export function referToModule(moduleId: Elsewhere, { session, options }: Turn): AssistantTurnResult {
  const title = moduleTitle(moduleId);
  return {
    message: `Sijarekodi kitu. ${ELSEWHERE[moduleId]} ${title}, si hapa kwenye chat.`,
    session,
    suggestions: canAccessModule(moduleId, options.role, options.showAllModules) ? [`Fungua ${title}`] : [],
  };
}
