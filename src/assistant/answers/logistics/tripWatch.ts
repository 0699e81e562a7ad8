/*
 * Builds the Swahili answer about trips that need attention: trucks at a border, trucks that have
 * stood for hours, and open Zambia trips with missing or unusual costs. answerTripWatch loads open
 * routes, live vehicles and recent expenses side by side, hands them to two helpers that turn
 * loaded data into lines, and joins those lines under headings. GPS and expenses are read through
 * a shared source tracker, which also supplies the closing lines about what couldn't be read.
 */
import { businessDay } from '@/core/time/businessTime';
import { ANSWER_SOURCE_NAMES, createAnswerSources } from '../reading/answerSources';
import {
  type FleetVehicle,
  loadLive,
  loadOpenRoutes,
  loadRecentExpenses,
  type RecentCosts,
} from '../reading/companyLists';
import { hoursSince, isoDaysAgo } from '../reading/days';
import type { RouteFacts } from '../reading/routeFacts';
import { isBorderText } from './places';
import { COST_HISTORY_DAYS, zambiaCostNotes } from './zambiaCosts';

/**
 * A slow truck counts as standing if its last GPS update is this many hours old. After `most`, only the GPS data is out
 * of date.
 */
export const STATIONARY_HOURS = { least: 4, most: 36 };
/**
 * Speeds from here up count as moving. With a last update 5 hours old, 7 km/h gives 5 standing
 * hours, but 8 km/h gives null.
 */
const HARDLY_MOVES_KMH = 8;
const MOST = 5;

/** Lines about trucks that need attention. `forgotten` lists missing trip costs, `odd` unusual ones. */
export interface TripAttentionLines {
  readonly atBorder: readonly string[];
  readonly standing: readonly string[];
  readonly forgotten: readonly string[];
  readonly odd: readonly string[];
}

/** Hours that a truck has been standing. Null if it's moving, has only just stopped or has no recent GPS data. */
export function readStationaryHours({ speed, lastUpdate }: FleetVehicle): number | null {
  const hours = hoursSince(lastUpdate);
  // An unknown speed gives null and isn't treated as 0, so a truck without a speed reading is
  // never reported as standing.
  if (speed === undefined || speed >= HARDLY_MOVES_KMH || hours === null) return null;
  // Both limits count as standing: 4 and 36 hours are returned, 3.9 and 36.1 give null. The hours
  // are the age of the last GPS update.
  return hours >= STATIONARY_HOURS.least && hours <= STATIONARY_HOURS.most ? hours : null;
}

export function borderAndStationaryLines(
  vehicles: readonly FleetVehicle[],
): Pick<TripAttentionLines, 'atBorder' | 'standing'> {
  const atBorder: string[] = [];
  const standing: string[] = [];
  for (const vehicle of vehicles) {
    const { name, locationLabel = '' } = vehicle;
    // Serves both as the test and as the border's name in the line. A border truck goes to
    // `atBorder` alone, even after hours without moving; the hours then only change the wording.
    const border = isBorderText(locationLabel);
    const hours = readStationaryHours(vehicle);
    if (border) {
      atBorder.push(
        hours === null
          ? `• ${name} amefika mpakani (${border}). Hii ni border, si destination.`
          : `• ${name} yuko mpakani (${border}) kwa takriban saa ${Math.round(hours)}. Hii ni border, si mwisho wa safari. Piga dereva kama bado hajavuka.`,
      );
    } else if (hours !== null) {
      // An empty label stays empty here, so the line has no empty brackets.
      const place = locationLabel && ` (${locationLabel})`;
      standing.push(
        `• ${name} amekaa mahali pamoja takriban saa ${Math.round(hours)}${place}. Kama si kupakia au kushusha, piga dereva.`,
      );
    }
  }
  return { atBorder, standing };
}

export function tripCostWarnings(
  openRoutes: readonly RouteFacts[],
  { groups }: RecentCosts,
  today: string,
): Pick<TripAttentionLines, 'forgotten' | 'odd'> {
  // One note can feed both lists: a trip that lacks diesel and has an odd cost gets a line in
  // each.
  const notes = zambiaCostNotes(openRoutes, groups, today);
  return {
    forgotten: notes.flatMap(({ truck, destination, missing }) =>
      missing.length > 0 ? `• ${truck} → ${destination}: umesahau gharama za kawaida (${missing.join(', ')}).` : [],
    ),
    odd: notes.flatMap(({ truck, destination, odd }) =>
      odd.length > 0
        ? `• ${truck} kuelekea ${destination}: kuna gharama ambazo si za kawaida kwenye safari za Zambia (${odd.join(', ')}). Tafadhali angalia kama zimeandikwa sahihi.`
        : [],
    ),
  };
}

export async function answerTripWatch(token: string): Promise<string> {
  const today = businessDay();
  const sources = createAnswerSources();
  // Routes aren't read through the tracker, so if they fail to load, the whole answer fails. The
  // code below copes with missing GPS data or expenses.
  const [routes, vehicles, costs] = await Promise.all([
    loadOpenRoutes(token),
    sources.read(ANSWER_SOURCE_NAMES.gps, loadLive(token)),
    sources.read(ANSWER_SOURCE_NAMES.expenses, loadRecentExpenses(token, isoDaysAgo(today, COST_HISTORY_DAYS))),
  ]);
  const { atBorder, standing } = borderAndStationaryLines(vehicles ?? []);
  // Without expenses, no warnings are made. With empty groups instead, each checked Zambia trip
  // would seem to lack all the usual costs.
  const { forgotten, odd } = costs ? tripCostWarnings(routes, costs, today) : { forgotten: [], odd: [] };
  // Of 7 trucks at the border, the first 5 are shown. The cost lines need no cut here, because
  // zambiaCostNotes stops at 6 notes.
  const sections = [
    ['Mpakani:', atBorder.slice(0, MOST)],
    ['Wamekaa sana mahali pamoja:', standing.slice(0, MOST)],
    ['Safari za Zambia — gharama:', [...forgotten, ...odd]],
  ] as const;
  const found = sections.flatMap(([title, lines]) => (lines.length > 0 ? [title, ...lines, ''] : []));
  // The all-clear needs both sources, since empty lists may also mean that nothing was read. An
  // empty vehicle list still counts as read.
  const nothing = vehicles && costs && found.length === 0;
  return [
    'Uangalizi wa safari:',
    '',
    ...found,
    ...(nothing
      ? [
          `Hakuna lori mpakani, hakuna iliyokaa saa ${STATIONARY_HOURS.least}+, na gharama za Zambia zilizopo zinafanana na safari za kawaida.`,
        ]
      : []),
    ...sources.unreadLines(),
  ]
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}
