/** What was read in a paper of a truck or trailer, as its reviewer left it. Texts as they were printed. */
export interface FleetDocumentIntake {
  /** Such as "trailer_document"; "uncertain" when nobody could tell. */
  readonly kind: string;
  readonly label: string;
  readonly truckPlate?: string;
  readonly trailerPlate?: string;
  /** The known vehicle that the plate points to; it counts once it is exact or confirmed. */
  readonly suggestedPlate?: string;
  readonly suggestionExact?: boolean;
  readonly suggestionConfirmed?: boolean;
  readonly matchedTruckId?: string;
  readonly matchedTrailerId?: string;
  /** The plate as it was first read. */
  readonly ocrReading?: string;
  readonly documentNumber?: string;
  readonly issueDate?: string;
  readonly expiryDate?: string;
  readonly issuer?: string;
  readonly category?: string;
  readonly premium?: string;
  readonly levy?: string;
  readonly totalAmount?: string;
  /** The total is premium and levy added up, not one that was printed. */
  readonly totalCalculated?: boolean;
  /** A printed total that doesn't agree with premium and levy, and what these give. */
  readonly ocrTotal?: string;
  readonly calculatedTotal?: string;
}

/** A paper that was shared into the app and reviewed, on its way to the truck documents. */
export interface PendingFleetDocument {
  readonly name: string;
  readonly mime?: string;
  /** Where the file lies on the device. */
  readonly uri?: string;
  /** The file holds further documents, which are still to be recorded. */
  readonly keepInbox: boolean;
  readonly intake: FleetDocumentIntake;
}

let pending: PendingFleetDocument | null = null;

/** Takes the place of an earlier one; null forgets it. */
export function setPendingFleetDocument(document: PendingFleetDocument | null): void {
  pending = document;
}

/** Hands it over once. */
export function takePendingFleetDocument(): PendingFleetDocument | null {
  const taken = pending;
  pending = null;
  return taken;
}
