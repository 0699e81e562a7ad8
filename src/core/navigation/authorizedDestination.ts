import { createListeners } from '@/platform/listeners';

/** Where an opened notification leads. The server has checked that its reader may go there. */
export interface AuthorizedDestination {
  /** A module, or a place inside the fleet or the HR module. */
  readonly screen: string;
  readonly recordId: string;
  readonly eventType: string;
  readonly employeeId?: string;
  readonly category?: string;
}

let waiting: AuthorizedDestination | null = null;
const listeners = createListeners<[AuthorizedDestination]>();

/** Reaches the module workspace at once, or waits for it when it is not there yet; a later one takes its place. */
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
