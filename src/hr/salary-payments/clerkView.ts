import type { ClerkDesk, clerkStateOf } from './clerkDesk';

/** What every part of the clerk's form is given. */
export interface ClerkView {
  readonly desk: ClerkDesk;
  readonly state: ReturnType<ClerkDesk['store']['getState']>;
  readonly clerk: ReturnType<typeof clerkStateOf>;
}
