import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeWords } from '@/core/text/codeWords';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { readStatementLines, type StatementLine } from '@/records/treasury/statementLines';

import { lastDays } from '../../language/askedPeriod';
import { loadBanks } from '../../lists/moneyLists';
import type { AskedRecords } from '../../requests/assistantAction';
import { firstLines, tzs } from '../reading/answerTexts';
import { readList } from '../reading/companyLists';
import type { RecordList } from './recordList';
import { rowsBehind, scopeOf, type TellRecords } from './recordsAnswer';

const currencyOf = ({ currency }: JsonRecord) => fieldText(currency) || 'TZS';
const nameOf = ({ bank_name, account_name }: JsonRecord) => `${fieldText(bank_name)} · ${fieldText(account_name)}`;

async function askedAccounts(
  token: string,
  { names, currency, says }: Pick<AskedRecords, 'names' | 'currency' | 'says'>,
): Promise<readonly JsonRecord[]> {
  const wanted = names.map(({ name }) => name);
  return (await loadBanks(token)).filter(
    (account) =>
      (wanted.length === 0 ||
        wanted.includes(fieldText(account.bank_name)) ||
        wanted.includes(fieldText(account.account_name))) &&
      (!currency || currencyOf(account) === currency) &&
      (!says.includes('cash') || /cash/i.test(nameOf(account))),
  );
}

function sumText(amounts: readonly (readonly [amount: number, currency: string])[]): string {
  const sums = new Map<string, number>();
  for (const [amount, currency] of amounts) sums.set(currency, (sums.get(currency) ?? 0) + amount);
  const filled = [...sums].filter(([, sum]) => sum !== 0);
  return (filled.length > 0 ? filled : [...sums].slice(0, 1))
    .map(([currency, sum]) => formatMoneyWhole(sum, currency))
    .join(' + ');
}

/** What lies in the banks, or in those that are named. */
export const tellBanks: TellRecords = async (token, asked) => {
  const accounts = await askedAccounts(token, asked);
  const total = sumText(accounts.map((row) => [readableAmount(row.current_balance), currencyOf(row)]));
  const lines = accounts.map(
    (row) => `• ${nameOf(row)}: ${formatMoneyWhole(readableAmount(row.current_balance), currencyOf(row))}`,
  );
  const scope = scopeOf({ ...asked, period: undefined });
  const title = `Salio la benki${scope && ` — ${scope}`}`;
  const isTold = lines.length > 1 || asked.names.length > 0;
  return {
    message: [`${title}: ${total || 'hakuna akaunti'}`, ...(isTold ? lines : [])].join('\n'),
    ...rowsBehind('banks', title, accounts, '/bank-accounts'),
  };
};

interface AccountDays {
  readonly account: JsonRecord;
  readonly opening: number;
  readonly receipts: number;
  readonly payments: number;
  readonly closing: number;
  readonly lines: readonly StatementLine[];
}

async function readDays(token: string, account: JsonRecord, from: string, to: string): Promise<AccountDays> {
  const address = `${apiPath`/bank-accounts/${fieldText(account.id)}/statement`}?from=${from}&to=${to}`;
  const reply = await fetchAuthedResource(address, token, { priority: true });
  const statement = isJsonRecord(reply) ? reply : {};
  const opening = readableAmount(statement.opening_balance);
  return {
    account,
    opening,
    receipts: readableAmount(statement.receipts),
    payments: readableAmount(statement.payments),
    closing: readableAmount(statement.closing_balance),
    lines: readStatementLines(recordsIn(statement.rows), opening),
  };
}

const MOST_LINES = 10;
const WITHOUT_PERIOD_DAYS = 7;

/** What came into the accounts and left them in some days, and what lay there at their end. */
export const tellBankDays: TellRecords = async (token, asked) => {
  const period = asked.period ?? lastDays(WITHOUT_PERIOD_DAYS);
  const accounts = await askedAccounts(token, asked);
  const days = await Promise.all(accounts.map((account) => readDays(token, account, period.from, period.to)));
  const sum = (amountOf: (day: AccountDays) => number) =>
    sumText(days.map((day) => [amountOf(day), currencyOf(day.account)]));
  const [isIn, isOut] = [
    asked.says.includes('received'),
    ['wentOut', 'paidOut'].some((word) => asked.says.includes(word)),
  ];
  const title = `Benki — ${scopeOf({ ...asked, period })}`;
  const lines = days
    .flatMap(({ account, lines: own }) => own.map((line) => ({ account, line })))
    .filter(({ line }) => isIn === isOut || line.isCredit === isIn)
    .sort((a, b) => b.line.date.localeCompare(a.line.date));
  const shown = lines.map(({ account, line }) => {
    const { date, isCredit, amount, counterparty, customer, category, record, balance, status } = line;
    return [
      `• ${date.slice(0, 10)}`,
      `${isCredit ? '+' : '−'}${formatMoneyWhole(amount, currencyOf(account))}`,
      customer || counterparty || fieldText(record.recipient) || codeWords(category),
      fieldText(account.account_name),
      // It hasn't moved the balance.
      ...(balance === null ? [codeWords(status)] : []),
    ].join(' · ');
  });
  return {
    message: [
      `${title}:`,
      ...(isOut && !isIn ? [] : [`• Zimeingia: ${sum(({ receipts }) => receipts)}`]),
      ...(isIn && !isOut ? [] : [`• Zimetoka: ${sum(({ payments }) => payments)}`]),
      `• Salio mwisho wa ${period.to}: ${sum(({ closing }) => closing)}`,
      ...days
        .filter(() => days.length > 1 && asked.says.includes('balance'))
        .map(({ account, closing }) => `   ${nameOf(account)}: ${formatMoneyWhole(closing, currencyOf(account))}`),
      ...(asked.says.includes('balance') ? [] : ['', ...firstLines(shown, MOST_LINES)]),
    ].join('\n'),
    ...rowsBehind(
      'transactions',
      title,
      lines.map(({ account, line }) => ({
        date: line.date.slice(0, 10),
        account: nameOf(account),
        direction: line.isCredit ? 'in' : 'out',
        currency: currencyOf(account),
        amount: line.amount,
        reference: line.reference || line.counterparty || line.customer,
      })),
    ),
  };
};

const isOfType = (type: RegExp) => (row: JsonRecord) => type.test(fieldText(row.supplier_type));

/** What is left of the money that lies with suppliers. */
export const supplierFunds: RecordList<JsonRecord> = {
  title: 'Salio la suppliers',
  titleOf: (name) => `Salio la ${name}`,
  moduleId: 'supplier-balances',
  read: (token) => readList('/supplier-balances', token),
  only: [
    {
      diesel: ['wa mafuta', isOfType(/fuel/i)],
      tyres: ['wa matairi', isOfType(/tyre/i)],
      spares: ['wa spare parts', isOfType(/spare/i)],
      repair: ['wa garage', isOfType(/garage/i)],
      atBorder: ['wa mpakani', isOfType(/border/i)],
    },
  ],
  of: {
    supplier: (row) => [supplierDisplayName(row), fieldText(row.id)],
    kind: (row) => [fieldText(row.supplier_type)],
  },
  moneyOf(row) {
    const [shillings, dollars] = [readableAmount(row.available_amount), readableAmount(row.available_amount_usd)];
    return { tzs: shillings, usd: dollars, worth: shillings };
  },
  inDollars: true,
  count: () => '',
  isTold: true,
  more: (rows, { currency }) =>
    rows.length === 1 && currency !== 'USD'
      ? rows.map(
          (row) =>
            `• Jumla iliyowekwa: ${tzs(readableAmount(row.total_amount))} · imetumika: ${tzs(readableAmount(row.used_amount))}`,
        )
      : [],
  lineOf: (row) => `${supplierDisplayName(row)}: ${sumText(fundsIn(row))}`,
  cellsOf: (row) => row,
};

function fundsIn(row: JsonRecord): readonly (readonly [number, string])[] {
  const dollars = readableAmount(row.available_amount_usd);
  return [[readableAmount(row.available_amount), 'TZS'], ...(dollars === 0 ? [] : [[dollars, 'USD'] as const])];
}
