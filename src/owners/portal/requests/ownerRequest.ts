import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { canShowSelcomProof } from '@/reports/payouts/paymentProof';

import {
  momentText,
  type OwnerFigure,
  type OwnerPayoutAvailability,
  readFigure,
  readOwnerAvailability,
} from '../ownerPortalRecords';

/** Money that the owner has asked the company for. */
export interface OwnerPayoutRequest {
  readonly id: string;
  readonly status: string;
  readonly kindLabel: string;
  readonly purpose: string;
  readonly requested: OwnerFigure;
  readonly approved: OwnerFigure;
  /** More than was asked for, which waits for the owner's answer. */
  readonly proposed: OwnerFigure;
  readonly paid: OwnerFigure;
  readonly remaining: OwnerFigure;
  readonly needsDestination: boolean;
  /** Where it is paid, or how far that was verified. */
  readonly destinationLabel: string;
  readonly truck: string;
  /** Money has arrived, and there is a confirmation. */
  readonly hasProof: boolean;
}

export interface OwnerRequestList {
  readonly items: readonly OwnerPayoutRequest[];
  /** For when the figures themselves can't be had. */
  readonly availability: OwnerPayoutAvailability | null;
}

export interface OwnerRequestDetails {
  readonly attachment: string;
  readonly events: readonly { readonly id: string; readonly text: string }[];
  /** The ledger record of its settlement. */
  readonly ledgerId: string;
}

export type OwnerRequestTab = 'pending' | 'approved' | 'partial' | 'paid' | 'closed';

const DESTINATION = fieldList('payout_destination_label', 'verification_label');
const ENDED = ['settled', 'cancelled', 'rejected'];

export function readOwnerRequests(reply: unknown): OwnerRequestList {
  const { items, availability } = isJsonRecord(reply) ? reply : {};
  return { items: recordsIn(items).map(readOwnerRequest), availability: readOwnerAvailability(availability) };
}

function readOwnerRequest(row: JsonRecord): OwnerPayoutRequest {
  return {
    id: fieldText(row.id),
    status: fieldText(row.status),
    kindLabel: fieldText(row.kind_label),
    purpose: fieldText(row.purpose),
    requested: readFigure(row.requested_amount),
    approved: readFigure(row.approved_amount),
    proposed: readFigure(row.proposed_amount),
    paid: readFigure(row.paid_amount),
    remaining: readFigure(row.remaining_amount),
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
    events: recordsIn(request.events).map(({ id, action, created_at }) => ({
      id: fieldText(id),
      text: `${fieldText(action)} · ${momentText(fieldText(created_at))}`,
    })),
    ledgerId: fieldText(request.settlement_personal_expense_id),
  };
}

/** In which part of the list a request stands. */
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

export function tabOf({ status, paid }: OwnerPayoutRequest): OwnerRequestTab {
  return ownerRequestTab(status, paid ?? 0);
}

/** What its owner may do with a request now. */
export function openSteps({ status, needsDestination }: OwnerPayoutRequest) {
  return {
    canCancel: ownerRequestTab(status, 0) === 'pending',
    canAnswerIncrease: status === 'waiting_owner_acceptance',
    canAddDestination: needsDestination && !ENDED.includes(status),
  };
}

/** An amount among requests: one that is missing is nothing, one that can't be read a dash. */
export function requestMoney(amount: OwnerFigure): string {
  const value = amountValue(amount);
  return Number.isNaN(value) ? '—' : formatMoneyWhole(value);
}
