/*
 * Cuts pasted bank or wallet messages at the balances they state and rebuilds them as table rows.
 * The text between two balances, plus the rest of the line behind the later one, is read as one
 * message with a day, an amount and a direction. Recognised phrases are then blanked out, and what
 * is left becomes the narration. Unreadable messages are dropped, and if too few remain, the
 * result is null.
 */
import { DATE_IN_TEXT_PATTERN } from '../documents/sheetDates';
import type { SheetRow } from './tableHeadings';

const CURRENCY = String.raw`(?:tzs|tshs?|shs?|usd|\$)[\s.:]*`;
/**
 * The digits are capture group 1 in the balance, fee and amount patterns alike, and the code reads
 * them by that index. A capturing group placed before them would shift it.
 */
const FIGURE = String.raw`(\d[\d,]*(?:\.\d\d?)?)`;
const MONEY = `${CURRENCY}${FIGURE}`;
/** The balance that ends each message: "Salio lako jipya ni TZS 4,750,000.00" (your new balance is …). */
const BALANCE = new RegExp(
  String.raw`\b(?:(?:new\s+)?[a-z-]*(?:pesa|money)\s+|avail\w*\.?\s*)?(?:salio|balance|bal)\b[^.;\d]{0,40}?(?:${CURRENCY})?${FIGURE}`,
  'gi',
);
const GREETING = /\b(?:ndugu|mpendwa|dear)\b[^,.\n]{0,40}[,.]?\s*/gi;
const FEE = new RegExp(String.raw`\b(?:ada|fees?|charges?|costs?|tozo|makato|levy)\b[^.;\d]{0,20}?${MONEY}`, 'gi');
const AMOUNT = new RegExp(MONEY, 'i');
const ACCOUNT =
  /\b(?:(?:to|from|in|into|kwenye|kutoka)\s+)?(?:(?:akaunti|account|a\/c|acct?)\b[^\d*x•.,]{0,15}([\dx*•]{4,})|\d{2,}[x*•]{2,}\d{2,})/i;
/** Such as "KSB Alert: " or "BenkiPwani: ". */
const SENDER = /^\W*[a-z][a-z ]{1,24}:\s/i;
/**
 * Has no g flag, because `test` would then remember its position and could miss the word in the
 * next message.
 */
const WENT_OUT =
  /\b(?:imetolewa|imetoka|imekatwa|zimetolewa|zimetoka|umetuma|umelipa|umetoa|umenunua|debited|withdrawn|withdrew|sent|paid|deducted|spent)\b(?:\/\w+)?/i;
const CAME_IN = /\b(?:imepokea|imeingia|imewekwa|zimeingia|umepokea|umeweka|umewekewa|credited|received|deposited)\b/i;
const FAILED = /\b(?:imeshindikana|haikufanikiwa|failed|declined|unsuccessful)\b/i;
const TIME = /\b(?:saa|at|muda|time)?\s*\d{1,2}:\d\d(?::\d\d)?(?:\s?[ap]m)?\b/gi;
const JOINS =
  /\b(?:tarehe|on|with|kutoka kwenye|from your|your|yako|has been|have been|you have|details|maelezo|narration|remarks|kiasi cha|amount of)\b/gi;

const NUMBERED = /\b(?=[a-z\d]*\d)[a-z\d]{8,12}\s+(?:imethibitishwa|confirmed)\b[.,]?\s*/i;

const HEADINGS = ['Date', 'Details', 'Debit', 'Credit', 'Balance'];
const LEAST_MESSAGES = 2;

interface Message {
  readonly account: string;
  /** A fee gets a row of its own. */
  readonly rows: readonly SheetRow[];
}

const amountIn = (digits = '') => Number(digits.replaceAll(',', ''));

function readMessage(text: string, balance: string, behind: string): Message | null {
  const last = [...text.matchAll(GREETING)].at(-1);
  // Skips the rest of the line on which the previous message ended.
  const said = last ? text.slice(last.index + last[0].length) : text.replace(/^[^\n]*\n(?=[\s\S]*\d)/, '');
  const fee = [...`${said}\n${behind}`.matchAll(FEE)].reduce((sum, [, each]) => sum + amountIn(each), 0);
  // With the fees gone, the first amount found can't be one of them.
  const told = said.replace(FEE, ' ');
  const [day] = told.match(DATE_IN_TEXT_PATTERN) ?? [];
  const [isOut, isIn, amount = ''] = [WENT_OUT.test(told), CAME_IN.test(told), AMOUNT.exec(told)?.[1]];
  // Equal flags mean that words for both directions were found, or for neither, so the side is
  // unknown.
  if (!day || !amount || isOut === isIn || FAILED.test(told)) return null;
  const narration = [NUMBERED, AMOUNT, ACCOUNT, DATE_IN_TEXT_PATTERN, TIME, SENDER, WENT_OUT, CAME_IN, JOINS]
    .reduce((rest, known) => rest.replace(known, ' '), told)
    .replace(/\s+/g, ' ')
    .replace(/^(?:[\s.,:;-]|\b(?:kwa|kutoka|to|from|by|at)\b(?=.*[a-z]))+|[\s.,:;-]+$/gi, '');
  // The printed balance already includes the fee, so the first row adds it back. With 480,000 left
  // and a fee of 300, the rows show 480,300 and then 480,000.
  const left = amountIn(balance);
  return {
    account: ACCOUNT.exec(told)?.[1] ?? '',
    rows: [
      [day, narration, isOut ? amountIn(amount) : '', isIn ? amountIn(amount) : '', left + fee],
      ...(fee > 0 ? [[day, `Ada ya muamala ${narration}`, fee, '', left]] : []),
    ],
  };
}

/** Turns messages from a bank or a wallet, copied one below the other, into a table. Null for other text. */
export function readBankMessageRows(lines: readonly string[]): readonly SheetRow[] | null {
  const text = lines.join('\n');
  const ends = [...text.matchAll(BALANCE)];
  const messages = ends.flatMap(({ index, 0: { length }, 1: balance = '' }, at) => {
    const before = ends[at - 1];
    // The fee may follow the balance: "New M-Pesa balance is Tsh480,000. Transaction cost, Tsh300."
    const [behind = ''] = text.slice(index + length, ends[at + 1]?.index).split('\n');
    return readMessage(text.slice(before ? before.index + before[0].length : 0, index), balance, behind) ?? [];
  });
  // At least half of the balances must belong to readable messages: of five, three are enough (6 ≥
  // 5), two are not (4 < 5).
  if (messages.length < LEAST_MESSAGES || messages.length * 2 < ends.length) return null;
  const account = messages.find((message) => message.account)?.account;
  return [...(account ? [[`A/C ${account}`]] : []), HEADINGS, ...messages.flatMap(({ rows }) => rows)];
}
