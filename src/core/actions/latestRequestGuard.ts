/**
 * Helps to ignore outdated answers. Call `enter` before a request, and use its answer only if the pass is still
 * `current`: no later request has begun, and nobody has called `close`.
 */
export interface LatestRequestGuard {
  /** Returns a new pass. All earlier passes are no longer current. */
  enter(): RequestPass;
  /** Ends every pass, because the record, the search or the session of the requests is gone. */
  close(): void;
}

export interface RequestPass {
  readonly current: boolean;
}

export function createLatestRequestGuard(): LatestRequestGuard {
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
