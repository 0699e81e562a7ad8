import { LOADING } from '@/core/actions/loaded';
import type { Desk } from '@/core/desks/desk';
import type { TellInLine } from '@/core/desks/deskReads';

import { createMileageDecisions } from './mileageDecisions';
import type { MileageRequest, MileageStatus } from './mileageRequests';
import { createMileageRoom, type MileageApprovalsState } from './mileageRoom';
import { createMileagePayment } from './payMileage';

export interface MileageApprovalsDesk extends Desk<MileageApprovalsState> {
  show(status: MileageStatus): Promise<void>;
  follow(requestId: string): Promise<void>;
  approve(request: MileageRequest): Promise<void>;
  /** These two first ask for what they need. */
  reject(request: MileageRequest): Promise<void>;
  changeSupplier(request: MileageRequest): Promise<void>;
  openPayment(request: MileageRequest): Promise<void>;
  pay(): Promise<boolean>;
}

/** What drivers ask for their stages: some approve it, others pay it. */
export function createMileageApprovalsDesk(
  token: string,
  first: Pick<MileageApprovalsState, 'status' | 'noticedId'>,
  tellInLine: TellInLine,
): MileageApprovalsDesk {
  const room = createMileageRoom(token, first, tellInLine);
  const { desk, readRequests } = room;
  const { setState } = desk.store;
  return {
    ...desk,
    ...createMileageDecisions(room),
    ...createMileagePayment(room),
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
