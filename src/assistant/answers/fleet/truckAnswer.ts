/*
 * Builds a status report for one truck from its trip, GPS position, costs and documents. The typed
 * plate is first resolved to a single truck, because everything after that is filtered by this
 * truck's own plate. The remaining lists load in parallel, and each becomes a section with lines
 * and warnings. Lines are printed in section order, while the warnings of all sections are
 * gathered at the end.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import type { TruckDocument } from '@/records/trucks/truckDocument';
import { loadTruckList } from '@/records/trucks/truckList';

import { isBorderText } from '../logistics/places';
import { readStationaryHours, STATIONARY_HOURS } from '../logistics/tripWatch';
import { expiresSoon, isExpired } from '../logistics/truckDocuments';
import { ANSWER_SOURCE_NAMES, createAnswerSources } from '../reading/answerSources';
import { sumOf, tzs } from '../reading/answerTexts';
import {
  type FleetVehicle,
  loadAllRoutes,
  loadAllTruckDocuments,
  loadLive,
  loadOpenRoutes,
  loadRecentExpenses,
  type RecentCosts,
} from '../reading/companyLists';
import { hoursSince, isoDaysAgo } from '../reading/days';
import { normPlate, plateMatches, truckClarificationMessage } from '../reading/plates';
import { DELAY_DAYS, LONG_DELAY_DAYS, type RouteFacts, routeAgeDays } from '../reading/routeFacts';
import { findMissingCostTypes, median } from '../trip-costs/costDetectors';
import { corridorNormalTypes, findCorridor, type RouteExpenseGroup, type RouteGroups } from '../trip-costs/routeGroups';

/**
 * Reaches further back than the 90 days that are summed, so older costs still count towards the
 * current trip and the trips it is compared with.
 */
const COST_DAYS = 120;
const SUMMED_DAYS = 90;

/** One part of the answer, with its warnings. */
interface Section {
  readonly lines: readonly string[];
  readonly warnings: readonly string[];
}

/** Sums up a truck: its trip, position, costs and documents. */
export async function answerTruckIntel(token: string, query: string): Promise<string> {
  const today = businessDay();
  const found = findTruck(await loadTruckList(token), query);
  // A string is already the finished reply, either that no truck was found or a question about
  // which one is meant.
  if (typeof found === 'string') return found;
  const plate = fieldText(found.registration_number);
  const key = normPlate(plate);

  const sources = createAnswerSources();
  // Open routes are read without `sources`, so a failure there rejects the answer. Otherwise the
  // report could claim that the truck has no open trip. The other lists may be null, and the
  // report then goes on without them.
  const [openRoutes, vehicles, costs, papers, allRoutes] = await Promise.all([
    loadOpenRoutes(token),
    sources.read(ANSWER_SOURCE_NAMES.gps, loadLive(token)),
    sources.read(ANSWER_SOURCE_NAMES.expenses, loadRecentExpenses(token, isoDaysAgo(today, COST_DAYS))),
    sources.read(ANSWER_SOURCE_NAMES.papers, loadAllTruckDocuments(token)),
    sources.read(ANSWER_SOURCE_NAMES.allRoutes, loadAllRoutes(token)),
  ]);
  const isOwn = (route: RouteFacts) => plateMatches(key, route.plate);
  const trip = openRoutes.find(isOwn);
  // A null list gives a null section, which the filter drops. An empty list is truthy and still
  // gives a section that says nothing was found. The trip section is there in either case; without
  // `allRoutes` it just can't name the last trip.
  const sections = [
    trip ? currentTrip(trip, today) : { lines: noTrip(allRoutes?.filter(isOwn) ?? []), warnings: [] },
    vehicles && position(vehicles.find((vehicle) => plateMatches(key, vehicle.plate))),
    costs && tripCosts(costs, trip, key, today),
    papers && papersOf(papers.filter(({ truckPlate }) => plateMatches(key, normPlate(truckPlate)))),
  ].filter((section): section is Section => section !== null);
  const warnings = sections.flatMap((section) => section.warnings);
  const registration = fieldText(found.registration_name);
  // The line that says there are no warnings needs both an empty warning list and no unread
  // source, since an unread list could hide a warning. Empty strings separate the parts, and the
  // replacement below reduces longer gaps to one blank line.
  return [
    `Lori ${plate}${registration && ` · ${registration}`}`,
    ...sections.flatMap(({ lines }) => ['', ...lines]),
    '',
    ...(warnings.length > 0 ? ['Tahadhari:', ...warnings.map((warning) => `• ${warning}`)] : []),
    ...(warnings.length === 0 && sources.unreadLines().length === 0 ? ['Tahadhari: hakuna kwa sasa.'] : []),
    ...sources.unreadLines(),
  ]
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}

/** Returns the truck, or a question for the user if it isn't clear which truck is meant. */
function findTruck(trucks: readonly JsonRecord[], query: string): JsonRecord | string {
  const wanted = normPlate(query);
  const similar = trucks.filter(({ registration_number }) => plateMatches(wanted, normPlate(registration_number)));
  const [first, ...others] = similar;
  if (!first) {
    return `Sijapata lori "${query}" kwenye mfumo. Andika namba kamili, mfano "Nipe hali ya T 123 ABC".`;
  }
  // A plate equal to the query wins even if others resemble it. Without one, a single similar
  // truck is accepted, and two or more lead to a question that lists their plates.
  const exact = similar.find(({ registration_number }) => normPlate(registration_number) === wanted);
  if (exact || others.length === 0) return exact ?? first;
  return truckClarificationMessage(
    query,
    similar.map(({ registration_number }) => fieldText(registration_number)),
  );
}

function wayOf({ from, to }: RouteFacts): string {
  return `${from || '—'} → ${to || '—'}`;
}

/**
 * Customer, posted position and trailer are left out when empty, because the filter at the end
 * removes falsy lines. Cargo and driver keep their line and say that nothing was written.
 */
function currentTrip(trip: RouteFacts, today: string): Section {
  const age = routeAgeDays(trip, today);
  const { customer, position: posted, driver, driverPhone, trailer } = trip;
  const lines = [
    'Safari ya sasa:',
    `• ${trip.number || 'Route'} · ${wayOf(trip)} · siku ${age}`,
    customer && `• Mteja: ${customer}`,
    `• Mzigo: ${trip.cargo || 'haujaandikwa kwenye safari'}`,
    posted && `• Position iliyoandikwa: ${posted}`,
    `• Dereva: ${driver ? [driver, driverPhone].filter(Boolean).join(' · ') : 'hajaandikwa'}`,
    trailer && `• Trela: ${trailer}`,
  ];
  return { lines: lines.filter(Boolean), warnings: ageWarnings(age) };
}

function ageWarnings(age: number): readonly string[] {
  // The longer limit is tested first, so a trip that passes both gets only the stronger warning.
  if (age >= LONG_DELAY_DAYS) return [`Safari imekaa siku ${age} — ndefu kuliko kawaida.`];
  return age >= DELAY_DAYS ? [`Safari ina siku ${age} — angalia kama mzigo umechelewa.`] : [];
}

function noTrip(earlier: readonly RouteFacts[]): readonly string[] {
  const [first, ...others] = earlier;
  // Keeps the route with the greatest `ended`; on a tie the one that comes first in the list
  // stays. Without earlier routes this is undefined and only the headline is returned.
  const last = first && others.reduce((latest, route) => (route.ended > latest.ended ? route : latest), first);
  return [
    'Safari ya sasa: hakuna safari wazi kwenye mfumo.',
    ...(last
      ? [`• Safari ya mwisho: ${last.number || '—'} · ${wayOf(last)} · ${last.status || '—'} ${last.ended}`]
      : []),
  ];
}

function position(vehicle: FleetVehicle | undefined): Section {
  const title = 'Mahali / GPS:';
  if (!vehicle) return { lines: [title, '• Lori halionekani kwenye GPS live.'], warnings: [] };
  const { locationLabel = '', speed, status, lastUpdate } = vehicle;
  const hours = hoursSince(lastUpdate);
  const seen = hours === null ? 'muda wa GPS haujulikani' : `imesasishwa saa ${Math.round(hours)} zilizopita`;
  // The result follows the order of the border words, not of the text: "Nakonde border" gives
  // "nakonde", since "border" stands last among them.
  const border = isBorderText(locationLabel);
  const standing = readStationaryHours(vehicle);
  // An unknown update time counts as 0 hours here, so such a vehicle is stale only if its status
  // is offline.
  const isStale = status === 'offline' || (hours ?? 0) > STATIONARY_HOURS.most;
  // An entry whose condition fails is not a string, and the type check below removes it.
  const warnings = [
    border && `Yuko mpakani (${border}) — hii ni border, si mwisho wa safari.`,
    standing !== null && `Amekaa mahali pamoja takriban saa ${Math.round(standing)}.`,
    isStale && `GPS haijasasishwa zaidi ya saa ${STATIONARY_HOURS.most}.`,
  ];
  return {
    lines: [title, `• ${locationLabel || 'GPS bila jina la mahali'} · speed ${speed ?? '—'} km/h · ${seen}`],
    warnings: warnings.filter((warning) => typeof warning === 'string'),
  };
}

function tripCosts(
  { costs, groups }: RecentCosts,
  trip: RouteFacts | undefined,
  plate: string,
  today: string,
): Section {
  const since = isoDaysAgo(today, SUMMED_DAYS);
  // This sum covers the truck's costs on any route within the 90 days, so it can include part of
  // the current trip's total. The two amounts must not be added up.
  const own = costs.filter((cost) => cost.day >= since && plateMatches(plate, cost.plate));
  // Without an open trip this is undefined, and only the 90-day sum and the note about the tank
  // are printed. An open trip that has no group yet gets a line saying so.
  const ofTrip = trip && costsOfTrip(groups, groups.get(trip.id));
  return {
    lines: [
      'Mafuta na gharama:',
      ...(ofTrip?.lines ?? []),
      `• Siku ${SUMMED_DAYS} zilizopita: ${tzs(sumOf(own, ({ amount }) => amount))} kwa lori hili.`,
      '• Kiwango cha mafuta ndani ya tanki hakipo kwenye mfumo — naonyesha diesel iliyoandikwa tu.',
    ],
    warnings: ofTrip?.warnings ?? [],
  };
}

function costsOfTrip(groups: RouteGroups, group: RouteExpenseGroup | undefined): Section {
  if (!group) return { lines: ['• Safari hii haina gharama zilizoandikwa bado.'], warnings: [] };
  const { total, byType, dieselLitres, dieselAmount, corridor, routeId } = group;
  // Sorting works on a copy, so the order of the group's map stays as it was. Only the five
  // largest types are listed, whereas the count next to the total includes them all.
  const largest = [...byType.values()].sort((a, b) => b.amount - a.amount).slice(0, 5);
  // An amount can be written without litres, in which case the line shows the money alone.
  const litres = dieselLitres > 0 ? `${Math.round(dieselLitres)} L · ` : '';
  const forgotten = findMissingCostTypes(corridorNormalTypes(groups, corridor, routeId), group).slice(0, 4);
  return {
    lines: [
      `• Safari hii: ${tzs(total)} (${byType.size} aina za gharama)`,
      ...largest.map(({ label, amount }) => `   – ${label}: ${tzs(amount)}`),
      dieselAmount > 0
        ? `• Diesel safari hii: ${litres}${tzs(dieselAmount)}`
        : '• Diesel: bado haijaandikwa kwa safari hii.',
    ],
    warnings: [
      ...dieselWarnings(groups, group),
      ...(forgotten.length > 0 ? [`Gharama za kawaida hazijaandikwa: ${forgotten.join(', ')}.`] : []),
    ],
  };
}

/**
 * Compares the trip's litres with the median of other trips in its corridor. Trips without litres
 * map to an empty array, which `flatMap` drops, so they can't pull the median down. The trip
 * leaves itself out by object identity, so `group` must be the same object that the corridor
 * lists, not a copy.
 */
function dieselWarnings(groups: RouteGroups, group: RouteExpenseGroup): readonly string[] {
  const peers = findCorridor(groups, group.corridor).groups.flatMap((peer) =>
    peer !== group && peer.dieselLitres > 0 ? peer.dieselLitres : [],
  );
  const usual = median(peers);
  // Needs at least three peers, and then 1.4 times the usual amount: with a median of 1000 L, 1399
  // L stays silent and 1400 L warns.
  if (peers.length < 3 || group.dieselLitres < 1.4 * usual) return [];
  return [`Diesel ${Math.round(group.dieselLitres)} L ni zaidi ya kawaida ya njia hii (~${Math.round(usual)} L).`];
}

function papersOf(papers: readonly TruckDocument[]): Section {
  const title = 'Hati:';
  if (papers.length === 0) {
    return {
      lines: [title, '• Hakuna hati zilizopakiwa kwa lori hili.'],
      warnings: ['Hakuna hati kwenye mfumo kwa lori hili.'],
    };
  }
  // The count of papers in order is what remains after both lists are subtracted: 7 papers with 2
  // expired and 1 expiring soon leave 4. This holds only as long as no paper is in both lists. At
  // most four of each are named, but the warnings count them all.
  const [expired, soon] = [papers.filter(isExpired), papers.filter(expiresSoon)];
  const nameOf = ({ typeName }: TruckDocument) => typeName || 'Hati';
  return {
    lines: [
      title,
      ...expired.slice(0, 4).map((paper) => `• ${nameOf(paper)} iliisha ${paper.expiryDate}`),
      ...soon
        .slice(0, 4)
        .map((paper) => `• ${nameOf(paper)} inaisha ${paper.expiryDate} (siku ${Math.round(paper.daysLeft)})`),
      `• Hati ${papers.length - expired.length - soon.length} ziko sawa (zaidi ya siku 30).`,
    ],
    warnings: [
      ...(expired.length > 0 ? [`Hati ${expired.length} zimeisha.`] : []),
      ...(soon.length > 0 ? [`Hati ${soon.length} zinaisha ndani ya siku 30.`] : []),
    ],
  };
}
