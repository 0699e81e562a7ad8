/*
 * Assembles the desk for mileage requests from one core: the core's own desk, the decisions and
 * the payment are spread into a single object, and `show` and `follow` are added. Both of these
 * write their choice to the store before they call `readRequests`.
 */
import { LOADING } from '@/core/actions/loaded';
import type { Desk } from '@/core/desks/desk';
import type { TellInLine } from '@/core/desks/deskReads';
import { createMileageApprovalsCore, type MileageApprovalsState } from './mileageApprovalsCore';
import { createMileageDecisions } from './mileageDecisions';
import type { MileageRequest, MileageStatus } from './mileageRequests';
import { createMileagePayment } from './payMileage';

export interface MileageApprovalsDesk extends Desk<MileageApprovalsState> {
  show(status: MileageStatus): Promise<void>;
  follow(requestId: string): Promise<void>;
  approve(request: MileageRequest): Promise<void>;
  /**
   * The first press opens the fields that the decision needs. The second one sends it. `changeSupplier` works the same
   * way.
   */
  reject(request: MileageRequest): Promise<void>;
  changeSupplier(request: MileageRequest): Promise<void>;
  openPayment(request: MileageRequest): Promise<void>;
  pay(): Promise<boolean>;
}

export function createMileageApprovalsDesk(
  token: string,
  first: Pick<MileageApprovalsState, 'status' | 'noticedId'>,
  tellInLine: TellInLine,
): MileageApprovalsDesk {
  const core = createMileageApprovalsCore(token, first, tellInLine);
  const { desk, readRequests } = core;
  const { setState } = desk.store;
  // Later entries replace earlier ones of the same name, so the order of the spreads matters if
  // names ever overlap.
  return {
    ...desk,
    ...createMileageDecisions(core),
    ...createMileagePayment(core),
    // Drops the noticed request and sets the list to loading in the same update as the new status.
    async show(status) {
      setState({ status, noticedId: '', requests: LOADING });
      await readRequests();
    },
    async follow(noticedId) {
      setState({ noticedId });
      await readRequests();
    },
  };
}
