/*
 * Answers questions of people who may hear about themselves but not about the whole company. The
 * role picks a table of topics, and each entry there fetches from an address for the asker, or
 * filters a wider list by the asker, and returns a message or a list answer. Staff answers are
 * mostly cut from one HR workspace reply, driver and truck owner answers come from their own
 * addresses, and customers get open routes. Nothing is kept between questions, so each answer
 * loads its data again.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import {
  canPostFinancialDocument,
  isCustomerPortalRole,
  isOnlyDriver,
  isOpsRole,
  isTruckOwnerRole,
  type RoleNames,
} from '@/core/roles/roles';
import { codeWords } from '@/core/text/codeWords';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { canViewCompanySalaries } from '@/navigation/roles/hrRights';
import { limitsSupplierExpenseFinance } from '@/navigation/roles/staffTaskRights';
import { fetchOwnerReport } from '@/records/owners/ownerReportReads';
import { extractOwnerTrucksFromRoot } from '@/records/owners/ownerReportRoot';
import { buildTruckOwnerPerTruckSummaries, type OwnerTruckSummary } from '@/records/owners/ownerTruckSummaries';

import type { AskedRecords, RecordTopic } from '../../requests/assistantAction';
import { tzs } from '../reading/answerTexts';
import { loadPapers, readList } from '../reading/companyLists';
import { isOpenRoute, readRouteFacts } from '../reading/routeFacts';
import { leave, loans, staffPapers } from './hrLists';
import { papers, papersFrom } from './papers';
import { inShillings, type RecordList } from './recordList';
import type { TellRecords } from './recordsAnswer';
import { payRequests } from './requests';
import { tellList } from './tellList';
import { trips } from './trips';

/**
 * Topics are optional, so a table holds just the ones that have a personal answer for that role.
 */
type OwnRecords = { readonly [Topic in RecordTopic]?: TellRecords };

/** "None" is none of theirs, whoever was named. */
const NONE = 'hakuna kwenye rekodi zako';

/** A list that somebody is told only as far as it is about them. */
function ownOf<Row>(
  list: RecordList<Row>,
  title: string,
  read: RecordList<Row>['read'],
  more: Partial<RecordList<Row>> = {},
): TellRecords {
  // The order of the spreads matters. The shared list comes first, the personal values replace its
  // own, and whatever the caller passes in more wins over both. Setting titleOf and state to
  // undefined is needed, since leaving them out would keep those of the shared list.
  return tellList({ ...list, title, titleOf: undefined, none: NONE, state: undefined, read, ...more });
}

async function readMyHr(token: string): Promise<JsonRecord> {
  const reply = await fetchAuthedResource('/hr/me/workspace', token, { priority: true });
  // A reply that isn't an object becomes an empty record, so the callers find no payslip or rows
  // instead of failing on a missing field.
  return isJsonRecord(reply) ? reply : {};
}

function whoIn(hr: JsonRecord) {
  // The fallback keeps the destructuring from throwing when the reply has no employee. The
  // department isn't read from HR, so it stays empty in every row built from this.
  const { id, full_name, job_title } = nestedRecord(hr, 'employee') ?? {};
  return { id: fieldText(id), name: fieldText(full_name), job: fieldText(job_title), department: '' };
}

/**
 * No period counts as the present month. Otherwise only the start is compared, by its first seven
 * characters: a period from 2024-05-20 to 2024-06-10 belongs to 2024-05.
 */
const isThisMonth = ({ period }: AskedRecords) => !period || period.from.slice(0, 7) === businessDay().slice(0, 7);

/** HR shows everybody the pay of the present month. */
const tellOwnPay: TellRecords = async (token, asked) => {
  // HR is read before the question is judged, because the asker's own name is needed to tell
  // whether somebody else is meant.
  const hr = await readMyHr(token);
  const person = whoIn(hr);
  // Compares whole names without regard to case. A single name that differs is enough to refuse,
  // even if the asker is named too.
  const isOfOthers = asked.names.some(({ name }) => name.toLowerCase() !== person.name.toLowerCase());
  if (isOfOthers) return { message: 'Naweza kukuambia mshahara wako tu.' };
  // Comes after the check of names, so a question about a colleague's older pay gets the refusal
  // about colleagues and not this one.
  if (!isThisMonth(asked)) return { message: 'Naona mshahara wako wa mwezi huu tu. Wa miezi mingine uliza HR.' };
  const slip = nestedRecord(hr, 'payslip');
  const title = `Mshahara wako — ${businessDay().slice(0, 7)}`;
  // The month is known even without a payslip, so the answer can still name it.
  if (!slip) return { message: `${title}: bado haujaandaliwa.` };
  const amountOf = (field: string) => tzs(readableAmount(slip[field]));
  // Each payment gets its own line between the totals and the deductions. Without payments those
  // two lines stand alone.
  const parts = recordsIn(slip.payments).map(
    ({ label, amount, paid, remaining }) =>
      `• ${fieldText(label)}: ${tzs(readableAmount(amount))} · imelipwa ${tzs(readableAmount(paid))} · bado ${tzs(readableAmount(remaining))}`,
  );
  return {
    message: [
      `${title}: ${amountOf('net')} · imelipwa ${amountOf('paid')} · bado ${amountOf('remaining')}`,
      ...parts,
      `• Kabla ya makato: ${amountOf('gross')} · makato: ${amountOf('employeeDeductions')}`,
    ].join('\n'),
  };
};

/** What colleagues ask for is only the matter of those who decide or pay it. */
const ownRequests = ownOf(payRequests, 'Maombi yako', async (token, asked) =>
  (await payRequests.read(token, asked)).filter(({ requester_id }) => requester_id === asked.asker),
);
/**
 * Any one of these rights is enough. For such roles ownRecords leaves out the personal answer
 * about requests.
 */
const seesRequests = (role: RoleNames) =>
  isOpsRole(role) || canPostFinancialDocument(role) || limitsSupplierExpenseFinance(role);

/** What HR tells everybody of himself. */
const OF_STAFF: OwnRecords = {
  salaries: tellOwnPay,
  loans: ownOf(loans, 'Mkopo wako', async (token) => {
    const hr = await readMyHr(token);
    return recordsIn(hr.loans).map(({ statement }) => {
      // A loan without a usable statement keeps its row with blank details, so it isn't lost from
      // the list.
      const loan = isJsonRecord(statement) ? statement : {};
      // Spreading false adds nothing, so the waits key exists only on a loan that has no
      // disbursement day.
      return {
        person: whoIn(hr),
        day: fieldText(loan.datedOn),
        principal: readableAmount(loan.approvedAmount),
        owed: readableAmount(loan.remaining),
        monthly: readableAmount(loan.plannedFuture),
        ...(!loan.disbursedOn && { waits: true }),
      };
    });
  }),
  leave: ownOf(leave, 'Likizo yako', async (token) => {
    const hr = await readMyHr(token);
    return recordsIn(hr.leave).map((row) => {
      // The day of return is worked out from the first day and the length: three days from the
      // 10th lead to the 13th, so the first day itself counts as leave.
      const [from, days] = [fieldText(row.from), readableAmount(row.days)];
      return { person: whoIn(hr), from, days, back: addCalendarDays(from, days), status: fieldText(row.status) };
    });
  }),
  staffPapers: ownOf(staffPapers, 'Hati zako', async (token) => {
    const hr = await readMyHr(token);
    // The expiry is cut to ten characters, the length of a date such as 2024-05-20, which drops
    // any time after it.
    return recordsIn(hr.documents).map(({ document_type, expiry_date }) => ({
      person: whoIn(hr),
      type: codeWords(fieldText(document_type)),
      expires: fieldText(expiry_date).slice(0, 10),
    }));
  }),
};

/** The loads that are on the road for a customer. */
const ownTrips = ownOf(trips, 'Safari zenu', async (token) => {
  // The facts must be read before the filter, since isOpenRoute judges the converted route and not
  // the raw row.
  const routes = (await readList('/reports/tracking', token)).map(readRouteFacts).filter(isOpenRoute);
  // Replaces owner and company with empty lists, so the rows carry neither to the customer. Closed
  // routes are already gone, which is why isOfPast can be fixed at false.
  return routes.map((route) => ({ ...route, owner: [], company: [], isOfPast: false }));
});

/** A trip of the driver who asks: the server tells no days of it. */
const drivenTrips: RecordList<JsonRecord> = {
  title: 'Safari zako',
  none: NONE,
  moduleId: 'trips',
  read: async (token) => {
    const all = await readList('/trips/drivers/me', token);
    // Gives one row for each route, so a trip with two routes fills two rows and a trip without
    // routes fills none. The route is spread last, so its status wins over the status of the trip
    // when both have one.
    return all.flatMap((trip) => recordsIn(trip.trip_routes).map((route) => ({ ...trip, ...route })));
  },
  only: [{ isOpen: ['zilizo wazi', isUnderWay], underWay: ['zilizo wazi', isUnderWay] }],
  of: {
    truck: ({ truck_registration_number }) => [fieldText(truck_registration_number)],
    // Offers both numbers, so the driver may ask by either of them.
    number: ({ route_number, trip_number }) => [fieldText(route_number), fieldText(trip_number)],
    destination: ({ final_location }) => [fieldText(final_location)],
  },
  // The route number goes first, and the trip number stands in when there is none.
  lineOf: (trip) =>
    joinFilled(
      [
        fieldText(trip.route_number) || fieldText(trip.trip_number),
        `${fieldText(trip.initial_location)} → ${fieldText(trip.final_location)}`,
        fieldText(trip.truck_registration_number),
        codeWords(fieldText(trip.status)),
      ],
      ' · ',
    ),
  cellsOf: (trip) => trip,
};

function isUnderWay({ status }: JsonRecord): boolean {
  // Works by exclusion: a status that matches none of these parts counts as under way, including
  // one that is new to this code. It must stay a function declaration, because drivenTrips uses it
  // while the module loads, before this point is reached.
  return !/clos|complete|done|cancel|not_started/i.test(fieldText(status));
}

/** "Niko safari gani sasa?" */
const tellDriven: TellRecords = async (token, asked) => {
  // "Last", "closed" and "count" need finished trips too, so they skip the filter for open ones,
  // as does any period.
  const isOfPast = asked.period !== undefined || ['last', 'closed', 'count'].some((word) => asked.says.includes(word));
  // The rows have no day to compare with, so the period is taken out before the list sees it.
  if (isOfPast) return tellList(drivenTrips)(token, { ...asked, period: undefined });
  return tellList(drivenTrips)(token, { ...asked, says: [...asked.says, 'isOpen'] });
};

const tellDrivenTruck: TellRecords = async (token) => {
  const truck = await fetchAuthedResource('/tracking/assigned-truck', token, { priority: true });
  // A reply that isn't an object is taken to mean that no truck is assigned.
  if (!isJsonRecord(truck)) return { message: 'Hujapangiwa lori kwa sasa.' };
  const { plate, placeName, movement, lastGpsLabel } = truck;
  return { message: `Lori lako ${joinFilled([plate, placeName, movement, lastGpsLabel].map(fieldText), ' · ')}` };
};

/**
 * Both tables are merged for drivers, and these topics don't occur in the staff table, so nothing
 * there is replaced.
 */
const OF_DRIVERS: OwnRecords = { trips: tellDriven, trucks: tellDrivenTruck };

/**
 * The position is nested and may be missing. An empty text then lets the line and the cells be
 * built all the same.
 */
const gpsOf = ({ gps }: JsonRecord) => (isJsonRecord(gps) ? fieldText(gps.location) : '');
const badgeOf = ({ documentBadge }: JsonRecord) => (isJsonRecord(documentBadge) ? fieldText(documentBadge.label) : '');

/** The trucks of the owner who asks, and where they are. */
const ownedTrucks: RecordList<JsonRecord> = {
  title: 'Magari yako',
  none: NONE,
  moduleId: 'truck-owners',
  isOfTrucks: true,
  async read(token) {
    const reply = await fetchAuthedResource('/truck-owner/command-center', token, { priority: true });
    return isJsonRecord(reply) ? recordsIn(reply.trucks) : [];
  },
  fields: {
    where: { called: 'ipo', of: gpsOf },
    drivers: { called: 'dereva', of: ({ driver }) => fieldText(driver) },
  },
  only: [
    { noDriver: ['bila dereva', ({ driver }) => !fieldText(driver)] },
    { underWay: ['safarini', ({ route }) => route !== null], noTrip: ['bila safari', ({ route }) => route === null] },
  ],
  of: { truck: ({ registration }) => [fieldText(registration)], driver: ({ driver }) => [fieldText(driver)] },
  // Uses the same test as the underWay filter, so the two agree. Seven trucks, two of them with a
  // null route, give "7 · safarini 5".
  count: (all) => `${all.length} · safarini ${all.filter(({ route }) => route !== null).length}`,
  // A missing driver or route is said in words, while a missing position or badge is passed on
  // empty.
  lineOf: (truck) =>
    joinFilled(
      [
        fieldText(truck.registration),
        fieldText(truck.driver) || 'bila dereva',
        fieldText(truck.route) || 'hakuna safari wazi',
        gpsOf(truck),
        badgeOf(truck),
      ],
      ' · ',
    ),
  cellsOf: (truck) => ({
    registration_number: truck.registration,
    driver_name: truck.driver,
    route: truck.route,
    position: gpsOf(truck),
  }),
};

const profitOf = ({ netProfit }: OwnerTruckSummary) => netProfit;
/**
 * What the answers call cost is both kinds of expense together: 300 direct and 50 indirect make
 * 350.
 */
const costOf = ({ directExpenses, indirectExpenses }: OwnerTruckSummary) => directExpenses + indirectExpenses;

/** What each truck of the owner who asks has earned and cost. */
const earnedBy = (title: string, amountOf: (truck: OwnerTruckSummary) => number): RecordList<OwnerTruckSummary> => ({
  title,
  none: NONE,
  moduleId: 'truck-owners',
  // The asker decides whose report is fetched, and the period is handed to the server, so the rows
  // come back already limited to it.
  async read(token, { asker = '', period }) {
    const report = await fetchOwnerReport(asker, token, { from: period?.from ?? '', to: period?.to ?? '' });
    if (!report) return [];
    const { root } = report;
    // The unpaid invoices sit beside the trucks in the report and not inside them, so they are
    // passed on separately.
    return buildTruckOwnerPerTruckSummaries(extractOwnerTrucksFromRoot(root), root.owner_unpaid_invoices);
  },
  of: { truck: ({ registrationNumber }) => [registrationNumber] },
  // The lists for costs, income and profit differ only in their title and in this amount. The line
  // below shows all three figures in each of them.
  moneyOf: (truck) => inShillings(amountOf(truck)),
  lineOf: (truck) =>
    `${truck.registrationNumber} · mapato ${tzs(truck.income)} · gharama ${tzs(costOf(truck))} · faida ${tzs(truck.netProfit)}`,
  cellsOf: (truck) => ({
    truck: truck.registrationNumber,
    income: truck.income,
    costs: costOf(truck),
    profit: truck.netProfit,
  }),
});

/** What the owner who asks has asked for. */
const ownedRequests: RecordList<JsonRecord> = {
  title: 'Maombi yako',
  none: NONE,
  moduleId: 'truck-owners',
  async read(token) {
    const reply = await fetchAuthedResource('/truck-owner/payout-requests', token, { priority: true });
    return isJsonRecord(reply) ? recordsIn(reply.items) : [];
  },
  fields: {
    report: {
      called: '',
      by: ['approved', 'unapproved', 'paid', 'unpaid', 'waiting'],
      // Shows the status in words for each of these questions. The filters test the raw code
      // instead, where a settled request counts both as approved and as paid.
      of: ({ status }) => codeWords(fieldText(status)),
    },
  },
  only: [
    {
      approved: ['yaliyoidhinishwa', ({ status }) => /authorised|settled/.test(fieldText(status))],
      waiting: ['yanayosubiri', ({ status }) => /^waiting/.test(fieldText(status))],
      rejected: ['yaliyokataliwa', ({ status }) => /reject|cancel/.test(fieldText(status))],
      paid: ['yaliyolipwa', ({ status }) => /settled/.test(fieldText(status))],
      unpaid: ['ambayo hayajalipwa', (row) => readableAmount(row.remaining_amount) > 0],
    },
  ],
  // The approved amount replaces the requested one as soon as it isn't zero. A request for 800
  // approved at 500 counts as 500, and before approval as 800. The line uses the same rule, so
  // that the lines and the money agree.
  moneyOf: (row) => inShillings(readableAmount(row.approved_amount) || readableAmount(row.requested_amount)),
  lineOf: (row) =>
    joinFilled(
      [
        fieldText(row.purpose),
        tzs(readableAmount(row.approved_amount) || readableAmount(row.requested_amount)),
        codeWords(fieldText(row.status)),
        readableAmount(row.paid_amount) > 0 && `imelipwa ${tzs(readableAmount(row.paid_amount))}`,
      ],
      ' · ',
    ),
  cellsOf: (row) => row,
};

const tellOwnBalance: TellRecords = async (token) => {
  const reply = await fetchAuthedResource('/truck-owner/payout-availability', token, { priority: true });
  // Falls back to an empty record, so a reply of another shape still gives the three lines.
  const { accountBalance, availableToRequest, reservedForRequests } = isJsonRecord(reply) ? reply : {};
  return {
    message: [
      `Salio lako: ${tzs(readableAmount(accountBalance))}`,
      `• Unaloweza kuomba sasa: ${tzs(readableAmount(availableToRequest))}`,
      `• Limeshikiliwa kwa maombi: ${tzs(readableAmount(reservedForRequests))}`,
    ].join('\n'),
  };
};

/**
 * Trucks, trips and drivers share one list, because each of its rows already holds the truck, its
 * route and its driver. The money topics each get their own list from earnedBy.
 */
const OF_OWNERS: OwnRecords = {
  trucks: tellList(ownedTrucks),
  trips: tellList(ownedTrucks),
  drivers: tellList(ownedTrucks),
  papers: ownOf(papers, 'Hati za magari yako', async (token) => papersFrom(token, await loadPapers(token))),
  expenses: tellList(earnedBy('Gharama za magari yako', costOf)),
  invoices: tellList(earnedBy('Mapato ya magari yako', ({ income }) => income)),
  result: tellList(earnedBy('Faida ya magari yako', profitOf)),
  payRequests: tellList(ownedRequests),
  ownerPosition: tellOwnBalance,
  ownerBalances: tellOwnBalance,
};

/** What somebody is told of himself, where the company's records aren't his to hear. */
export function ownRecords(role: RoleNames): OwnRecords {
  // The first match decides. Truck owners and customers return here, so they are never given the
  // staff topics.
  if (isTruckOwnerRole(role)) return OF_OWNERS;
  if (isCustomerPortalRole(role)) return { trips: ownTrips, trucks: ownTrips };
  // Whoever may see everybody's salaries gets no personal answers at all.
  if (canViewCompanySalaries(role)) return {};
  // A condition that is false spreads to nothing. A driver without rights over requests ends up
  // with the staff topics, the two driver topics and his own requests.
  return {
    ...OF_STAFF,
    ...(isOnlyDriver(role) && OF_DRIVERS),
    ...(!seesRequests(role) && { payRequests: ownRequests }),
  };
}
