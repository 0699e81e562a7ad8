import { SAYS_OPEN } from '@/assistant/statements/questions/heldAgainstBooks';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { isStillToPay } from '@/records/invoices/customer-statements/paidOnStatement';
import { afterInvoice, isPlanned } from './paidByCustomer';

type Lines = CustomerStatementDraft['lines'];

/** "Settled", "bank transfers", "tulizolipa", but not "payment terms" */
const OF_PAYING = new RegExp(
  wrapped`
    (?<!\p{L})(?:paid|pay(?:ments?)?|settle(?:d|ments?)|transfer\p{L}*|remit\p{L}*|malipo|\p{L}{0,8}lip(?:a|wa)|paiements?|r[eé]gl[eé]\p{L}*)
    (?!\p{L}|\W+(?:terms?|by|within|before)(?!\p{L}))
  `,
  'iu',
);

/**
 * A list that speaks of paying, and has each of our invoices under a later day than its own, tells what was sent for them on that
 * day.
 */
export function withAllSent(lines: Lines, invoices: readonly JsonRecord[], said: string): Lines {
  const isAfterInvoice = afterInvoice(invoices);
  const isOfSent =
    OF_PAYING.test(said) &&
    !SAYS_OPEN.test(said) &&
    !isStillToPay(said) &&
    lines.every((line) => !line.paid && line.owedOnList === undefined && !isPlanned(line.date) && isAfterInvoice(line));
  return isOfSent ? lines.map((line) => ({ ...line, paid: line.amountUsd ?? line.amount })) : lines;
}
