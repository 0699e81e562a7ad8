/** What touches money, asks about it or changes where it goes. Only one of them runs at a time. */
export type MoneyCall = 'preview' | 'verify' | 'send' | 'status' | 'lookup' | 'destination' | 'cancel';

export interface MoneyPass {
  /** False once the call was left: its answer changes nothing. */
  readonly current: boolean;
  /** Opens the guard, unless another call has closed it since. */
  leave(): void;
}

export interface MoneyGuard {
  readonly running: MoneyCall | null;
  /** Closes the guard, or gives null while another call runs. */
  enter(call: MoneyCall): MoneyPass | null;
  /** Lets go of a preview, which moves no money. False while anything else runs: that is waited for. */
  leavePreview(): boolean;
}

export function createMoneyGuard(onChange: (running: MoneyCall | null) => void): MoneyGuard {
  let open: { readonly call: MoneyCall } | null = null;
  const set = (next: typeof open) => {
    open = next;
    onChange(next?.call ?? null);
  };
  return {
    get running() {
      return open?.call ?? null;
    },
    enter(call) {
      if (open) return null;
      const mine = { call };
      set(mine);
      return {
        get current() {
          return open === mine;
        },
        leave: () => open === mine && set(null),
      };
    },
    leavePreview() {
      if (open?.call === 'preview') set(null);
      return open === null;
    },
  };
}
