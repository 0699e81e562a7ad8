/**
 * Runs one action at a time: a second press does nothing while the first one is still being worked on. After a failure,
 * the next press works again.
 */
export interface ActionGuard {
  /** Returns the result of `work`, or undefined if another action is still running. Throws what `work` throws. */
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
