import { useEffect } from 'react';
import { useStore } from 'zustand';

import { useDriverLanguage } from '@/core/language/DriverLanguage';

import { DriverRow } from '../DriverRow';
import { findRoutesWithPages, getRouteDocuments, loadTripPages, tripDocumentsStore } from '../documents/tripPages';
import { formatTripTitle } from '../trips/tripLabels';

/** Lists the trips whose papers haven't reached the office yet. A press opens the upload. */
export function UnsentPages({ onOpen }: { onOpen(): void }) {
  const { t } = useDriverLanguage();
  const all = useStore(tripDocumentsStore);
  useEffect(() => void loadTripPages(), []);
  return findRoutesWithPages(all).map((routeId) => {
    const { pages, trip } = getRouteDocuments(routeId, all).draft;
    return (
      <DriverRow
        key={routeId}
        icon="document-text"
        title={t(
          `Kurasa ambazo hazijafika ofisini: ${pages.length}`,
          `Pages that haven't reached the office: ${pages.length}`,
        )}
        line={formatTripTitle(trip, t)}
        onPress={onOpen}
      />
    );
  });
}
