import { useEffect, useState, useSyncExternalStore } from 'react';

import { createStoredEntries } from '@/core/caches/storedEntries';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { getUnconfirmedSubmissions, subscribeSubmissions } from '@/core/http/submissionMemory';
import { belongsToUser, mayStillBeAnswered, type UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { fieldText } from '@/core/json/jsonRecord';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import type { DriverText } from '@/core/language/driverTexts';
import { readTokenUserId } from '@/core/requests/storedDraft';

import { DriverRow } from '../DriverRow';
import { openDriverModulePage } from '../more/moduleLinks';
import { HOME_PANELS, type HomePanelKey } from './homePanels';

type Place = HomePanelKey | 'hr' | 'vehicle';

/**
 * How the address and form name of each page's requests begin. Null if the page sends none. The first page that fits
 * counts.
 */
const SENT_FROM: Readonly<Record<Place, string | null>> = {
  mileage: '/mileage/stages/',
  overstay: '/mileage/overstay/',
  waiting: '/mileage/loading-wait/',
  diesel: '/fleet/diesel-requests',
  breakdown: '/fleet/faults brk-',
  vehicle: '/fleet/faults',
  service: '/fleet/service-requests',
  location: '/trips/location-shares',
  hr: '/hr/pay-requests',
  money: null,
  fleet: null,
  requests: null,
  // `UnsentPages` shows these.
  documents: null,
};
const PLACES = Object.keys(SENT_FROM).filter((name): name is Place => name in SENT_FROM);

function placeOf({ path, form }: UnconfirmedSubmission): Place | undefined {
  return PLACES.find((place) => {
    const start = SENT_FROM[place];
    return start !== null && `${path} ${form}`.startsWith(start);
  });
}

function placeName(place: Place, t: DriverText): string {
  if (place === 'hr') return t('HR yangu', 'My HR');
  if (place === 'vehicle') return t('Gari langu', 'My vehicle');
  return HOME_PANELS[place].title || 'Tuma mahali';
}

/** The request can't arrive any more, and the office's list doesn't contain it. */
function isLost(sent: UnconfirmedSubmission): boolean {
  return sent.isListed === false && !mayStillBeAnswered(sent);
}

const MOST_KEPT = 50;

/** The lost requests that the driver has already seen. */
const entries = createStoredEntries<readonly string[]>('harbo.driver.unanswered', (stored) =>
  Array.isArray(stored) ? stored.map(fieldText) : null,
);
const storedAt = () => scopedStorageKey('looked');
/** `awaitedUntil` changes with each retry, so a request that gets lost again is shown again. */
const nameOf = ({ key, awaitedUntil }: UnconfirmedSubmission) => `${key} ${awaitedUntil}`;

/** The driver's own unconfirmed requests, and a function that hides a lost one after the driver has seen it. */
function useUnanswered(
  token: string,
): readonly [unanswered: readonly UnconfirmedSubmission[], noteRead: (lost: UnconfirmedSubmission) => void] {
  const open = useSyncExternalStore(subscribeSubmissions, getUnconfirmedSubmissions);
  const [read, setRead] = useState<readonly string[] | null>(null);
  useEffect(() => {
    void entries.change(storedAt(), (kept) => kept ?? []).then(setRead);
  }, []);
  const noteRead = (lost: UnconfirmedSubmission) =>
    void entries.change(storedAt(), (kept) => [...(kept ?? []), nameOf(lost)].slice(-MOST_KEPT)).then(setRead);
  const isOpen = (one: UnconfirmedSubmission) =>
    belongsToUser(one, readTokenUserId(token)) && one.isListed !== true && !read?.includes(nameOf(one));
  return [read ? open.filter(isOpen) : [], noteRead];
}

interface UnansweredRequestsProps {
  readonly token: string;
  onOpen(panel: HomePanelKey): void;
}

/** Lists unconfirmed requests. A press opens the list that shows whether the request has arrived. */
export function UnansweredRequests({ token, onOpen }: UnansweredRequestsProps) {
  const { t } = useDriverLanguage();
  const [unanswered, noteRead] = useUnanswered(token);
  const byPlace = new Map(unanswered.map((sent) => [placeOf(sent), sent]));
  return Array.from(byPlace, ([where, sent]) => {
    if (!where) return null;
    const name = placeName(where, t);
    return (
      <DriverRow
        key={where}
        icon="help-circle"
        title={
          isLost(sent)
            ? t('Haikufika ofisini. Tuma tena.', "This didn't reach the office. Send it again.")
            : mayStillBeAnswered(sent)
              ? t('Bado inatumwa', 'Still being sent')
              : t('Hatuna uhakika kama imefika ofisini', "We're not sure this reached the office")
        }
        line={isLost(sent) ? name : `${name} · ${t('fungua uangalie', 'open to check')}`}
        onPress={() => {
          if (isLost(sent)) noteRead(sent);
          if (where === 'hr' || where === 'vehicle') openDriverModulePage(where);
          else onOpen(where);
        }}
      />
    );
  });
}
