/*
 * Turns five lists of one command center payload into foldable sections of alert cards. A builder
 * maps each list to keyed cards, and SectionCards draws them in portions. The key of the open card
 * lives in the state passed in from outside, so the sections share it and at most one key is
 * expanded among them. Trip cards are put together here because they join a trip and its truck
 * with map, call and document actions.
 */
import { useState } from 'react';
import { buildTripTarget, type OpenTargetHandler } from '@/navigation/opening/openTargets';
import type { CommandCenterPayload } from '@/records/command-center/payload';
import { AlertCard } from '../AlertCard';
import { mapAction } from '../cardTexts';
import { LinkButton } from '../LinkButton';
import { StatusSection } from '../Section';
import type { CommandCenterSectionTitle } from '../useCommandCenterPreferences';
import { callDriver, readDriverPhoneNumber } from './callDriver';
import {
  buildAvailableTruckCards,
  buildBorderCards,
  buildCustomerCargoCards,
  buildSmartAlertCards,
  type KeyedAlertCard,
} from './serverCards';
import { buildTripProgressCard, sortTripsByTruckStatus } from './tripProgress';
import type { SecondaryAnalysisState } from './useSecondaryAnalysisState';

export interface ServerSectionsProps {
  readonly data: CommandCenterPayload;
  readonly now: number;
  readonly state: SecondaryAnalysisState;
  readonly onOpen: OpenTargetHandler;
  /** Whether a section is collapsed, and the function that changes this. */
  bind(title: CommandCenterSectionTitle): {
    readonly title: CommandCenterSectionTitle;
    readonly collapsed: boolean;
    onToggle(): void;
  };
}

/** The server's checks of trips, alerts, borders, available trucks and customers' cargo. */
export function ServerSections({ data, now, state, onOpen, bind }: ServerSectionsProps) {
  const { smartAlerts, dataStatus, customerCargo = [] } = data;
  // An empty alert list is ambiguous: with a dataStatus of 'unavailable' the section must not
  // claim that there are no alerts. Alerts that did arrive keep the status 'ok' even then, and a
  // missing list gives no status.
  const didNotFinish = dataStatus === 'unavailable' && smartAlerts?.length === 0;
  // Called only for sections that aren't collapsed, so a folded section builds no cards. Folding
  // also unmounts SectionCards, which puts its limit back to the first portion.
  const cards = (rows: readonly KeyedAlertCard[]) => <SectionCards cards={rows} state={state} />;
  const trips = bind('Trip progress');
  const alerts = bind('Smart alerts');
  const borders = bind('Border monitoring');
  const available = bind('Available trucks');
  const cargo = bind('Customer cargo');
  return (
    <>
      <StatusSection
        {...trips}
        status={data.tripProgressStatus}
        count={data.tripProgress?.length ?? 0}
        emptyText="No open trip was returned."
      >
        {!trips.collapsed && cards(tripCards(data, now, onOpen))}
      </StatusSection>
      <StatusSection
        {...alerts}
        status={smartAlerts && (didNotFinish ? 'unavailable' : 'ok')}
        count={smartAlerts?.length ?? 0}
        emptyText="No prolonged stop, GPS, overdue trip, or document alert was returned."
      >
        {!alerts.collapsed && cards(buildSmartAlertCards(data, onOpen))}
      </StatusSection>
      <StatusSection
        {...borders}
        status={data.borderWatchStatus}
        count={data.borderWatch?.length ?? 0}
        emptyText="No truck is inside a border fence. Approximate areas are listed only when the GPS fence says the truck is there."
      >
        {!borders.collapsed && cards(buildBorderCards(data, onOpen))}
      </StatusSection>
      <StatusSection
        {...available}
        status={data.availableTrucksStatus}
        count={data.availableTrucks?.length ?? 0}
        emptyText="No truck passed the checks: a closed trip, no open trip, trip flag off, and marked active. Nothing was assigned."
      >
        {!available.collapsed && cards(buildAvailableTruckCards(data, onOpen))}
      </StatusSection>
      <StatusSection
        {...cargo}
        status={data.customerCargoStatus}
        count={customerCargo.length}
        emptyText="No customer with an open trip was returned."
      >
        {!cargo.collapsed && cards(buildCustomerCargoCards(data, onOpen))}
      </StatusSection>
    </>
  );
}

interface SectionCardsProps {
  readonly cards: readonly KeyedAlertCard[];
  readonly state: SecondaryAnalysisState;
}

/** Drawing all cards of a large fleet at once would be slow. */
const CARDS_AT_ONCE = 60;

/**
 * Adds another 60 cards with each press. With 130 cards the button reads "Show more (60 of 130)",
 * then "Show more (120 of 130)", and disappears at a limit of 180. The limit belongs to one
 * section, while the expanded key is shared through state.
 */
export function SectionCards({ cards, state }: SectionCardsProps) {
  const [limit, setLimit] = useState(CARDS_AT_ONCE);
  return (
    <>
      {cards.slice(0, limit).map(({ key, ...card }) => (
        <AlertCard key={key} {...card} expanded={state.openKey === key} onToggle={() => state.toggleCard(key)} />
      ))}
      {cards.length > limit && (
        <LinkButton label={`Show more (${limit} of ${cards.length})`} onPress={() => setLimit(limit + CARDS_AT_ONCE)} />
      )}
    </>
  );
}

/**
 * Joins trips with their trucks before building cards, because the order depends on the truck's
 * status. The map action takes the truck's merged coordinates, not the trip's own, and a call is
 * offered only if a number is found.
 */
function tripCards(data: CommandCenterPayload, now: number, onOpen: OpenTargetHandler): readonly KeyedAlertCard[] {
  // The position after sorting enters the key only for a trip without an ID. With an ID, the
  // expanded card stays with its trip when a new status moves it in the list.
  return sortTripsByTruckStatus(data, now).map((row, place) => {
    const { trip, truck } = row;
    return {
      ...buildTripProgressCard(row, data, now),
      key: `Trip progress ${trip.tripId || place}`,
      statusTone: truck.status,
      action: 'Open Trip',
      onOpen: () => onOpen(buildTripTarget(trip.plate, trip.tripId)),
      onMap: mapAction({ gpsLatitude: truck.latitude, gpsLongitude: truck.longitude }),
      onCall: readDriverPhoneNumber(trip) ? () => void callDriver(trip) : undefined,
      links: [
        {
          label: 'Documents',
          // A missing plate leaves the document search empty.
          onPress: () =>
            onOpen({
              openModuleId: 'truck-documents',
              openSearchQuery: trip.plate ?? '',
              openTruckDocumentFilter: 'all',
            }),
        },
      ],
    };
  });
}
