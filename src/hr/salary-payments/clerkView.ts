import type { ClerkDesk } from './clerkDesk';
import type { clerkStateOf } from './clerkRoom';

export interface ClerkView {
  readonly desk: ClerkDesk;
  readonly state: ReturnType<ClerkDesk['store']['getState']>;
  readonly clerk: ReturnType<typeof clerkStateOf>;
}
