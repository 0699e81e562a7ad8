import type { ComponentType } from 'react';

import type { PaymentReview } from './paymentReview';

/** A stored confirmation, found by the first of these that is given. */
export interface ProofPlaceProps {
  readonly token: string;
  readonly proofId?: string;
  readonly receipt?: string;
  readonly requestId?: string;
}

export interface NamedReviewPlaceProps {
  readonly token: string;
  readonly requestId: string;
  onBack(): void;
}

export interface SupplierDetailsPlaceProps {
  readonly token: string;
  readonly supplierId: string;
}

/** A part of the payment review; `usePaymentDesk` has the rest of what it needs. */
export interface ReviewPlaceProps {
  readonly review: PaymentReview;
}

/**
 * The parts of the workspace that stand elsewhere. All of them are drawn inside the workspace, so that
 * `usePaymentDesk` works in them. An empty place shows nothing.
 */
export interface PaymentPlaces {
  /** Shows, prints and shares the confirmation of a payment. */
  readonly Proof?: ComponentType<ProofPlaceProps>;
  /** Pays one owner's request; without it, such a request opens its details. */
  readonly NamedReview?: ComponentType<NamedReviewPlaceProps>;
  /** The payment details of the supplier that `desk.markSupplier` has named, below the queue. */
  readonly SupplierDetails?: ComponentType<SupplierDetailsPlaceProps>;
  /** Stands in for "Confirm payment" while Selcom may still look the recipient up. */
  readonly VerifyRecipient?: ComponentType<ReviewPlaceProps>;
  /** Why fees aren't known yet, among the warnings; and the same for support, in the details. */
  readonly VerificationOutcome?: ComponentType<ReviewPlaceProps>;
  readonly VerificationDetails?: ComponentType<ReviewPlaceProps>;
  /** The button beside "Back", shown while Selcom can't reach a payee. */
  readonly AddDestination?: ComponentType<ReviewPlaceProps>;
  /** Decides itself whether it is open. */
  readonly DestinationForm?: ComponentType<ReviewPlaceProps>;
  /** Cancels or redirects a request, in "More actions". */
  readonly RequestActions?: ComponentType<ReviewPlaceProps>;
}

export const paymentPlaces: PaymentPlaces = {};
