/*
 * Answers truck owners' questions about their trucks, documents, earnings, payout requests and
 * balance. Most question kinds use a record list: its read loads the rows, and its other members
 * filter, total and print them. Questions about trucks, trips and drivers share one list, while
 * costs, income and profit come from one report and differ only in title and in the amount that is
 * totalled. Balance and contact questions skip the lists and build their message directly.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { codeToWords } from '@/core/text/codeToWords';
import { fetchOwnerReport } from '@/records/owners/ownerReportRequests';
import { extractOwnerTrucksFromRoot } from '@/records/owners/ownerReportRoot';
import { buildTruckOwnerPerTruckSummaries, type OwnerTruckSummary } from '@/records/owners/ownerTruckSummaries';

import { withCountries } from '../../logistics/places';
import { tzs } from '../../reading/answerTexts';
import { loadAllTruckDocuments } from '../../reading/companyLists';
import { createListQuestionHandler } from '../createListQuestionHandler';
import { buildCurrentDocuments, papers } from '../papers';
import { buildShillingAmount, type RecordList } from '../recordList';
import type { RecordQuestionHandler } from '../recordsAnswer';
import { createOwnQuestionHandler, type OwnQuestionHandlers } from './createOwnQuestionHandler';

/**
 * Gives empty text when the truck has no position record, so the place can be left out of the
 * truck's line.
 */
const gpsOf = ({ gps }: JsonRecord) => (isJsonRecord(gps) ? fieldText(gps.location) : '');
/**
 * Callers rely on empty text to mean that there is no trailer: the field then says "hakuna", and
 * the line leaves the trailer out.
 */
const trailerOf = (truck: JsonRecord) => fieldText(nestedRecord(truck, 'trailer')?.registration);
const badgeOf = ({ documentBadge }: JsonRecord) => (isJsonRecord(documentBadge) ? fieldText(documentBadge.label) : '');

/** Trucks of the owner who asks, and where they are. */
const ownedTrucks: RecordList<JsonRecord> = {
  title: 'Magari yako',
  isOwn: true,
  moduleId: 'truck-owners',
  oneFor: 'truck',
  // The request carries only the token, not the names or period of the question. A reply that
  // isn't a record gives an empty list, but a failed request still fails the read.
  async read(token) {
    const reply = await fetchAuthedResource('/truck-owner/command-center', token, { priority: true });
    return isJsonRecord(reply) ? readRecords(reply.trucks) : [];
  },
  fields: {
    where: { called: 'ipo', of: gpsOf },
    drivers: { called: 'dereva', of: ({ driver }) => fieldText(driver) || 'hakuna' },
    trailers: { called: 'trailer', of: (truck) => trailerOf(truck) || 'hakuna' },
  },
  only: [
    { noDriver: ['bila dereva', ({ driver }) => !fieldText(driver)] },
    { underWay: ['safarini', ({ route }) => route !== null], noTrip: ['bila safari', ({ route }) => route === null] },
  ],
  of: {
    // Both plates are given, so a question that names the trailer finds the truck that pulls it.
    truck: (truck) => [fieldText(truck.registration), trailerOf(truck)],
    driver: ({ driver }) => [fieldText(driver)],
    place: (truck) => withCountries([gpsOf(truck)]),
    // Routes look like "Lubumbashi - Dar es Salaam".
    origin: ({ route }) => withCountries(fieldText(route).split(' - ').slice(0, 1)),
    // Takes everything after the first part. "Lubumbashi - Dar es Salaam" gives Dar es Salaam, "A
    // - B - C" gives both B and C, and a route without the separator gives no destination.
    destination: ({ route }) => withCountries(fieldText(route).split(' - ').slice(1)),
  },
  // Uses the same test as the underWay filter, so that the number agrees with the filtered list.
  // With five trucks, two of them with a null route, this tells "5 · safarini 3".
  count: (all) => `${all.length} · safarini ${all.filter(({ route }) => route !== null).length}`,
  lineOf: (truck) =>
    joinFilled(
      [
        fieldText(truck.registration),
        fieldText(truck.driver) || 'bila dereva',
        fieldText(truck.route) || 'hakuna safari wazi',
        gpsOf(truck),
        trailerOf(truck) && `trailer ${trailerOf(truck)}`,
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
 * The cost list, the printed line and the table cells share this sum, so they can't disagree.
 * Direct costs of 300,000 and indirect costs of 50,000 make 350,000.
 */
const costOf = ({ directExpenses, indirectExpenses }: OwnerTruckSummary) => directExpenses + indirectExpenses;

/** Income, costs or profit of each truck of the owner who asks. */
const earnedBy = (title: string, amountOf: (truck: OwnerTruckSummary) => number): RecordList<OwnerTruckSummary> => ({
  title,
  isOwn: true,
  moduleId: 'truck-owners',
  async read(token, { asker = '', period }) {
    // The period takes effect through these two dates, because the list has no dayOf to tell the
    // day of a row. Without a period, both dates are sent as empty text.
    const report = await fetchOwnerReport(asker, token, { from: period?.from ?? '', to: period?.to ?? '' });
    if (!report) return [];
    const { root } = report;
    // Unpaid invoices sit at the root of the report, not with the trucks, so they are passed
    // separately.
    return buildTruckOwnerPerTruckSummaries(extractOwnerTrucksFromRoot(root), root.owner_unpaid_invoices);
  },
  of: { truck: ({ registrationNumber }) => [registrationNumber] },
  // Only this amount depends on the question. The line and the cells show income, costs and profit
  // in all three lists.
  moneyOf: (truck) => buildShillingAmount(amountOf(truck)),
  lineOf: (truck) =>
    `${truck.registrationNumber} · mapato ${tzs(truck.income)} · gharama ${tzs(costOf(truck))} · faida ${tzs(truck.netProfit)}`,
  cellsOf: (truck) => ({
    truck: truck.registrationNumber,
    income: truck.income,
    costs: costOf(truck),
    profit: truck.netProfit,
  }),
});

/** Payout requests of the owner who asks. */
const ownedRequests: RecordList<JsonRecord> = {
  title: 'Maombi yako',
  isOwn: true,
  moduleId: 'truck-owners',
  async read(token) {
    const reply = await fetchAuthedResource('/truck-owner/payout-requests', token, { priority: true });
    return isJsonRecord(reply) ? readRecords(reply.items) : [];
  },
  fields: {
    report: {
      called: '',
      by: ['approved', 'unapproved', 'paid', 'unpaid', 'waiting'],
      // These words are only for display. The filters below test the raw status code, where
      // "settled" counts as both approved and paid.
      of: ({ status }) => codeToWords(fieldText(status)),
    },
  },
  only: [
    {
      approved: ['yaliyoidhinishwa', ({ status }) => /authorised|settled/.test(fieldText(status))],
      waiting: ['yanayosubiri', ({ status }) => /^waiting/.test(fieldText(status))],
      rejected: ['yaliyokataliwa', ({ status }) => /reject|cancel/.test(fieldText(status))],
      paid: ['yaliyolipwa', ({ status }) => /settled/.test(fieldText(status))],
      unpaid: ['ambayo hayajalipwa', (row) => amountOrZero(row.remaining_amount) > 0],
    },
  ],
  // The requested amount stands in until there is an approved one. A request for 500,000 that was
  // approved for 400,000 counts as 400,000, and with an approved amount of 0 it counts as 500,000.
  // The printed line repeats this rule, so change both together.
  moneyOf: (row) => buildShillingAmount(amountOrZero(row.approved_amount) || amountOrZero(row.requested_amount)),
  // The paid part is told only when it is above zero.
  lineOf: (row) =>
    joinFilled(
      [
        fieldText(row.purpose),
        tzs(amountOrZero(row.approved_amount) || amountOrZero(row.requested_amount)),
        codeToWords(fieldText(row.status)),
        amountOrZero(row.paid_amount) > 0 && `imelipwa ${tzs(amountOrZero(row.paid_amount))}`,
      ],
      ' · ',
    ),
  cellsOf: (row) => row,
};

/**
 * Reads only the token, so names or a period in the question don't change the answer.
 */
const tellOwnBalance: RecordQuestionHandler = async (token) => {
  const reply = await fetchAuthedResource('/truck-owner/payout-availability', token, { priority: true });
  // Destructuring needs an object, so a reply of another shape is replaced by an empty one.
  const { accountBalance, availableToRequest, reservedForRequests } = isJsonRecord(reply) ? reply : {};
  return {
    message: [
      `Salio lako: ${tzs(amountOrZero(accountBalance))}`,
      `• Unachoweza kuomba sasa: ${tzs(amountOrZero(availableToRequest))}`,
      `• Ulichoomba, bado hakijalipwa: ${tzs(amountOrZero(reservedForRequests))}`,
    ].join('\n'),
  };
};

/** Truck owners can't see phone numbers in the app, so the answer refers them to the office. */
const tellWhoKnows: RecordQuestionHandler = async () => ({
  message: 'Hapa naona jina la dereva tu. Kwa namba za simu, uliza ofisi yetu.',
});

/**
 * The loader for papers takes only truck documents, while the list's own read adds those of
 * trailers. It also has no filter on active trucks or expiry, but still keeps just the newest
 * document of each type.
 */
export const OWNER_QUESTION_HANDLERS: OwnQuestionHandlers = {
  contacts: tellWhoKnows,
  trucks: createListQuestionHandler(ownedTrucks),
  trips: createListQuestionHandler(ownedTrucks),
  drivers: createListQuestionHandler(ownedTrucks),
  papers: createOwnQuestionHandler(papers, 'Hati za magari yako', async (token) =>
    buildCurrentDocuments(token, await loadAllTruckDocuments(token)),
  ),
  expenses: createListQuestionHandler(earnedBy('Gharama za magari yako', costOf)),
  invoices: createListQuestionHandler(earnedBy('Mapato ya magari yako', ({ income }) => income)),
  result: createListQuestionHandler(earnedBy('Faida ya magari yako', profitOf)),
  payRequests: createListQuestionHandler(ownedRequests),
  ownerPosition: tellOwnBalance,
  ownerBalances: tellOwnBalance,
};
