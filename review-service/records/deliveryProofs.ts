/** Proof that a route's cargo has arrived, with the fields that were sent. */
export interface DeliveryProof {
  readonly id: string;
  readonly route_id: string;
  readonly files: ProofFile[];
  readonly [field: string]: unknown;
}

export interface ProofFile {
  readonly id: string;
  readonly originalFilename: string;
  readonly byteSize: number;
  readonly mime: string;
  readonly content: ArrayBuffer;
}
