import { fieldText } from '@/core/json/jsonRecord';
import { customerDisplayName } from '@/records/matching/customers';
import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';

import type { ActionOptions } from '../actions/actionResult';
import { loadCustomers } from '../lists/moneyLists';
import type { InvoiceRequest } from '../requests/assistantAction';

/** Where mails go that are for no customer, as previews name it. */
export const MAILBOX = ASSISTANT_EMAIL_TO || 'ndani ya kampuni, si kwa mteja';

export interface MailedCustomer {
  readonly name: string;
  /** Empty where the records have none. */
  readonly email: string;
}

/** "Kwa email yao", "email Twiga their statement", "mtumie Twiga statement yake" */
const FOR_THEM =
  /\b(?:e-?mail|barua pepe|mail|anwani)\s+(?:yao|yake|ya (?:mteja|customer))\b|\btheir\b|\b(?:kwa|to)\s+(?:the\s+)?(?:mteja|customer|client)\b|\b(?:m|mu|wa|tuwa|tum|niwa|nim)(?:tumie|pelekee)\b/i;
const FOR_ME =
  /\b(?:ni(?:tumie|pelekee)|(?:e-?mail|send) me|my (?:e-?mail|mail|inbox)|(?:e-?mail|barua pepe) yangu)\b/i;

/** The customer to whom a mail shall go; null where it is for whoever asks. */
export async function customerOfMail(
  { searchQuery = '' }: InvoiceRequest,
  token: string,
  { userText = '' }: ActionOptions,
): Promise<MailedCustomer | null> {
  if (!searchQuery || !FOR_THEM.test(userText) || FOR_ME.test(userText)) return null;
  const customer = (await loadCustomers(token)).find((row) => customerDisplayName(row) === searchQuery);
  return customer ? { name: searchQuery, email: fieldText(customer.email) } : null;
}
