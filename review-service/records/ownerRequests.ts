/*
 * Keeps truck owners' requests for money, moves them between statuses and works out how much each
 * still reserves. A status and its history belong together, so changes go through
 * moveOwnerRequest, which writes both. The seed gives the first owner one request for each of
 * several stages, from waiting to settled or rejected.
 */
import type { Person } from './people';
import type { Seed } from './seed';

/** A truck owner's request for money from their account with the company. */
export interface OwnerRequest {
  readonly id: string;
  readonly owner_id: string;
  readonly client_request_id: string;
  readonly kind: 'withdrawal' | 'personal_expense';
  status: 'waiting_approval' | 'waiting_owner_acceptance' | 'authorised' | 'settled' | 'cancelled' | 'rejected';
  readonly purpose: string;
  requested_amount: number;
  /**
   * Null until the office has decided. Until then, the requested amount counts.
   */
  approved_amount: number | null;
  /**
   * An offer above the requested amount, which the owner has to accept first.
   */
  proposed_amount: number | null;
  /**
   * The total so far. A partly paid request stays authorised.
   */
  paid_amount: number;
  /** `name` is set if the owner has confirmed the account holder's name. */
  destination: { readonly code: string; readonly account: string; readonly name?: string } | null;
  /** The money is only booked in the owner's account with the company, so no bank account is needed. */
  readonly is_internal: boolean;
  readonly truck_id: string | null;
  readonly attachment_name: string | null;
  readonly created_at: string;
  readonly events: { readonly id: number; readonly action: string; readonly created_at: string }[];
}

export function moveOwnerRequest(request: OwnerRequest, status: OwnerRequest['status'], action: string): void {
  request.status = status;
  // Numbering by length keeps the ids unique only as long as no event is removed.
  request.events.push({ id: request.events.length + 1, action, created_at: new Date().toISOString() });
}

/** The amount that is reserved for an open request. 0 once it is paid or closed. */
export function reservedAmount({ status, requested_amount, approved_amount, paid_amount }: OwnerRequest): number {
  // The prefix covers both waiting_approval and waiting_owner_acceptance. A new open status needs
  // the same prefix or its own check.
  const isOpen = status.startsWith('waiting') || status === 'authorised';
  // With 6,000,000 approved and 2,000,000 paid, 4,000,000 stays reserved. A proposed amount
  // doesn't count until it is approved.
  return isOpen ? (approved_amount ?? requested_amount) - paid_amount : 0;
}

const AT_HOME = { code: 'CRDB', account: '01520078341', name: 'MARIAM SHAYO' };

/**
 * Uses only the first person in the list. Without one there are no requests.
 */
export function seedOwnerRequests(seed: Seed, [owner]: readonly Person[]): OwnerRequest[] {
  if (!owner) return [];
  // The optional fourth value is spread last, so it overrides the defaults, even with null as for
  // the destination of the farm inputs.
  const rows: readonly (readonly [
    purpose: string,
    amount: number,
    status: OwnerRequest['status'],
    Partial<OwnerRequest>?,
  ])[] = [
    ['School fees, third term', 1_800_000, 'waiting_approval'],
    ['Roof of the house', 4_500_000, 'waiting_owner_acceptance', { proposed_amount: 5_000_000 }],
    ['Farm inputs', 900_000, 'authorised', { approved_amount: 900_000, destination: null }],
    ['Plot in Kibaha', 6_000_000, 'authorised', { approved_amount: 6_000_000, paid_amount: 2_000_000 }],
    ['Hospital bill', 640_000, 'settled', { approved_amount: 640_000, paid_amount: 640_000 }],
    ['Second car', 30_000_000, 'rejected'],
  ];
  return rows.map(([purpose, amount, status, changes], index) => {
    // Runs from 2 to 27 days ago in steps of 5. The request and its first event share this moment.
    const created_at = seed.moment(seed.daysAgo(2 + index * 5), '08:15');
    return {
      id: seed.id('owner request', index),
      owner_id: owner.id,
      client_request_id: seed.id('owner request key', index),
      kind: index % 2 ? 'withdrawal' : 'personal_expense',
      status,
      purpose,
      requested_amount: amount,
      approved_amount: null,
      proposed_amount: null,
      paid_amount: 0,
      destination: AT_HOME,
      is_internal: false,
      truck_id: null,
      attachment_name: index === 0 ? 'invoice-school.pdf' : null,
      created_at,
      events: [{ id: 1, action: 'Requested', created_at }],
      ...changes,
    };
  });
}
