import type { DriverRequestRow } from '../requests/driverRequestRows';
import { type DriverRoute, type DriverTripRow, routeStatus } from './tripRows';

export type TripOperation = 'trip-start' | 'route-start' | 'route-complete' | 'trip-complete';

export interface DriverNextAction {
  readonly key: 'none' | 'review-rejected' | 'continue-draft' | 'trip-start' | 'route-start' | 'request-money';
  readonly label: string;
  readonly sw: string;
  /** The panel that the button opens. */
  readonly focus?: 'requests' | 'diesel' | 'service' | 'money';
  /** The trip step that the button sends to the server. */
  readonly tripOp?: TripOperation;
  /** Read aloud when the driver presses "Sikiliza" (listen). */
  readonly guide: string;
}

interface Situation {
  readonly assignedTrip: DriverTripRow | null;
  readonly currentRoute: DriverRoute | null;
  readonly requests: readonly Pick<DriverRequestRow, 'status' | 'kind'>[];
}

const REJECTED = /reject|refused|declined/;
const UNFINISHED = /draft|sending|failed/;

/** The server has several words for a refusal. */
function isRejectedRequest({ status }: Pick<DriverRequestRow, 'status'>): boolean {
  return REJECTED.test(status.toLowerCase());
}

/** Whether a request was begun, but hasn't reached the office. */
function isUnfinishedRequest({ status }: Pick<DriverRequestRow, 'status'>): boolean {
  return UNFINISHED.test(status.toLowerCase());
}

/** Requests that need the driver's attention come before the trip's next step. */
export function driverTripNextAction({ assignedTrip, currentRoute, requests }: Situation): DriverNextAction {
  if (!assignedTrip) {
    return { key: 'none', label: 'No assigned trip', sw: 'Hakuna safari', guide: 'Hakuna safari iliyopangiwa.' };
  }
  if (requests.some(isRejectedRequest)) {
    return {
      key: 'review-rejected',
      label: 'Review rejection',
      sw: 'Angalia kukataliwa',
      focus: 'requests',
      guide: 'Ombi limekataliwa. Fungua Maombi yangu. Soma sababu.',
    };
  }
  const draft = requests.find(isUnfinishedRequest);
  if (draft) {
    return {
      key: 'continue-draft',
      label: 'Continue draft',
      sw: 'Endelea na rasimu',
      focus: panelOf(draft.kind.toLowerCase()),
      guide: 'Una rasimu. Fungua na tuma mara moja. Usitume mara mbili.',
    };
  }
  if (assignedTrip.status === 'not_started') {
    return {
      key: 'trip-start',
      label: 'Start trip',
      sw: 'Anza safari',
      tripOp: 'trip-start',
      guide: 'Anza safari. Usifunge safari ya mafunzo.',
    };
  }
  if (assignedTrip.status !== 'open') {
    return { key: 'none', label: 'No trip action now', sw: 'Hakuna hatua sasa', guide: 'Hakuna hatua ya safari sasa.' };
  }
  if (routeStatus(currentRoute) === 'not_started') {
    return {
      key: 'route-start',
      label: 'Start route',
      sw: 'Anza njia',
      tripOp: 'route-start',
      guide: 'Anza njia hii.',
    };
  }
  return {
    key: 'request-money',
    label: 'Request money',
    sw: 'Omba pesa',
    focus: 'money',
    guide: 'Bonyeza Omba pesa. Chagua Mileage, Overstay au Loading-wait. Chagua unapopokea.',
  };
}

function panelOf(kind: string): 'diesel' | 'service' | 'requests' {
  if (kind.includes('diesel')) return 'diesel';
  return kind.includes('service') ? 'service' : 'requests';
}

/** The requests that the driver sees after pressing the next-step button. The button doesn't lead to them again. */
export function findRequestsShownByAction(
  { key }: Pick<DriverNextAction, 'key'>,
  requests: readonly DriverRequestRow[],
): readonly DriverRequestRow[] {
  if (key === 'review-rejected') return requests.filter(isRejectedRequest);
  if (key !== 'continue-draft') return [];
  const [first] = requests.filter(isUnfinishedRequest);
  // A failed request has now been seen. A draft stays the next step until it is sent.
  return first?.status.toLowerCase().includes('failed') ? [first] : [];
}
