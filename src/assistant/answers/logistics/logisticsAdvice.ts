/*
 * Turns the company's lists into short pieces of advice. Other modules produce the lines for each
 * topic; here a table joins them with a title, a maximum and a suggestion, and topics without
 * lines disappear. Nothing is loaded here, so the caller decides which lists are available.
 */
import type { TruckDocument } from '@/records/trucks/truckDocument';
import type { AdviceItem } from '../overview/adviceItems';
import type { FleetVehicle, RecentCosts } from '../reading/companyLists';
import type { RouteFacts } from '../reading/routeFacts';

import { lateCargoLines } from './cargoDelay';
import { nearDestinationLines } from './nearDestination';
import { borderAndStationaryLines, tripCostWarnings } from './tripWatch';
import { documentExpiryLines } from './truckDocuments';

/** The lists that the advice is based on. Null means that a list couldn't be loaded. */
export interface LogisticsData {
  readonly routes: readonly RouteFacts[] | null;
  readonly vehicles: readonly FleetVehicle[] | null;
  readonly papers: readonly TruckDocument[] | null;
  readonly costs: RecentCosts | null;
}

/** Advice about late cargo, borders, documents and trip costs. Skips lists that couldn't be loaded. */
export function logisticsAdviceItems(
  { routes, vehicles, papers, costs }: LogisticsData,
  today: string,
): readonly AdviceItem[] {
  // An unavailable list is treated as empty, so its topics yield no lines and drop out of the
  // table.
  const { atBorder, standing } = borderAndStationaryLines(vehicles ?? []);
  const { forgotten, odd } = routes && costs ? tripCostWarnings(routes, costs, today) : { forgotten: [], odd: [] };
  const { expired, soon } = documentExpiryLines(papers ?? []);
  // The order of the rows is the order of the advice. Expired papers precede those that expire
  // soon, so the cut to three drops the less urgent ones first.
  const table: readonly (readonly [title: string, lines: readonly string[], most: number, advice: string])[] = [
    [
      'Mizigo imechelewa',
      lateCargoLines(routes ?? [], today),
      3,
      'Sema "Cargo delay" kuona mteja aliyechelewa na mteja bora bila delay.',
    ],
    [
      'Lori iko karibu na destination',
      nearDestinationLines(routes ?? [], vehicles ?? []),
      2,
      'Gawa lori hiyo kwa mzigo ujao. Sema "Gawa lori".',
    ],
    ['Hati ya lori', [...expired, ...soon], 3, 'Omba hati mpya kabla lori haijafika mpaka. Sema "Hati inaisha".'],
    ['Lori imefika mpaka', atBorder, 2, 'Hii ni border, si mwisho wa safari. Sema "Angalia safari".'],
    ['Lori imekaa muda mrefu', standing, 2, 'Kama si kupakia au kushusha, piga dereva. Sema "Angalia safari".'],
    ['Gharama ya Zambia haijaandikwa', forgotten, 2, 'Andika gharama za kawaida za safari ya Zambia kabla usisahau.'],
    [
      'Gharama isiyo ya kawaida',
      odd,
      2,
      'Gharama hii si ya kawaida kwenye safari za Zambia. Angalia kama imeandikwa sahihi.',
    ],
  ];
  // `flatMap` removes topics and builds items in one pass, since an empty array adds nothing. Five
  // late customers with a maximum of 3 become one item with the first three lines.
  return table.flatMap(([title, lines, most, advice]) =>
    lines.length > 0 ? { title, detail: lines.slice(0, most).join('\n'), advice } : [],
  );
}
