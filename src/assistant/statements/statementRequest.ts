import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage, isRecordViewRequest } from '../language/questionChecks';
import { invoiceCreateConversation } from '../money/invoice/invoiceCreateConversation';
import type { Turn } from '../turn/turn';
import { mentionsInvoicePosting } from './postRequest';
import {
  beginsWithCustomerStatement,
  extractCustomerQueryFromStatementCommand,
  isCustomerInvoiceStatementCommand,
  mentionsAgreement,
  mentionsCustomerStatement,
} from './statementCommands';

const PAYS = createPhraseRegex('lipa, malipo, pay, payment');

/** True if a list follows below the request to check a customer's statement. */
export function hasListBelow(turn: Turn): boolean {
  // Words in the list itself don't count.
  const [request = '', ...list] = turn.typedText.split('\n');
  // In "statement ya invoice Lipa Logistics", "lipa" (pay) belongs to the name.
  const isPayment = PAYS.test(request) && !beginsWithCustomerStatement(request);
  const isOther =
    list.length === 0 || invoiceCreateConversation.isStart(turn) || isPayment || isQuestionMessage(request);
  const isNamed = extractCustomerQueryFromStatementCommand(turn.typedText) !== '';
  return !isOther && isNamed && isCustomerInvoiceStatementCommand(turn.typedText);
}

/** True if the text is about a statement that the user hasn't sent yet. */
export function isStatementUploadRequest(turn: Turn): boolean {
  const { typedText, normalizedText } = turn;
  if (isQuestionMessage(typedText)) return false;
  // "Statement ya invoice KOPEL excel" (KOPEL's invoice statement, Excel) announces a file.
  if (beginsWithCustomerStatement(typedText)) return true;
  if (isRecordViewRequest(turn)) return false;
  return (
    mentionsCustomerStatement(typedText) ||
    mentionsCustomerStatement(normalizedText) ||
    mentionsAgreement(typedText) ||
    mentionsInvoicePosting(turn)
  );
}

export function isCustomerStatementStart(turn: Turn): boolean {
  return hasListBelow(turn) || isStatementUploadRequest(turn);
}
