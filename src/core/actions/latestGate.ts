/**
 * Keeps late answers out. Take a pass before asking; when the answer comes, act on it only while
 * the pass is current, that is, while nobody has asked or closed the gate since.
 */
export interface LatestGate {
  /** A new pass; every earlier one is void from now on. */
  enter(): GatePass;
  /** Voids every pass: the record, the query or the session that they were taken for is gone. */
  close(): void;
}

export interface GatePass {
  readonly current: boolean;
}

export function createLatestGate(): LatestGate {
  let latest: object | null = null;
  return {
    enter() {
      const mine = {};
      latest = mine;
      return {
        get current() {
          return latest === mine;
        },
      };
    },
    close() {
      latest = null;
    },
  };
}
