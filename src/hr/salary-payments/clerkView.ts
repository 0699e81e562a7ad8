import type { calculateClerkState } from './clerkInternals';
import type { ClerkViewModel } from './clerkViewModel';

export interface ClerkView {
  readonly viewModel: ClerkViewModel;
  readonly state: ReturnType<ClerkViewModel['store']['getState']>;
  readonly clerk: ReturnType<typeof calculateClerkState>;
}
