import { useEffect, useState, useSyncExternalStore } from 'react';

import { createKeptEntries } from '@/core/caches/keptEntries';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { isAwaited, isKnownTo, type OpenSubmission } from '@/core/http/openSubmission';
import { followSubmissions, openSubmissions } from '@/core/http/submissionMemory';
import { fieldText } from '@/core/json/jsonRecord';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { ownerOf } from '@/core/requests/storedDraft';

import { DriverRow } from '../DriverRow';
import { type PanelKey, SHEET_TITLES } from './panelSheet';

/** Where each kind of request is sent to, by how the address begins. */
const PANELS: readonly (readonly [path: string, panel: PanelKey])[] = [
  ['/mileage/stages/', 'mileage'],
  ['/mileage/overstay/', 'overstay'],
  ['/mileage/loading-wait/', 'waiting'],
  ['/fleet/diesel-requests', 'diesel'],
  ['/fleet/faults', 'breakdown'],
  ['/fleet/service-requests', 'service'],
  ['/trips/location-shares', 'location'],
  ['/hr/pay-requests', 'requests'],
];

const MOST_LOOKED_AT = 50;

/** The keys of those that were looked at. */
const entries = createKeptEntries<readonly string[]>('harbo.driver.unanswered', (stored) =>
  Array.isArray(stored) ? stored.map(fieldText) : null,
);
const place = () => scopedStorageKey('looked');

/** What the driver himself has sent without an answer, and how to note that he has looked at it. */
function useUnanswered(token: string): readonly [unanswered: readonly OpenSubmission[], note: (key: string) => void] {
  const open = useSyncExternalStore(followSubmissions, openSubmissions);
  const [looked, setLooked] = useState<readonly string[] | null>(null);
  useEffect(() => {
    void entries.change(place(), (kept) => kept ?? []).then(setLooked);
  }, []);
  const note = (key: string) =>
    void entries.change(place(), (kept) => [...(kept ?? []), key].slice(-MOST_LOOKED_AT)).then(setLooked);
  const isOwn = (one: OpenSubmission) => isKnownTo(one, ownerOf(token)) && !looked?.includes(one.key);
  return [looked ? open.filter(isOwn) : [], note];
}

interface UnansweredRequestsProps {
  readonly token: string;
  onOpen(panel: PanelKey): void;
}

/** What was sent and has had no answer, also before the app was closed. Its panel shows what became of it. */
export function UnansweredRequests({ token, onOpen }: UnansweredRequestsProps) {
  const { t } = useDriverLanguage();
  const [unanswered, noteLookedAt] = useUnanswered(token);
  return PANELS.map(([path, panel]) => {
    const sent = unanswered.find((one) => one.path.startsWith(path));
    if (!sent) return null;
    return (
      <DriverRow
        key={panel}
        icon="help-circle"
        title={
          isAwaited(sent)
            ? t('Bado inatumwa', 'Still being sent')
            : t('Haijulikani bado kama imefika ofisini', 'Not known yet whether it has arrived')
        }
        line={`${SHEET_TITLES[panel] || 'Tuma mahali'} · ${t('fungua uangalie', 'open it to look')}`}
        onPress={() => {
          if (!isAwaited(sent)) noteLookedAt(sent.key);
          onOpen(panel);
        }}
      />
    );
  });
}
