import { useEffect, useState } from 'react';

import { createStoredEntries } from '@/core/caches/storedEntries';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fetchAuthedObjectQuiet } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import {
  type ContactPhones,
  FLEET_PHONE_FIELDS,
  mergeContactPhones,
  NO_CONTACT_PHONES,
  readContactPhones,
  TRIP_PHONE_FIELDS,
} from './contactPhones';
import type { DriverTripRow } from './tripRows';

const entries = createStoredEntries<ContactPhones>('harbo.driver.phones.v1', (stored) =>
  isJsonRecord(stored) ? { office: fieldText(stored.office), mechanic: fieldText(stored.mechanic) } : null,
);
const place = () => scopedStorageKey('phones');

export interface ContactsSource {
  readonly token: string;
  readonly trip: DriverTripRow | null;
  /**
   * When the trips were last loaded. Each load also reloads the phone numbers, in case they couldn't be loaded before.
   */
  readonly readAt?: number | null;
  /** While the trips are loading, only the numbers on the phone are shown, because the trip may have others. */
  readonly isTripAwaited?: boolean;
}

/**
 * The numbers that the driver can call. They are saved on the phone, because drivers call most often where they have no
 * data connection.
 */
export function useContactPhones({ token, trip, readAt, isTripAwaited }: ContactsSource): ContactPhones {
  const ofTrip = readContactPhones(trip?.contacts, TRIP_PHONE_FIELDS);
  const [ofFleet, setOfFleet] = useState(NO_CONTACT_PHONES);
  const [kept, setKept] = useState(NO_CONTACT_PHONES);
  const now = mergeContactPhones(ofTrip, ofFleet);
  const { office, mechanic } = now;

  const tripId = trip?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another trip may have another office
  useEffect(() => {
    if (isTripAwaited) return;
    let isWanted = true;
    void fetchAuthedObjectQuiet('/fleet/mine', token).then((fleet) => {
      if (isWanted && fleet) setOfFleet(readContactPhones(fleet, FLEET_PHONE_FIELDS));
    });
    return () => {
      isWanted = false;
    };
  }, [token, tripId, readAt, isTripAwaited]);
  useEffect(() => {
    let isWanted = true;
    const known = { office, mechanic };
    const remembered =
      office || mechanic
        ? entries.change(place(), (before) => mergeContactPhones(known, before ?? NO_CONTACT_PHONES))
        : entries.get(place());
    void remembered.then((phones) => {
      if (isWanted && phones) setKept(phones);
    });
    return () => {
      isWanted = false;
    };
  }, [office, mechanic]);
  return mergeContactPhones(now, kept);
}
