import { canAccessModule, moduleTitle } from '../actions/moduleAccess';
import { anywhere } from '../language/phrases';
import { movesMoney, spendsFromTill, tellsIncome } from '../reading/moneyVerbs';
import { platesIn } from '../reading/readReplyPlate';
import { namesTripCost } from '../reading/standingCosts';
import { verbForms } from '../reading/verbStems';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import type { PartyNames } from './knownNames';
import { type Party, piecesIn } from './namedParties';

const ORDER_NUMBER = /\bso-?\d{3,}/i;
const SALARY = anywhere('mshahara, mishahara, salary, salaries, payroll, wages, akatwe, mkopo');
const PAYS = /\b(?:pay|paid|advance|invoice|ankara)\b|lip/i;
const PAYS_OUT = new RegExp(`^${verbForms('lip-, p-, mpatie, pay, give')}\\s`, 'i');
const PAYS_COST = new RegExp(`^${verbForms('lip-, pay')}\\s`, 'i');
const PUTS_IN = /\b\p{L}*(?:wek|ingi|deposit|rudishwa|rejeshwa|rudi\b)\p{L}*/iu;
const TRUCK =
  /\bt\s?\d{3}\b|\b(?:gari|magari|lori|malori|trucks?|trela|trailers?)\b|\b(?:safari|trip)\s+(?:(?:ya|no|namba|number)\.?\s+)?\d{3,}/i;

/** The account that salaries are paid from pays for other things, too. */
const SALARY_ACCOUNT = /\b(?:akaunti|account)\s+ya\s+mishahara\b|\bsalary account\b/gi;

/** "Mmiliki wa T 617 DAR" */
const OF_OWNER = /\b(?:mmiliki|mwenye|owners?|wamiliki|binafsi|(?:matumizi|mapato) yake)\b/i;

/** What the chat doesn't book, by the module that does. */
const ELSEWHERE = {
  'order-payments': 'Malipo ya order yanarekodiwa kwenye',
  hr: 'Mishahara na advance zake zinarekodiwa kwenye',
  'cash-transfers': 'Pesa kati ya akaunti za kampuni zinahamishwa kwenye',
  'cash-deposits': 'Pesa zinazoingia kwenye akaunti ya kampuni zinarekodiwa kwenye',
  expenses: 'Gharama za lori na safari zinarekodiwa kwenye',
};
type Elsewhere = keyof typeof ELSEWHERE;

const isAccount = ({ sorts }: Party) => sorts.join() === 'account';

function ofAccounts(words: string, parties: readonly Party[]): Elsewhere | null {
  const [account, other, another] = parties;
  // "Bima Salama wametulipa, imeingia NMB"
  const isRefund =
    parties.some(isAccount) && parties.every((each) => isAccount(each) || each.sorts.join() === 'supplier');
  if (isRefund && tellsIncome(words) && other) return 'cash-deposits';
  if (!account || another || !parties.every(isAccount)) return null;
  if (other) return 'cash-transfers';
  // "Mteja amelipa 500000 NMB" pays an invoice.
  const comesIn = account.side === 'to' || (PUTS_IN.test(words) && account.side !== 'from');
  return comesIn && !PAYS.test(words) && !spendsFromTill(words) ? 'cash-deposits' : null;
}

/** Money for orders and salaries, into the company's accounts, and between them. */
export function bookedElsewhere(words: string, names: PartyNames): Elsewhere | null {
  const isPaid = movesMoney(words) || PAYS.test(words);
  if (isPaid && ORDER_NUMBER.test(words)) return 'order-payments';
  const parties = piecesIn(words, names).flatMap(({ party }) => party ?? []);
  const hasAccount = parties.some(({ sorts }) => sorts.includes('account'));
  // "Cash withdrawal 500000 NMB, salary ya Juma" only tells what the cash is for.
  const isSalary =
    SALARY.test(words.replace(SALARY_ACCOUNT, ' ')) && !OF_OWNER.test(words) && (!hasAccount || PAYS_OUT.test(words));
  if (isPaid && isSalary) return 'hr';
  // "Lipa diesel ya T 355 DNJ kutoka operations", "posho ya dereva T 103 DNG 350,000 petty cash dar"
  const isOutOfAccount = parties.length > 0 && parties.every(isAccount);
  return isTripCost(words, parties) && (PAYS_COST.test(words) || isOutOfAccount)
    ? 'expenses'
    : ofAccounts(words, parties);
}

const PREPARES = new RegExp(`\\b${verbForms('lip-, anda-, tengenez-, pay, process, run, prepare')}`, 'i');

/** "Andaa mishahara ya Oktoba" needs no amount. */
export function ordersSalary(words: string): boolean {
  return SALARY.test(words) && PREPARES.test(words);
}

const withoutNames = (words: string, parties: readonly Pick<Party, 'name'>[]) =>
  parties.reduce((left, { name }) => left.replace(name, ' '), words);

/** "Fundi Truck Spares" has the word in its name only. */
export function costsTruck(words: string, parties: readonly Pick<Party, 'name'>[]): boolean {
  const rest = withoutNames(words, parties);
  return !OF_OWNER.test(rest) && (platesIn(rest).length > 0 || TRUCK.test(rest));
}

/** What the driver of a truck is given is his allowance, whatever it is called. */
const TO_DRIVER = /\b(?:dereva|driver)\b/i;

/** An allowance, a toll or diesel of a truck, whoever hands it out. */
export const isTripCost = (words: string, parties: readonly Pick<Party, 'name'>[] = []) =>
  (namesTripCost(withoutNames(words, parties)) || TO_DRIVER.test(words)) && costsTruck(words, parties);

export const TRIP_COSTS = `${ELSEWHERE.expenses} Expenses, si kama cash withdraw.`;

export function leadElsewhere(moduleId: Elsewhere, { session, options }: Turn): AssistantTurnResult {
  const title = moduleTitle(moduleId);
  return {
    message: `Sijarekodi kitu. ${ELSEWHERE[moduleId]} ${title}, si hapa kwenye chat.`,
    session,
    suggestions: canAccessModule(moduleId, options.role, options.showAllModules) ? [`Fungua ${title}`] : [],
  };
}
