/**
 * Helps to ignore outdated answers. Call `enter` before a request, and use its answer only if the pass is still
 * `current`: no later request has begun, and nobody has called `close`.
 */
export interface LatestGate {
  /** Returns a new pass. All earlier passes are no longer current. */
  enter(): GatePass;
  /** Ends every pass, because the record, the search or the session of the requests is gone. */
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
