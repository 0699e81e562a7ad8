import { isOfFile, LIMITS } from '@/assistant/imports/whole-file/wordsOfFile';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { namesOldDebt } from '@/assistant/reading/costs/oldDebt';
import { wrapped } from '@/core/text/wrapped';
import { namesOldBalance } from '@/records/documents/receipts/oldBalance';
import { hasQuestionWord } from '../../language/questionTests';
import type { ExpenseImportSession } from '../importTypes';

const IS_OLD = /\b(?:zamani|nyuma|old one|previous one)\b/i;
const IS_SETTLED = new RegExp(
  wrapped`
    \b(?:
      (?:i|li|ya)?(?:ach(?:a|e|ana)|toe|ondoe)|toa|ondoa|bila|si|sio|siyo|usi\w+|leave|skip|without|not|ignore|drop|
      no|paid|\w*(?:li|me)(?:sha)?(?:i|li)?lip(?:a|wa)
    )\b
  `,
  'i',
);

/** "Mbili tu, deni la nyuma acha": of a bill that was read without it, nothing is left to be done for that. */
export function withoutOldBalanceSaid(words: string, { rows: [row] }: ExpenseImportSession): string {
  const isDone = (clause: string) =>
    (namesOldBalance(clause) || IS_OLD.test(clause)) && IS_SETTLED.test(clause) && !/\d/.test(clause);
  const clauses = row?.file.oldBalance ? clausesOf(words) : [];
  return clauses.some(isDone) ? clauses.filter((clause) => !isDone(clause)).join(', ') : words;
}

const WAS_OWED = /\b(?:i?liku?wa|ilikua|was|deni|debt)\b/gi;

/** "Ni ile ya tarehe 18, ilikuwa haijalipwa", of a receipt that pays the debt of that day */
export function namesDebtPaid(words: string, open: ExpenseImportSession): boolean {
  const [row, another] = open.rows;
  const days = dayPlacesIn(words);
  const rest = days.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), words);
  if (hasQuestionWord(words)) return false;
  const isOfDebt = !another && row?.paysOwed === true && days.some(({ day }) => day === row.owed?.day);
  return isOfDebt && days.length === 1 && isOfFile(rest.replace(WAS_OWED, ' '), open) && !LIMITS.test(rest);
}

/** "Repair ya tarehe 20": which one it is, but not "tulilipa tarehe 20" */
const OF_DAY = /(?<!\p{L})(?:[yzwl]a|of|from|dated)\s+(?:(?:the|tarehe|siku)\s+)?$/iu;

/** "Ile repair ya tarehe 20, petty cash Dar", of a receipt that pays the debt of that day: the receipt has a day of its own. */
export function withoutDayOfDebt(words: string, { rows: [row, another] }: ExpenseImportSession): string {
  const debt = !another && row?.paysOwed ? row.owed?.day : undefined;
  const named = dayPlacesIn(words).filter(({ day, from }) => day === debt && OF_DAY.test(words.slice(0, from)));
  return named.reduceRight((left, { from, to }) => left.slice(0, from).replace(OF_DAY, '') + left.slice(to), words);
}

/** Which cost of the books a receipt pays is known by what they have as owed. */
export function mayNameDebt(words: string, { rows }: ExpenseImportSession): boolean {
  const owed = rows.flatMap((row) => row.owed ?? []);
  const days = dayPlacesIn(words);
  return owed.length > 0 && (namesOldDebt(words) || owed.some((debt) => days.some(({ day }) => day === debt.day)));
}
