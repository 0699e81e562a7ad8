import { endpoints, reply } from '../call';
import type { BankAccount } from '../records/bankAccounts';
import type { BankLine } from '../records/bankLines';
import type { Records } from '../records/records';

/** What moved on the company's own accounts, one list for each kind of movement, newest first. */
export const cashMovementEndpoints = endpoints()
  .get('/cash-transfer', (call) => reply(call, transfers(call.var.side.records)))
  .get('/cash-deposit', (call) => reply(call, movements(call.var.side.records, 'deposit')))
  .get('/cash-withdraw', (call) => reply(call, movements(call.var.side.records, 'withdraw')))
  .get('/supplier-topups', (call) => reply(call, topups(call.var.side.records)));

function linesOf({ bankLines, bankAccounts }: Records, category: string) {
  return bankLines
    .filter((line) => line.category === category)
    .reverse()
    .flatMap((line) => {
      const account = bankAccounts.find(({ id }) => id === line.account_id);
      return account ? [{ line, account }] : [];
    });
}

function transfers(records: Records) {
  const arrivals = new Map(linesOf(records, 'transfer_in').map((arrival) => [arrival.line.reference, arrival]));
  return linesOf(records, 'transfer_out').map(({ line, account }) => {
    const arrival = arrivals.get(line.reference);
    return {
      ...sharedFields(line),
      id: line.reference,
      from_account_id: account.id,
      from_account_name: account.account_name,
      from_account_currency: account.currency,
      to_account_id: arrival?.account.id,
      to_account_name: arrival?.account.account_name,
      to_account_currency: arrival?.account.currency,
      converted_amount: arrival?.line.amount,
    };
  });
}

function movements(records: Records, category: 'deposit' | 'withdraw') {
  return linesOf(records, category).map(({ line, account }) => ({
    ...sharedFields(line),
    account: shownAccount(account),
    account_id: account.id,
    method: 'Bank transfer',
    notes: line.description,
  }));
}

function topups(records: Records) {
  return linesOf(records, 'supplier_topup').map(({ line, account }) => ({
    ...sharedFields(line),
    supplier_id: line.supplier_id,
    supplier_name: line.recipient,
    from_account_id: account.id,
    from_account_name: account.account_name,
    from_account_currency: account.currency,
    converted_amount: line.amount,
  }));
}

function sharedFields({ id, date, amount, status, description, created_at }: BankLine) {
  return { id, date, amount, status, description, created_at };
}

function shownAccount({ id, account_name, bank_name, currency }: BankAccount) {
  return { id, account_name, bank_name, currency };
}
