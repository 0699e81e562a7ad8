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

/** Does something stand below the request to check somebody's statement? */
export function hasListBelow(turn: Turn): boolean {
  // What stands in the list itself asks nothing.
  const [request = '', ...list] = turn.words.split('\n');
  const isOther = list.length === 0 || invoiceCreate.starts(turn) || PAYS.test(request) || hasQuestionWord(request);
  const isNamed = extractCustomerQueryFromStatementCommand(turn.words) !== '';
  return !isOther && isNamed && isCustomerInvoiceStatementCommand(turn.words);
}

/** Speaks of a statement that isn't there yet. */
export function asksForStatement(turn: Turn): boolean {
  const { words, text } = turn;
  if (hasQuestionWord(words)) return false;
  // "Statement ya invoice KOPEL excel" tells what will come.
  if (beginsWithCustomerStatement(words)) return true;
  if (asksForRecords(turn)) return false;
  return namesCustomerStatement(words) || namesCustomerStatement(text) || saysAgreed(words) || speaksOfPosting(turn);
}

export function startsStatement(turn: Turn): boolean {
  return hasListBelow(turn) || asksForStatement(turn);
}
