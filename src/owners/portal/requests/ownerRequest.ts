import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatShillingsOrDash } from '@/core/money/moneyText';
import { canShowSelcomProof } from '@/reports/payouts/paymentProof';

import {
  formatTimestampOrText,
  type OwnerAmount,
  type OwnerPayoutAvailability,
  readOwnerAmount,
  readOwnerPayoutAvailability,
} from '../ownerPortalRecords';

export interface OwnerPayoutRequest {
  readonly id: string;
  readonly status: string;
  readonly kindLabel: string;
  readonly purpose: string;
  readonly requested: OwnerAmount;
  readonly approved: OwnerAmount;
  /** A higher amount than requested, which the owner has to accept or decline. */
  readonly proposed: OwnerAmount;
  readonly paid: OwnerAmount;
  readonly remaining: OwnerAmount;
  readonly needsDestination: boolean;
  /** The account that is paid, or how far it has been verified. */
  readonly destinationLabel: string;
  readonly truck: string;
  /** Whether there is a confirmation of the payment to show. */
  readonly hasProof: boolean;
}

export interface OwnerRequestsReply {
  readonly items: readonly OwnerPayoutRequest[];
  /** Used if the availability itself can't be loaded. */
  readonly availability: OwnerPayoutAvailability | null;
}

export interface OwnerRequestDetails {
  readonly attachment: string;
  readonly events: readonly { readonly id: string; readonly text: string }[];
  /** Id of the ledger record that settled the request. */
  readonly ledgerId: string;
}

export type OwnerRequestTab = 'pending' | 'approved' | 'partial' | 'paid' | 'closed';

const DESTINATION = fieldList('payout_destination_label', 'verification_label');
const ENDED = ['settled', 'cancelled', 'rejected'];

export function readOwnerRequests(reply: unknown): OwnerRequestsReply {
  const { items, availability } = isJsonRecord(reply) ? reply : {};
  return { items: readRecords(items).map(readOwnerRequest), availability: readOwnerPayoutAvailability(availability) };
}

function readOwnerRequest(row: JsonRecord): OwnerPayoutRequest {
  return {
    id: fieldText(row.id),
    status: fieldText(row.status),
    kindLabel: fieldText(row.kind_label),
    purpose: fieldText(row.purpose),
    requested: readOwnerAmount(row.requested_amount),
    approved: readOwnerAmount(row.approved_amount),
    proposed: readOwnerAmount(row.proposed_amount),
    paid: readOwnerAmount(row.paid_amount),
    remaining: readOwnerAmount(row.remaining_amount),
    needsDestination: row.payout_details_required === true,
    destinationLabel: firstFilledText(row, DESTINATION),
    truck: fieldText(row.truck_registration),
    hasProof: canShowSelcomProof(row),
  };
}

export function readOwnerRequestDetails(reply: unknown): OwnerRequestDetails {
  const request = isJsonRecord(reply) ? reply : {};
  return {
    attachment: fieldText(request.attachment_name),
    events: readRecords(request.events).map(({ id, action, created_at }) => ({
      id: fieldText(id),
      text: `${fieldText(action)} · ${formatTimestampOrText(fieldText(created_at))}`,
    })),
    ledgerId: fieldText(request.settlement_personal_expense_id),
  };
}

/** The tab that shows requests with this status. */
export function ownerRequestTab(status: string, paid: number): OwnerRequestTab {
  switch (status) {
    case 'waiting_approval':
    case 'waiting_owner_acceptance':
      return 'pending';
    case 'authorised':
      return paid > 0 ? 'partial' : 'approved';
    case 'settled':
      return 'paid';
    default:
      return 'closed';
  }
}

export function getOwnerRequestTab({ status, paid }: OwnerPayoutRequest): OwnerRequestTab {
  return ownerRequestTab(status, paid ?? 0);
}

/** What the owner can do with a request now. */
export function allowedOwnerRequestActions({ status, needsDestination }: OwnerPayoutRequest) {
  return {
    canCancel: ownerRequestTab(status, 0) === 'pending',
    canAnswerIncrease: status === 'waiting_owner_acceptance',
    canAddDestination: needsDestination && !ENDED.includes(status),
  };
}

/** A missing amount counts as zero, an unreadable one is shown as "—". */
export function formatOwnerAmount(amount: OwnerAmount): string {
  return formatShillingsOrDash(amountValue(amount));
}
