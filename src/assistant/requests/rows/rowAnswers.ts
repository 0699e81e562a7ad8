/*
 * Holds the word lists, name kinds and answers that the row tables share. The answers form a
 * chain: howStands hands on to balanceOf, and balanceOf to debtsOf, each taking out the kinds of
 * name it can answer better. A change in a later link therefore reaches the questions that come
 * through the earlier ones.
 */
import type { NameKind } from '@/records/matching/mentions';
import { nameOf } from '../askedFiles';
import type { AssistantAction } from '../assistantAction';
import type { Meaning } from '../meanings';
import { type AskedFor, tell, tellOrSend } from '../requestRow';

/**
 * Each word serves both as the subject and as part of the phrase, so `as const` keeps the exact
 * names for the type check.
 */
export const PARTNERS = ['customers', 'suppliers', 'owners'] as const;
export const MOVED = 'banks money movements payments expenses';
export const ANYBODY: readonly NameKind[] = ['customer', 'supplier', 'bank', 'owner'];
export const BUSINESS: readonly NameKind[] = ['customer', 'company'];
export const ON_THE_ROAD =
  'made took waiting howLong isOpen underWay trucks where goingTo comingFrom returning customers drivers trips report';

export const company = (topic: AssistantAction<'ceo_intel'>['topic'], query = ''): AssistantAction => ({
  kind: 'ceo_intel',
  topic,
  query,
});

export const brief = (topic: AssistantAction<'ops_brief'>['topic'], query = ''): AssistantAction => ({
  kind: 'ops_brief',
  topic,
  query,
});

const GOT: readonly Meaning[] = ['received', 'paid', 'payments', 'expenses'];

/**
 * Turns payment seen from the other side into money that left us: paid and orders become orders
 * and paidOut.
 */
export function leftUs(asked: AskedFor): AssistantAction | null {
  return tellOrSend('moves')({ ...asked, says: [...asked.says.filter((said) => !GOT.includes(said)), 'paidOut'] });
}

/**
 * Customers and suppliers are asked about with unpaid alone, whatever else was said. Other kinds,
 * or no name, go to ownerPosition with their meanings kept.
 */
export function debtsOf(asked: AskedFor): AssistantAction {
  const topics = { customer: 'invoices', supplier: 'owedToSupplier' } as const;
  const kind = asked.names[0]?.kind;
  const debts = { ...asked, says: ['unpaid'] as const };
  return kind === 'customer' || kind === 'supplier' ? tell(topics[kind])(debts) : tell('ownerPosition')(asked);
}

/**
 * Suppliers stop here, at the funds they hold, so debtsOf gets only customers, owners and the
 * nameless from this path.
 */
export function balanceOf(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'bank') return tell('banks')(asked);
  return kind === 'supplier' ? tell('supplierFunds')(asked) : debtsOf(asked);
}

export function howStands(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'customer') return company('customer', nameOf(asked));
  return kind === 'driver' ? tell('trucks')(asked) : balanceOf(asked);
}
