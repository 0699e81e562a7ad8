import { anywhere } from '../language/phrases';
import { asksForRecords, hasQuestionWord } from '../language/questionTests';
import { invoiceCreate } from '../money/invoice/invoiceCreate';
import type { Turn } from '../turn/turn';
import { speaksOfPosting } from './postRequest';
import {
  beginsWithCustomerStatement,
  extractCustomerQueryFromStatementCommand,
  isCustomerInvoiceStatementCommand,
  namesCustomerStatement,
  saysAgreed,
} from './statementCommands';

const PAYS = anywhere('lipa, malipo, pay, payment');

/** True if a list follows below the request to check a customer's statement. */
export function hasListBelow(turn: Turn): boolean {
  // Words in the list itself don't count.
  const [request = '', ...list] = turn.words.split('\n');
  const isOther = list.length === 0 || invoiceCreate.starts(turn) || PAYS.test(request) || hasQuestionWord(request);
  const isNamed = extractCustomerQueryFromStatementCommand(turn.words) !== '';
  return !isOther && isNamed && isCustomerInvoiceStatementCommand(turn.words);
}

/** True if the text is about a statement that the user hasn't sent yet. */
export function asksForStatement(turn: Turn): boolean {
  const { words, text } = turn;
  if (hasQuestionWord(words)) return false;
  // "Statement ya invoice KOPEL excel" (KOPEL's invoice statement, Excel) announces a file.
  if (beginsWithCustomerStatement(words)) return true;
  if (asksForRecords(turn)) return false;
  return namesCustomerStatement(words) || namesCustomerStatement(text) || saysAgreed(words) || speaksOfPosting(turn);
}

export function startsStatement(turn: Turn): boolean {
  return hasListBelow(turn) || asksForStatement(turn);
}
