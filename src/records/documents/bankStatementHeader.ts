import { findCurrencies } from '@/core/money/currencyMentions';
import { parseGroupedMoney } from '@/core/money/groupedMoney';
import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';
import { normalizeAccountCurrency } from '../treasury/accountCurrency';

/** What the top of a bank statement says. Facts that it doesn't state are left out. */
export interface BankStatementMetadata {
  readonly bankName?: string;
  readonly accountNumber?: string;
  readonly accountName?: string;
  readonly branchName?: string;
  readonly currency?: string;
  readonly openingBalance?: number;
  readonly closingBalance?: number;
  /** The dates of the period, as printed on the statement. */
  readonly periodFrom?: string;
  readonly periodTo?: string;
}

const BANKS: readonly (readonly [words: RegExp, name: string])[] = (
  [
    ['crdb(?:\\s+bank)?', 'CRDB'],
    ['nmb\\s+bank', 'NMB'],
    ['national\\s+microfinance', 'NMB'],
    ['dtb\\s+bank', 'DTB'],
    ['diamond\\s+trust', 'DTB'],
    ['stanbic\\s+bank', 'Stanbic'],
    ['equity\\s+bank', 'Equity'],
    ['exim\\s+bank', 'Exim'],
    ['ncb\\s+bank', 'NCB'],
    ['nbc', 'NBC'],
    ['amana\\s+bank', 'Amana'],
    ['boa\\s+bank', 'BOA'],
    ['kcb\\s+bank', 'KCB'],
    ['acacia\\s+bank', 'Acacia'],
    ['ib\\s+bank', 'IB'],
    ['absa\\s+bank', 'ABSA'],
    ['barclays', 'ABSA'],
  ] as const
).map(([words, name]) => [new RegExp(`\\b${words}\\b`, 'i'), name]);
const BARE_CODE = /\b(?:CRDB|NMB|DTB|STANBIC|EQUITY|EXIM|NCB|NBC|AMANA|BOA|KCB|ACACIA|ABSA)\b/i;

const COLUMNS = /posting date|account bank statement|value date\s+debit\s+credit|book balance/i;
const HEAD_LINES = 12;

const ACCOUNT_FORM = /account:\s*([a-z\d-]+)/i;
const ACCOUNT_LABEL =
  /(?:\baccount\s*(?:number|num|no\b\.?|#)?|\ba\/c\s*(?:number|no\b\.?)?|\bacc(?:ount)?\.?\s*(?:number|no\b\.?)|\bakaunti\s*(?:nambari|no\b\.?)?)\s*[:-]?\s*((?:[a-z]{3,}\s+)*[a-z\d][a-z\d\s-]{5,24})/i;
const ACCOUNT_NAME =
  /(?:account\s*name|customer\s*name|account\s*holder|acc\s*name|jina\s*(?:la\s*)?akaunti|name\s*of\s*account)\s*[:-]?\s*(.*)/i;
const BRANCH = /\b(?:branch\s*name|branch|tawi)\b\s*[:-]?\s*(.*)/i;
const CURRENCY_LABEL = /\b(?:currency|ccy|sarafu)\b/i;
const OPENING = /\bopening balance\b/i;
const CLOSING = /\b(?:closing|available|running) balance\b/i;
const LATER_BALANCE = /Summary of (?:Book|Cleared) Balance[^:]*:\s*([\d,]+(?:\.\d+)?)/i;

const DAY = String.raw`\d{1,2}[/-]\d{1,2}[/-]\d{2,4}|\d{4}[/-]\d{1,2}[/-]\d{1,2}|\d{1,2}\s+[a-z]{3,}\s+\d{4}`;
const PERIOD = new RegExp(
  String.raw`(?:period|from|kuanzia|tarehe)\s*[:-]?\s*(${DAY}).*?(?:to|mpaka|had|[–-])\s*(${DAY})`,
  'i',
);
/** A period without a label such as "from", as in "01/03/2026 – 31/03/2026". */
const BARE_PERIOD = new RegExp(String.raw`(${DAY})\s*(?:to|hadi|mpaka|[–-])\s*(${DAY})`, 'i');
const DAYS = new RegExp(String.raw`(?<![\d/-])(?:${DAY})(?![\d/-])`, 'gi');
const LONGEST_DAY = 20;

const LONGEST_NAME = 80;
const LONGEST_BRANCH = 60;

function statementHeaderSection(lines: readonly string[]): readonly string[] {
  const end = lines.findIndex((line) => COLUMNS.test(line));
  return end === 0 ? lines.slice(0, HEAD_LINES) : end < 0 ? lines : lines.slice(0, end);
}

/** Cleans an account number and removes the words around it. Undefined for phone numbers and names. */
function cleanAccountNumber(text: string | undefined): string | undefined {
  const number = (text ?? '')
    // Removes the text of the next cell.
    .replace(/^(\d[\d-]*(?:\s\d[\d-]*)*(?<=\d{4}))\s+[a-z].*$/i, '$1')
    .replace(/(\d)(?:\s+[a-z-]+)+\s*$/i, '$1')
    .replace(/^(?:[a-z]{3,}\s+)+(?=.*\d)/i, '')
    .replace(/[\s-]/g, '')
    .toUpperCase();
  const isPhone = /^0[67]\d{8}$/.test(number.replace(/\D/g, ''));
  // "01-USD QIM TRANSPORT DOLLARS" is an account name, although it contains digits.
  const isNumber = number.replace(/\D/g, '').length * 2 >= number.length;
  return /^(?=.*\d).{6,24}$/.test(number) && isNumber && !isPhone ? number : undefined;
}

function cleanLabelValue(text: string | undefined, least: number, most: number): string | undefined {
  const [value = ''] = (text ?? '').split(
    /\b(?:page|statement|currency|balance|date|(?:account|a\/c) (?:no|number))\b/i,
  );
  const clean = value.replace(/\s+/g, ' ').trim().slice(0, most).trim();
  return clean.length >= least ? clean : undefined;
}

/** The first amount of a line, ignoring dates. */
function parseMoneyHeader(line: string): number | undefined {
  const [text] = /-?\d[\d,]*(?:\.\d{1,2})?/.exec(line.replace(DAYS, ' ')) ?? [];
  const amount = Number(text?.replaceAll(',', '') ?? Number.NaN);
  return Number.isFinite(amount) ? amount : undefined;
}

function firstOf<Found>(lines: readonly string[], read: (line: string) => Found | undefined): Found | undefined {
  for (const line of lines) {
    const found = read(line);
    if (found !== undefined) return found;
  }
  return undefined;
}

export function extractBankStatementMetadata(lines: readonly string[]): BankStatementMetadata {
  const header = statementHeaderSection(lines);
  const [head, all] = [header.join('\n'), lines.join('\n')];
  const balanceOn = (label: RegExp) =>
    firstOf(header, (line) => (label.test(line) ? parseMoneyHeader(line.slice(line.search(label))) : undefined));
  const [, periodFrom, periodTo] = PERIOD.exec(head) ?? BARE_PERIOD.exec(head) ?? [];
  const facts = {
    bankName: BANKS.find(([words]) => words.test(all))?.[1] ?? BARE_CODE.exec(head)?.[0].toUpperCase(),
    accountNumber: accountNumberIn(header, head),
    accountName: firstOf(header, (line) => cleanLabelValue(ACCOUNT_NAME.exec(line)?.[1], 3, LONGEST_NAME)),
    branchName: firstOf(header, (line) => cleanLabelValue(BRANCH.exec(line)?.[1], 2, LONGEST_BRANCH)),
    currency: currencyIn(header),
    openingBalance: balanceOn(OPENING),
    closingBalance: balanceOn(CLOSING) ?? parseGroupedMoney(LATER_BALANCE.exec(all)?.[1]) ?? undefined,
    periodFrom: periodFrom?.trim().slice(0, LONGEST_DAY),
    periodTo: periodTo?.trim().slice(0, LONGEST_DAY),
  };
  return Object.fromEntries(Object.entries(facts).filter(([, value]) => value !== undefined));
}

/** The label with a number after it, as in "Account Name HARBO Account No 0150777". */
function labelledNumber(line: string): string | undefined {
  const places = [...line.matchAll(/\b(?:acc|a\/c|akaunti)/gi)].map(({ index }) => index);
  return firstOf(
    places.map((place) => line.slice(place)),
    (text) => cleanAccountNumber(ACCOUNT_LABEL.exec(text)?.[1]),
  );
}

function accountNumberIn(header: readonly string[], head: string): string | undefined {
  const form = header.flatMap((line) => cleanAccountNumber(ACCOUNT_FORM.exec(line)?.[1]) ?? []).at(-1);
  const labelled = form ?? firstOf(header, labelledNumber);
  const isNamed = /account|a\/c|acc\b/i.test(head);
  return labelled ?? (isNamed ? cleanAccountNumber(/\b(?=[a-z]*\d)[a-z\d]{8,20}\b/i.exec(head)?.[0]) : undefined);
}

/** The label "Currency" decides, because "USD rate: 2,500" may be on the statement of a shilling account. */
function currencyIn(header: readonly string[]): string | undefined {
  const labelled = header.filter((line) => CURRENCY_LABEL.test(line)).flatMap(findCurrencies);
  return labelled[0] ?? header.flatMap(findCurrencies)[0];
}

/** Search text that finds this account among the company's accounts. */
export function buildBankQueryFromMetadata(metadata: BankStatementMetadata): string | undefined {
  const { bankName = '', accountNumber, accountName = '', currency = '' } = metadata;
  const account = accountNumber ?? accountName.split(/\s+/).slice(0, 3).join(' ');
  const query = [bankName, account, currency === 'TZS' ? '' : currency].filter(Boolean).join(' ').trim();
  return query.length >= 2 ? query : bankName || undefined;
}

/** `accountCurrency` is used if the statement names no currency. */
export function formatBankStatementMetadataSummary(
  metadata: BankStatementMetadata,
  transactionLines: number,
  accountCurrency = 'TZS',
): string {
  const { bankName, accountNumber, accountName, branchName, currency, periodFrom, periodTo, closingBalance } = metadata;
  return [
    '📄 **Nimesoma statement yako:**',
    bankName && `• Benk: **${bankName}**`,
    accountNumber && `• Akaunti: **${accountNumber}**`,
    accountName && `• Jina: ${accountName}`,
    branchName && `• Tawi: ${branchName}`,
    currency && `• Sarafu: ${currency}`,
    (periodFrom || periodTo) && `• Kipindi: ${periodFrom || '?'} → ${periodTo || '?'}`,
    closingBalance !== undefined &&
      `• Salio la mwisho (statement): ${closingText(closingBalance, currency ?? accountCurrency)}`,
    `• Mistari ya miamala: **${transactionLines}**`,
    '\nSina haja uandike tena jina la benk — nitaendesha reconciliation moja kwa moja.',
  ]
    .filter(Boolean)
    .join('\n');
}

function closingText(balance: number, printed: string): string {
  const currency = normalizeAccountCurrency(printed) ?? printed;
  return currency === 'TZS' ? formatMoneyWhole(balance) : `${currency} ${formatWithCents(balance)}`;
}

export function metadataConfidence({ bankName, accountNumber }: BankStatementMetadata): 'high' | 'medium' | 'low' {
  if (!bankName) return 'low';
  return accountNumber ? 'high' : 'medium';
}
