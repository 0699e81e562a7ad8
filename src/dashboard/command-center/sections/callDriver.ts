/*
 * Finds the number of a trip's driver and starts a call through a tel: link. The card uses the
 * same lookup to decide whether to offer a call, so the button and the call agree.
 */
import { showChoiceDialog } from '@/platform/dialogs';
import { openExternalUrl } from '@/platform/links';

import type { TripProgressRow } from '@/records/command-center/payload';

const MOST_OTHERS = 2;

/** Phone number of the trip's driver; empty if it isn't known. */
export function readDriverPhoneNumber({ driverContacts, driverPhone }: TripProgressRow): string {
  // A flagged contact without a number is passed over. The || chain below also moves past empty
  // strings.
  const primary = driverContacts?.contacts?.find(({ isPrimaryCall, e164 }) => isPrimaryCall && e164);
  return driverContacts?.primaryCall?.e164 || primary?.e164 || driverPhone || '';
}

export async function callDriver(trip: TripProgressRow): Promise<void> {
  const number = readDriverPhoneNumber(trip);
  if (!number) return;
  // Leaves out the main number so that it isn't offered twice.
  const others = (trip.driverContacts?.contacts ?? []).filter(({ e164 }) => e164 && e164 !== number);
  const chosen =
    others.length === 0
      ? number
      : await showChoiceDialog<string>('Call Driver', 'Choose a number', [
          { label: `Primary ${number}`, value: number },
          ...others.slice(0, MOST_OTHERS).map(({ label, e164 = '' }) => ({
            label: `${label || 'Other'} ${e164}`,
            value: e164,
          })),
          { label: 'Cancel', value: '', tone: 'cancel' },
        ]);
  // Dial only digits and "+", whatever else the record contains.
  const digits = chosen.replace(/[^\d+]/g, '');
  // Cancel gives an empty string, so nothing is dialed. "+1 (23) 4" becomes "+1234". A link that
  // fails to open is ignored.
  if (digits) await openExternalUrl(`tel:${digits}`).catch(() => {});
}
