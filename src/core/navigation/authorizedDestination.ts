import { createListeners } from '@/platform/listeners';

/** Where a notification leads when the user opens it. The server has checked that this user may go there. */
export interface AuthorizedDestination {
  /** A module, or a page inside the fleet or the HR module. */
  readonly screen: string;
  readonly recordId: string;
  readonly eventType: string;
  readonly employeeId?: string;
  readonly category?: string;
}

let waiting: AuthorizedDestination | null = null;
const listeners = createListeners<[AuthorizedDestination]>();

/**
 * Opens the destination in the module workspace. If the workspace isn't there yet, the latest destination waits for it.
 */
export function publishAuthorizedDestination(destination: AuthorizedDestination): void {
  waiting = listeners.size > 0 ? null : destination;
  listeners.tell(destination);
}

export function takeAuthorizedDestination(): AuthorizedDestination | null {
  const taken = waiting;
  waiting = null;
  return taken;
}

export const subscribeAuthorizedDestination = listeners.add;
