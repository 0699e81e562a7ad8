import { fieldText } from '@/core/json/jsonRecord';

import { collapseWhitespace } from '../language/phrases';
import { loadBanks } from '../lists/moneyLists';
import { canBePurpose, readPurposeText } from '../reading/canBePurpose';
import { findUnexplainedWords } from '../reading/findUnexplainedWords';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { findAllInvoiceReferences } from '../reading/readInvoiceReference';
import { findDateRanges } from '../reading/readReplyDate';
import { findOnlyCustomerName, readWithCompanyNames } from '../requests/readWithCompanyNames';
import type { Turn } from '../turn/turn';
import { accountNameSuggestions } from './accounts';
import { loadPartyNames } from './knownNames';
import { readCommandParts } from './namedParties';

/** An account's number in a bank's message: "A/C 0661****980", "account 06619236980", "XXXXX980". */
const NUMBER =
  /(?:\b(?:a\/c|acc(?:oun)?t|akaunti)\b(?:\s+(?:yako|yetu|no|number|namba))?[\s.:]*)?(?<![\w-])(?<begins>\d*)(?:[*xX]{2,}(?<ends>\d{2,})|(?<=\d{9,}))(?!\w)/i;
const CAME_IN = /\b(?:credited|received|deposited|umepokea|(?:i|zi)mepokea|(?:i|zi)meingi(?:a|zwa))\b/i;
const WENT_OUT =
  /\b(?:debited|transferred|sent|withdrawn|umetuma|umelipa|(?:i|zi)me(?:tolewa|katwa|tumwa|hamishwa))\b/i;
/** The account's balance, which must not be taken for the amount paid. */
const BALANCE =
  /[,.;]?\s*(?:your\s+)?(?:(?:avail(?:able)?|new|current|closing)\b\.?\s*)?(?:\bbal(?:ance)?\b|\bsalio\b(?:\s+(?:lako|jipya|la sasa))?)\.?\s*(?:(?:ni|is)\b|[:=])?\s*(?:tzs|tsh|usd)?\.?\s*\d[\d,.]*\d/gi;

/** The payee's name is in capital letters. */
const PAYEE = /\b(?:to|kwenda|kwa)\s+((?:[A-Z][A-Z&.'-]+\s*){1,5})/;

/**
 * Is this a bank's message about one of the company's accounts? Users forward such messages to have the payment booked.
 */
export function isBankMessage(words: string): boolean {
  return NUMBER.test(words) && (CAME_IN.test(words) || WENT_OUT.test(words));
}

/** Finds the account by its number, even if the message shows only the first and last digits. */
async function accountOf(words: string, turn: Turn): Promise<string> {
  const { begins = '', ends = '' } = NUMBER.exec(words)?.groups ?? {};
  const accounts = await loadBanks(turn.options.token ?? '').catch(() => []);
  const [account, another] = accounts.filter(({ account_number }) => {
    const number = fieldText(account_number);
    return number !== '' && number.startsWith(begins) && number.endsWith(ends);
  });
  return account && !another
    ? (accountNameSuggestions(accounts).find((name) => name.includes(fieldText(account.account_name))) ?? '')
    : '';
}

/** The purpose that the user has added to the bank's message, such as "ni nauli ya dereva" (it's the driver's fare). */
function purposeBeside(words: string): string {
  const own = words
    .split(/(?<=\D)[.;]\s+|\n+/)
    .slice(1)
    .filter((each) => {
      const isOfBank = /\d/.test(each) || /\b(?:dear|ndugu mteja|thank|asante)\b/i.test(each);
      return !isOfBank && findUnexplainedWords(each, { result: {}, vocabulary: 'payment, payments' }).length > 0;
    });
  const purpose = readPurposeText(own.join(', '));
  return canBePurpose(purpose) ? purpose : '';
}

/** Turns a bank's message into the order that it means. Null for any other text. */
export async function readBankMessageCommand(turn: Turn): Promise<string | null> {
  if (!isBankMessage(turn.typedText)) return null;
  const account = await accountOf(turn.typedText, turn);
  const told = collapseWhitespace(turn.typedText.replace(BALANCE, ' ').replace(NUMBER, ' '));
  const [amount] = readMentionedAmounts(told).filter(({ value, isDoubtful }) => value !== null && !isDoubtful);
  if (!amount) return null;
  const [day] = findDateRanges(told);
  const [invoice] = findAllInvoiceReferences(told).filter(
    (reference) => /^[a-z]+-?\d/i.test(reference) && !/^ft/i.test(reference),
  );
  const facts = [`kiasi ${told.slice(amount.from, amount.to)}`, day && `tarehe ${day.day}`];
  const purpose = purposeBeside(told);
  const note = purpose && `maelezo ${purpose}`;
  const order = (...parts: readonly (string | undefined | false)[]) => parts.filter(Boolean).join(' ');
  if (CAME_IN.test(told)) {
    const customer = findOnlyCustomerName(await readWithCompanyNames({ ...turn, typedText: told }));
    if (invoice) return order('lipa invoice', invoice, ...facts, account && `kutoka benk ${account}`, note);
    return customer ? order(customer, 'wamelipa', ...facts, account && `benk ${account}`, note) : null;
  }
  const supplier = readCommandParts(told, await loadPartyNames(turn)).find(({ party }) =>
    party?.sorts.includes('supplier'),
  )?.party;
  const [, payee = ''] = PAYEE.exec(told) ?? [];
  return supplier
    ? order('supplier topup', account && `kutoka benk ${account}`, `kwenda supplier ${supplier.name}`, ...facts, note)
    : order(
        'cash withdraw',
        account && `benk ${account}`,
        ...facts,
        note || (payee && `maelezo ${collapseWhitespace(payee)}`),
      );
}
