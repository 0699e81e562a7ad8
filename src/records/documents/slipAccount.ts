import { type BankStatementMetadata, extractBankStatementMetadata } from './bankStatementHeader';
import { OF_MESSAGE } from './slipFields';

const HEADER_LINES = 40;
/** "Account 0152 Date 14/10/2026": what stands behind a number is another field. */
const BEHIND_NUMBER = /(?<=\d{5})\s+(?=(?:date|tarehe|time|currency|branch|tawi|on|at)\b)/gi;
/** "A/C No 0820****377" and the number of a payment are none. */
const IS_NUMBER = /^\d{2}[A-Z]?\d{5,}$/;
const OF_ACCOUNT = /\b(?:bank|benki?|acc(?:ount)?|a\/c|akaunti|crdb|nmb|nbc|wakala)\b/i;
const OF_RECEIVER =
  /\b(?:beneficiary|recipient|receiver|payee|to|credit(?:ed)?|mpokeaji|kwenda)\b.{0,12}\b(?:bank|benki|account|acc?|a\/c|akaunti)\b/i;

/** The company's side of a bank's paper. */
export function ownAccount(lines: readonly string[], isDeposit: boolean): BankStatementMetadata {
  // Of money that went out, the receiver's bank and account are somebody else's.
  const own = lines
    .filter((line) => !/\bon account of\b/i.test(line) && (isDeposit || !OF_RECEIVER.test(line)))
    .flatMap((line) => line.split(BEHIND_NUMBER));
  const header = extractBankStatementMetadata(own.slice(0, HEADER_LINES));
  // "Customer name" on a shop's receipt names no account, and neither does a message of mobile money.
  const isOfBank = own.some((line) => OF_ACCOUNT.test(line)) && !own.some((line) => OF_MESSAGE.test(line));
  if (!isOfBank) return { currency: header.currency };
  return IS_NUMBER.test(header.accountNumber ?? '') ? header : { ...header, accountNumber: undefined };
}
