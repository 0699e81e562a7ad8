/**
 * Lets one run at a time through: a second press while the first still works does nothing.
 * The guard closes before the first wait and opens again however the run ends.
 */
export interface ActionGuard {
  /** The run's result, or undefined when another run is still going. Its failure reaches the caller. */
  run<T>(work: () => Promise<T>): Promise<T | undefined>;
  readonly busy: boolean;
}

export function createActionGuard(onBusyChange?: (busy: boolean) => void): ActionGuard {
  let busy = false;
  const setBusy = (next: boolean) => {
    busy = next;
    onBusyChange?.(next);
  };
  return {
    get busy() {
      return busy;
    },
    async run(work) {
      if (busy) return undefined;
      setBusy(true);
      try {
        return await work();
      } finally {
        setBusy(false);
      }
    },
  };
}
