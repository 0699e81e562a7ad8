import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { customerDisplayName, pickBestCustomer, scoreCustomerMatch } from '@/records/matching/customers';

export interface StatementCustomer {
  readonly id: string;
  readonly label: string;
  /** Words that no other customer's name has. "LTD" isn't one of them. */
  readonly ownWords: string;
}

const MOST_HINTS = 6;

/** No customer has this name. The caller may try another one. */
export class CustomerNotFound extends Error {}

function ownWordsOf(customer: JsonRecord, customers: readonly JsonRecord[]): string {
  const name = normalizeAssistantText(customerDisplayName(customer));
  const others = customers
    .map((other) => normalizeAssistantText(customerDisplayName(other)))
    .filter((other) => other !== name);
  return name
    .split(' ')
    .filter((word) => !others.some((other) => other.split(' ').includes(word)))
    .join(' ');
}

/** "Velmora Cement" isn't Jengo Cement Works: the first word of the name must fit, or all words of the query. */
function isSameName(name: string, query: string): boolean {
  const [own, typed] = [name, query].map((text) => normalizeAssistantText(text).split(' ').filter(Boolean));
  const [first = ''] = own ?? [];
  return typed?.includes(first) === true || typed?.every((word) => own?.includes(word)) === true;
}

export async function resolveCustomer(token: string, query: string): Promise<StatementCustomer> {
  const customers = normalizeApiListResponse(await fetchAuthedResource('/customers', token));
  const found = pickBestCustomer(customers, query);
  // A town or a phone number doesn't name a customer.
  const name = found ? customerDisplayName(found) : '';
  if (found && isSameName(name, query) && scoreCustomerMatch({ customer_name: name }, query) > 0) {
    return { id: fieldText(found.id), label: customerDisplayName(found), ownWords: ownWordsOf(found, customers) };
  }
  const near = customers
    .map((customer) => ({ name: customerDisplayName(customer), score: scoreCustomerMatch(customer, query) }))
    .filter(({ name, score }) => name && score > 0)
    .sort((a, b) => b.score - a.score)
    .slice(0, MOST_HINTS)
    .map(({ name }) => name);
  const hint = near.length > 0 ? `Karibu: ${near.join(', ')}.` : 'Andika jina sahihi — mfano KOPEL, Velmora.';
  throw new CustomerNotFound(`Sikupata mteja "${query}". ${hint}`);
}

/** Compares ids if there are two, otherwise names. */
export function belongsToCustomer(customer: StatementCustomer, id: string, name: string): boolean {
  if (customer.id && id) return customer.id === id;
  const named = normalizeAssistantText(name);
  if (!named) return false;
  const own = normalizeAssistantText(customer.ownWords).split(' ');
  return named === normalizeAssistantText(customer.label) || named.split(' ').some((word) => own.includes(word));
}
