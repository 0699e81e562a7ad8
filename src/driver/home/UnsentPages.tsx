import { useEffect } from 'react';
import { useStore } from 'zustand';

import { useDriverLanguage } from '@/core/language/DriverLanguage';

import { DriverRow } from '../DriverRow';
import { documentsOf, readTripPages, routesWithPages, tripDocuments } from '../documents/tripPages';
import { tripTitle } from '../trips/tripWords';

/** Lists the trips whose papers haven't reached the office yet. A press opens the upload. */
export function UnsentPages({ onOpen }: { onOpen(): void }) {
  const { t } = useDriverLanguage();
  const all = useStore(tripDocuments);
  useEffect(() => void readTripPages(), []);
  return routesWithPages(all).map((routeId) => {
    const { pages, trip } = documentsOf(routeId, all).draft;
    return (
      <DriverRow
        key={routeId}
        icon="document-text"
        title={t(
          `Kurasa ambazo hazijafika ofisini: ${pages.length}`,
          `Pages that haven't reached the office: ${pages.length}`,
        )}
        line={tripTitle(trip, t)}
        onPress={onOpen}
      />
    );
  });
}
