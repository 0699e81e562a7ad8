import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { businessDay, formatBusinessTime } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { LiveVehicle } from '@/records/gps/liveVehicle';
import {
  readPostedPositionDateFromRoute,
  readPostedPositionFromRoute,
  readTruckPlateFromRouteRow,
} from '@/records/gps/truckLocation';
import { readTimestamp } from '@/records/rowDates';
import { loadTruckList } from '@/records/trucks/truckList';

import { createPhraseRegex } from '../../language/phrases';
import type { AssistantAction } from '../../requests/assistantAction';
import { answerTripWatch } from '../logistics/tripWatch';
import { ANSWER_SOURCE_NAMES, type AnswerSources, createAnswerSources } from '../reading/answerSources';
import { loadLive, loadRoutesWithPositions } from '../reading/companyLists';
import { countTrips, readRouteFacts } from '../reading/routeFacts';

type FleetOperation = AssistantAction<'fleet_ops'>['operation'];

const MOST_VEHICLES = 15;
const MOST_ROUTES = 12;
const POSTED_ON = fieldList('last_position_date', 'position_date');
const POSTED_PLACE = fieldList('last_position_name');
const ASKS_FOR_SILENT = createPhraseRegex('offline, hazionline, imezima, zimezima, bila gps, hazina gps, gps');
const NO_EVENTS = 'Kwa sasa sipati taarifa za GPS.';

/**
 * Answers questions about the fleet today: trucks without a GPS signal, trucks whose position nobody has posted, and
 * the day's figures.
 */
export async function answerFleetOps(token: string, operation: FleetOperation, query = ''): Promise<string> {
  const sources = createAnswerSources();
  switch (operation) {
    case 'navirec_gps': {
      const answer = await askForEvents(token, query);
      if (answer) return answer;
      return ASKS_FOR_SILENT.test(query)
        ? tellSilentTrackers(token, sources)
        : `${NO_EVENTS}\n\n${await answerTripWatch(token)}`;
    }
    case 'offline_gps':
      return tellSilentTrackers(token, sources);
    case 'today_summary':
      return tellToday(token, sources);
    default:
      return tellStalePositions(token, sources);
  }
}

/** Asks the server about stops, borders and delays. Returns an empty text if it has no answer. */
async function askForEvents(token: string, query: string): Promise<string> {
  const path = `/gps/ask?q=${encodeURIComponent(query.trim() || 'gps')}`;
  const reply = await fetchAuthedResource(path, token, { priority: true }).catch(() => null);
  return isJsonRecord(reply) ? fieldText(reply.answer) : '';
}

async function tellSilentTrackers(token: string, sources: AnswerSources): Promise<string> {
  const vehicles = await sources.read(ANSWER_SOURCE_NAMES.gps, loadLive(token));
  if (!vehicles) return sources.unreadLines().join('\n').trim();
  const silent = vehicles.filter(({ status, lastUpdate }) => status === 'offline' || !lastUpdate);
  if (silent.length === 0) return 'Magari yote yana GPS online.';
  return [
    `Lori ${silent.length} hazionline / hakuna update ya GPS:`,
    '',
    ...silent.slice(0, MOST_VEHICLES).map(vehicleLine),
  ].join('\n');
}

function vehicleLine({ name, lastUpdate }: LiveVehicle): string {
  const time = readTimestamp(lastUpdate);
  return time === null ? `• ${name}` : `• ${name} — mwisho ${businessDay(time)} ${formatBusinessTime(time)}`;
}

async function tellToday(token: string, sources: AnswerSources): Promise<string> {
  const [routes, trucks, vehicles] = await Promise.all([
    sources.read(ANSWER_SOURCE_NAMES.openRoutes, loadRoutesWithPositions(token)),
    sources.read(ANSWER_SOURCE_NAMES.trucks, loadTruckList(token)),
    sources.read(ANSWER_SOURCE_NAMES.gps, loadLive(token)),
  ]);
  const today = businessDay();
  const old = routes?.filter((route) => postedOn(route) !== '' && postedOn(route) < today);
  return [
    'Muhtasari wa fleet leo:',
    ...(routes ? [`• Safari wazi (tracking): ${countTrips(routes.map(readRouteFacts))}`] : []),
    ...(trucks ? [`• Magari kwenye mfumo: ${trucks.length}`] : []),
    ...(vehicles
      ? [`• GPS online: ${vehicles.filter(({ status }) => status === 'online').length} / ${vehicles.length}`]
      : []),
    ...(old && old.length > 0 ? [`• Routes bila position ya leo: ${old.length}`] : []),
    ...sources.unreadLines(),
  ].join('\n');
}

async function tellStalePositions(token: string, sources: AnswerSources): Promise<string> {
  const routes = await sources.read(ANSWER_SOURCE_NAMES.openRoutes, loadRoutesWithPositions(token));
  if (!routes) return sources.unreadLines().join('\n').trim();
  const today = businessDay();
  const stale = routes.filter((route) => postedOn(route) < today);
  if (stale.length === 0) return 'Magari yote kwenye safari wazi vina position iliyosasishwa leo.';
  return [
    `Lori / routes ${stale.length} zina position ya zamani au hakuna position:`,
    '',
    ...stale.slice(0, MOST_ROUTES).map(routeLine),
    '',
    'Sema: "Lori T 125 DEF iko wapi?" kwa GPS live.',
  ].join('\n');
}

/** Date of the last posted position; empty if there is none. */
function postedOn(route: JsonRecord): string {
  return readIsoDay(readPostedPositionDateFromRoute(route) || firstFilledText(route, POSTED_ON));
}

function routeLine(route: JsonRecord): string {
  const place = readPostedPositionFromRoute(route) || firstFilledText(route, POSTED_PLACE);
  return `• ${readTruckPlateFromRouteRow(route) || '—'} — ${joinFilled([place, postedOn(route)], ' · ') || '—'}`;
}
