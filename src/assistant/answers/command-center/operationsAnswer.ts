import { isJsonRecord } from '@/core/json/jsonRecord';
import { borderClock } from '@/records/command-center/gpsClock';
import {
  type CommandCenterPayload,
  type GpsAttentionRow,
  readCommandCenter,
  type SmartAlert,
  type TripProgressRow,
} from '@/records/command-center/payload';
import { normTruckPlate } from '@/records/trucks/plates';

import { createPhraseRegex } from '../../language/phrases';
import { evidenceFromRows } from '../../screen/evidence';

export type OperationsLanguage = 'en' | 'sw';

const SWAHILI = createPhraseRegex(
  'gari, magari, lori, malori, safari, mizigo, hati, wapi, imesimama, wateja, mteja, leo, nani, yaliyo, wazi, imechelewa',
);

export function operationsLanguage(text: string): OperationsLanguage {
  return SWAHILI.test(text) ? 'sw' : 'en';
}

/** Picks the English or the Swahili text. */
type Say = (en: string, sw: string) => string;

const MOST = 8;
const MOST_FREE = 12;

export const commandCenterUnavailableMessages = {
  en: 'I could not read the command center. I will not invent a result.',
  sw: 'Sikuweza kusoma command center. Sitabuni matokeo.',
} as const;

/**
 * Writes the answer from the command center's data. Lists that the server didn't send are named, so that nobody takes
 * them for "nothing wrong".
 */
export function formatOperationsAnswer(
  reply: unknown,
  topic: string,
  language: OperationsLanguage,
  query = '',
): string {
  const say: Say = (en, sw) => (language === 'sw' ? sw : en);
  const data = payloadIn(reply);
  if (!data) return commandCenterUnavailableMessages[language];
  if (data.access === 'none') {
    return say('This operational check is not available for this sign-in.', 'Ukaguzi huu haupo kwa akaunti hii.');
  }
  const asked = query.trim();
  if (topic === 'free_trucks' || asked === 'free_trucks') return availableTrucks(data, say);
  if (/^(?:driver|call):/.test(asked)) return driverOf(data, asked, say);
  switch (asked) {
    case 'briefing':
      return briefing(data, say);
    case 'long_stops':
      return longStops(data, say);
    case 'offline':
      return offlineTrucks(data, say);
    case 'delayed':
      return overdueTrips(data, say);
    case 'documents':
      return documents(data, say);
    default:
      return picture(data, say);
  }
}

function payloadIn(reply: unknown): CommandCenterPayload | null {
  if (!isJsonRecord(reply)) return null;
  const { data } = reply;
  if (isJsonRecord(data) && ('access' in data || 'smartAlerts' in data)) return readCommandCenter(data);
  return ['access', 'smartAlerts', 'availableTrucks'].some((name) => name in reply) ? readCommandCenter(reply) : null;
}

function lines(...parts: readonly (string | null)[]): string {
  return parts.filter((part) => part !== null).join('\n');
}

function availableTrucks({ availableTrucks: trucks, availableTrucksStatus: status }: CommandCenterPayload, say: Say) {
  if (status === 'restricted') {
    return say(
      'The available-truck list is not included for this role.',
      'Orodha ya magari yaliyo wazi haipo kwa jukumu hili.',
    );
  }
  if (status !== 'ok' || !trucks) {
    return say(
      'Available trucks could not be read. I will not call any truck free.',
      'Magari yaliyo wazi hayakusomwa. Sitayataja kuwa yako huru.',
    );
  }
  const more = trucks.length - MOST_FREE;
  return lines(
    say(
      `Trucks that may be available (${trucks.length}). This list does not assign a truck.`,
      `Magari yanayoweza kupakiwa (${trucks.length}). Orodha hii haigawi gari.`,
    ),
    trucks.length === 0
      ? say(
          'No truck passed the checks: a closed trip, no open trip, the trip flag is off, and the truck is marked active.',
          'Hakuna gari lililopita ukaguzi: safari imefungwa, hakuna safari wazi, bendera ya safari imezimwa, na gari liko active.',
        )
      : null,
    ...trucks
      .slice(0, MOST_FREE)
      .map(({ plate, placeName, gpsTime }) =>
        bullet(
          plateText(plate, say),
          placeName || say('Location pending', 'jina la mahali linasubiri'),
          gpsTime || say('GPS time was not stored', 'muda wa GPS haujahifadhiwa'),
        ),
      ),
    more > 0 ? say(`${more} more.`, `Na mengine ${more}.`) : null,
  );
}

function bullet(...facts: readonly string[]): string {
  return `• ${facts.join(' · ')}`;
}

function plateText(plate: string | undefined, say: Say): string {
  return plate || say('plate was not stored', 'namba haikuhifadhiwa');
}

function customerText(customer: string | undefined, say: Say): string {
  return customer || say('customer was not stored', 'mteja hajatajwa');
}

function longStops({ longStops: trucks }: CommandCenterPayload, say: Say): string {
  return truckList(trucks, say('long stop', 'kusimama kwa muda mrefu'), say);
}

function offlineTrucks({ offlineAttention: trucks }: CommandCenterPayload, say: Say): string {
  return truckList(trucks, say('offline GPS', 'GPS iliyokatika'), say);
}

function truckList(trucks: readonly GpsAttentionRow[] | undefined, label: string, say: Say): string {
  if (!trucks) return say(`The ${label} list was not returned.`, `Orodha ya ${label} haikurudishwa.`);
  const head = `${label}: ${trucks.length}`;
  if (trucks.length === 0) return head + say('. No truck.', '. Hakuna gari.');
  return lines(
    head,
    ...trucks.slice(0, MOST).map(({ plate, placeName, gpsTime, stoppedSince, tripNumber, customerName }) => {
      const trip = tripNumber || customerName;
      return bullet(
        plateText(plate, say),
        placeName || say('Location pending', 'mahali linasubiri'),
        gpsTime || stoppedSince || say('time was not stored', 'muda haujahifadhiwa'),
        ...(trip ? [trip] : []),
      );
    }),
  );
}

function overdueOf(trips: readonly TripProgressRow[]): readonly TripProgressRow[] {
  return trips.filter(({ overdueDays }) => (overdueDays ?? 0) > 0);
}

/** Undefined if the server couldn't load the trips. */
function tripsOf({ tripProgress, tripProgressStatus }: CommandCenterPayload) {
  return tripProgressStatus === 'unavailable' ? undefined : tripProgress;
}

function overdueTrips(data: CommandCenterPayload, say: Say): string {
  const trips = tripsOf(data);
  if (!trips) return say('Overdue trips could not be read.', 'Safari zilizochelewa hazikusomwa.');
  const overdue = overdueOf(trips);
  const head = say(`Overdue trips: ${overdue.length}`, `Mizigo/safari zilizochelewa: ${overdue.length}`);
  if (overdue.length === 0) {
    return head + say('. None are past the stored end date.', '. Hakuna iliyopita tarehe iliyohifadhiwa.');
  }
  return lines(
    head,
    ...overdue
      .slice(0, MOST)
      .map(({ plate, customerName, origin, destination, overdueDays }) =>
        bullet(
          plateText(plate, say),
          customerText(customerName, say),
          [origin, destination].filter(Boolean).join(' → ') || say('route was not stored', 'njia haikuhifadhiwa'),
          say(`${overdueDays} days`, `siku ${overdueDays}`),
        ),
      ),
  );
}

function documents({ expiringDocuments: papers }: CommandCenterPayload, say: Say): string {
  if (!papers) return say('Document alerts were not returned.', 'Hati hazikurudishwa.');
  const head = say(`Document alerts: ${papers.length}`, `Hati zinazohitaji uangalizi: ${papers.length}`);
  if (papers.length === 0) {
    return head + say('. None are expired or expiring in the returned list.', '. Hakuna iliyoisha au inakaribia.');
  }
  return lines(
    head,
    ...papers
      .slice(0, MOST)
      .map(({ plate, documentName, expiredDate, daysRemaining }) =>
        bullet(
          plateText(plate, say),
          documentName || say('document type was not stored', 'aina haikuhifadhiwa'),
          expiredDate || say('expiry was not stored', 'tarehe haikuhifadhiwa'),
          String(daysRemaining ?? say('days were not stored', 'siku hazikuhifadhiwa')),
        ),
      ),
  );
}

/** Tells the driver's name. Even after "call the driver", the assistant doesn't place a call. */
function driverOf({ tripProgress = [] }: CommandCenterPayload, query: string, say: Say): string {
  const plate = query
    .slice(query.indexOf(':') + 1)
    .replace(/\s/g, '')
    .toUpperCase();
  const trips = tripProgress.filter((trip) => normTruckPlate(trip.plate) === plate);
  if (trips.length === 0) {
    return say(
      `No open trip for ${plate} was in the command center. I will not invent a driver.`,
      `Sikuona safari wazi ya ${plate} kwenye command center. Sitabuni dereva.`,
    );
  }
  return lines(
    say(`Driver for ${plate} from the stored trip.`, `Dereva wa ${plate} kutoka safari iliyohifadhiwa.`),
    ...trips
      .slice(0, 3)
      .map((trip) =>
        bullet(
          trip.plate || plate,
          trip.driverName || say('driver name was not stored', 'jina la dereva halijahifadhiwa'),
          customerText(trip.customerName, say),
        ),
      ),
    query.startsWith('call:')
      ? say(
          'I have not placed a call. Open the truck in Command Center and tap Call Driver.',
          'Sijapiga simu. Fungua gari kwenye Command Center na uguse Call Driver.',
        )
      : say(
          'The phone number is not shown here. Open the truck and tap Call Driver if you want to call.',
          'Nambari ya simu haionyeshwi hapa. Fungua gari na uguse Call Driver ukitaka kupiga.',
        ),
  );
}

function picture(data: CommandCenterPayload, say: Say): string {
  return lines(
    say(
      'Operational picture from the command center. Missing data is named, not guessed.',
      'Hali ya kazi kutoka command center. Sitabuni kilichokosekana.',
    ),
    unfinishedChecks(data, say),
    alerts(data.smartAlerts, say),
    openTrips(data, say),
    customersOnTheRoad(data, say),
    availableTrucks(data, say),
  );
}

function unfinishedChecks({ dataStatus, unavailableSources = [] }: CommandCenterPayload, say: Say): string | null {
  if (dataStatus !== 'unavailable') return null;
  const sources = unavailableSources.length > 0 ? `: ${unavailableSources.join(', ')}` : '';
  return say(
    `Some checks did not finish${sources}. An empty list is not an all-clear.`,
    `Baadhi ya ukaguzi haujakamilika${sources}. Orodha tupu siyo siku safi.`,
  );
}

function alerts(found: readonly SmartAlert[] | undefined, say: Say): string {
  if (!found) return say('Alerts were not included in this response.', 'Tahadhari hazikurudishwa.');
  if (found.length === 0) {
    return say(
      'No prolonged-stop, GPS, overdue-trip, or document alert was returned.',
      'Hakuna tahadhari ya kusimama, GPS, safari iliyochelewa, au hati.',
    );
  }
  return lines(
    say(`Alerts ${found.length}:`, `Tahadhari ${found.length}:`),
    ...found
      .slice(0, MOST)
      .map((alert) =>
        bullet(
          severityText(alert.severity, say),
          alert.title || say('title was not stored', 'kichwa hakikuhifadhiwa'),
          alertTime(alert, say),
        ),
      ),
  );
}

function severityText(severity: string | undefined, say: Say): string {
  if (severity === 'information') return say('information', 'taarifa');
  return severity === 'warning' ? say('warning', 'onyo') : say('critical', 'muhimu');
}

function alertTime({ kind, eventTime, gpsTime }: SmartAlert, say: Say): string {
  const missing = say('event time was not stored', 'muda haujahifadhiwa');
  if (kind !== 'border') return eventTime || missing;
  const { label, value } = borderClock(eventTime, gpsTime);
  if (label === 'Last GPS update') return say(`${label} ${value}`, `sasisho la mwisho la GPS ${value}`);
  return value === 'Event time was not stored' ? say(value, missing) : value;
}

function openTrips(data: CommandCenterPayload, say: Say): string {
  const trips = tripsOf(data);
  if (!trips) return say('Trip progress could not be read.', 'Maendeleo ya safari hayakusomwa.');
  const overdue = overdueOf(trips).length;
  return say(
    `Open trips ${trips.length}, overdue ${overdue}. Arrival time is omitted because no reliable arrival time is stored.`,
    `Safari wazi ${trips.length}, zilizochelewa ${overdue}. Muda wa kufika haujaonyeshwa kwa sababu haujahifadhiwa.`,
  );
}

function customerCount(count: number, say: Say): string {
  return say(`Customers with open trips: ${count}.`, `Wateja wenye safari wazi: ${count}.`);
}

function customersOnTheRoad({ customerCargo, customerCargoStatus }: CommandCenterPayload, say: Say): string | null {
  if (customerCargoStatus === 'restricted') {
    return say('Customer cargo is not included for this role.', 'Muhtasari wa mizigo ya wateja haupo kwa jukumu hili.');
  }
  if (customerCargoStatus === 'unavailable') {
    return say('Customer cargo could not be read.', 'Mizigo ya wateja haikusomwa.');
  }
  return customerCargo ? customerCount(customerCargo.length, say) : null;
}

function briefedCustomers({ customerCargo, customerCargoStatus }: CommandCenterPayload, say: Say): string {
  if (customerCargoStatus === 'restricted') {
    return say('Customer cargo is not included for this role.', 'Mizigo ya wateja haipo kwa jukumu hili.');
  }
  return customerCargo
    ? customerCount(customerCargo.length, say)
    : say('Customer cargo could not be read.', 'Mizigo ya wateja haikusomwa.');
}

function briefing(data: CommandCenterPayload, say: Say): string {
  const { dataStatus, borderWatch } = data;
  const evidence = [
    evidenceFromRows(data.longStops, 'trip', 'tripId', 'Trip', ['tripNumber']),
    evidenceFromRows(data.offlineAttention, 'gps', 'plate', 'GPS'),
    evidenceFromRows(data.tripProgress, 'trip', 'tripId', 'Trip', ['tripNumber']),
    evidenceFromRows(data.expiringDocuments, 'document', 'documentId', 'Document', ['plate', 'documentName']),
  ];
  return (
    lines(
      say(
        'Today’s briefing from the command center. Counts are returned facts. Suggestions have not been carried out.',
        'Ushauri wa leo kutoka command center. Nambari ni ukweli uliorudishwa. Mapendekezo hayajafanyika.',
      ),
      dataStatus === 'unavailable'
        ? say(
            'Some sources did not finish. An empty list is not an all-clear.',
            'Baadhi ya vyanzo havijakamilika. Orodha tupu siyo siku safi.',
          )
        : null,
      longStops(data, say),
      offlineTrucks(data, say),
      overdueTrips(data, say),
      borderWatch
        ? say(`Border rows: ${borderWatch.length}.`, `Mipaka yenye gari: ${borderWatch.length}.`)
        : say('Border attention was not returned.', 'Uangalizi wa mpaka haukurudishwa.'),
      availableTrucks(data, say),
      briefedCustomers(data, say),
      documents(data, say),
      say(
        'Suggestion: open the matching Command Center card. No action was taken.',
        'Pendekezo: fungua kadi inayolingana kwenye Command Center. Sijafanya kitendo chochote.',
      ),
      say(
        'Facts are the rows above. A suggestion is not a completed action. The time is the timestamp stored on each record.',
        'Ukweli ni orodha hapo juu. Pendekezo si kitendo kilichokamilika. Muda ni alama ya kila rekodi.',
      ),
    ) + evidence.join('')
  );
}
