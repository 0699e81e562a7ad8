import { type BankStatementMetadata, extractBankStatementMetadata } from './bankStatementHeader';
import { WALLET_MESSAGE_START } from './slipFields';

const HEADER_LINES = 40;
/** Another field may follow an account number, as in "Account 0152 Date 14/10/2026". */
const BEHIND_NUMBER = /(?<=\d{5})\s+(?=(?:date|tarehe|time|currency|branch|tawi|on|at)\b)/gi;
/** A complete account number. "0820****377" and the number of a payment aren't. */
const IS_NUMBER = /^\d{2}[A-Z]?\d{5,}$/;
const OF_ACCOUNT = /\b(?:bank|benki?|acc(?:ount)?|a\/c|akaunti|crdb|nmb|nbc|wakala)\b/i;
const OF_RECEIVER =
  /\b(?:beneficiary|recipient|receiver|payee|to|credit(?:ed)?|mpokeaji|kwenda)\b.{0,12}\b(?:bank|benki|account|acc?|a\/c|akaunti)\b/i;

/** In "To FUNDI TRUCK SPARES", the account and bank on the next lines are the recipient's too. */
const RECEIVER = /^\W*(?:to|kwa|kwenda|beneficiary|recipient|receiver|payee|mpokeaji)\b/i;
const GOES_ON = /^\W*(?:\d{6}|(?:bank|benki|branch|tawi|acc(?:ount)?|a\/c|akaunti|name|jina)\b)/i;

/** The recipient's bank and account aren't the company's. */
export function removeReceiverLines(lines: readonly string[]): readonly string[] {
  let isOfReceiver = false;
  return lines.filter((line) => {
    isOfReceiver = RECEIVER.test(line) || (isOfReceiver && GOES_ON.test(line));
    return !isOfReceiver && !OF_RECEIVER.test(line);
  });
}

/** The name of a bank in a letterhead, such as "Benki ya Pwani" or "KILIMO SAVINGS BANK". */
const LETTERHEAD = /^\W*(benki ya [a-z]+|(?:[a-z]+ ){1,3}bank)\b/i;
const HEAD_LINES = 4;

function bankOf(lines: readonly string[]): string | undefined {
  return lines.slice(0, HEAD_LINES).flatMap((line) => LETTERHEAD.exec(line)?.[1] ?? [])[0];
}

/** Text after "Branch" that isn't a name, as in "Branch No. 200918" or "any branch of NMB". */
const NO_BRANCH = /^(?:no|of|or|code)\b/i;

/** Counted banknotes beside a name, as in "HARBO LOGISTICS LTD 10,000 x 250". */
const COUNTED = /\s+\d{1,3}(?:,\d{3})+\b/;

/** The control number of a bill isn't an account number. */
const OF_BILL = /\bcontrol (?:no|number)\b|\bnamba ya (?:malipo|udhibiti|kumbukumbu)\b/i;

export function readOwnAccount(lines: readonly string[], isDeposit: boolean): BankStatementMetadata {
  const own = (isDeposit ? lines : removeReceiverLines(lines))
    .filter((line) => !/\bon account of\b/i.test(line) && !OF_BILL.test(line))
    .flatMap((line) => line.split(BEHIND_NUMBER))
    // Skips single characters. OCR may separate a "K" from its line, which would look like kwacha.
    .filter((line) => /\w{2}/.test(line));
  const read = extractBankStatementMetadata(own.slice(0, HEADER_LINES));
  const branchName = NO_BRANCH.test(read.branchName ?? '') ? undefined : read.branchName;
  // In "Account name mismatch", no name follows.
  const [name] = read.accountName?.split(COUNTED) ?? [];
  const accountName = /^[a-z]/.test(name ?? '') ? undefined : name;
  const header = { ...read, accountName, branchName, bankName: read.bankName ?? bankOf(own) };
  // Names on shop receipts and in messages of mobile wallets aren't names of accounts.
  const isOfBank = own.some((line) => OF_ACCOUNT.test(line)) && !own.some((line) => WALLET_MESSAGE_START.test(line));
  if (!isOfBank) return { currency: header.currency };
  return IS_NUMBER.test(header.accountNumber ?? '') ? header : { ...header, accountNumber: undefined };
}
