/** One of all the things that a driver has asked for. */
export interface DriverRequestRow {
  readonly id: string;
  /** Where it comes from: "diesel", "service", or the allowance's or the salary's own word. */
  readonly kind: string;
  readonly title: string;
  /** As it is shown; empty for none. */
  readonly amount: string;
  /** The server's word. */
  readonly status: string;
  /** Why it was decided so; may be empty. */
  readonly reason: string;
  /** Whether there is something to take along. */
  readonly receipt: boolean;
}
