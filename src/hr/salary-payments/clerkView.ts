import type { clerkStateOf } from './clerkCore';
import type { ClerkDesk } from './clerkDesk';

export interface ClerkView {
  readonly desk: ClerkDesk;
  readonly state: ReturnType<ClerkDesk['store']['getState']>;
  readonly clerk: ReturnType<typeof clerkStateOf>;
}
