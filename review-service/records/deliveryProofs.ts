/** A proof that the cargo of a route has arrived, as its sender described it. */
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
