/*
 * Fetches the cards of the allocation board, the cargo jobs and the fitted tyres, and tells the
 * answering code how to read one raw JSON row of each. In each list, `read` loads the rows anew
 * with the caller's token, and the other functions take one such row and give names, sums, a line
 * of text or table cells. The small helpers are shared between those functions, so that a price,
 * unit or route reads the same wherever it is told. Nothing is kept between two questions.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';

import { withCountries } from '../logistics/places';
import { sumOf } from '../reading/answerTexts';
import { buildCurrencyAmount, type RecordList } from './recordList';

/**
 * Makes the test that stands second in each pair of `only`. The lane must match exactly, so a card
 * without a lane is in none of these states.
 */
const isIn = (lane: string) => (card: JsonRecord) => card.lane === lane;
/**
 * This pair stands under both `free` and `noCustomer` below, so that either word picks the same
 * cards. howTheyStand takes the first part as the wording and the second as the test.
 */
const TO_ALLOCATE = ['zinazosubiri kupangiwa', isIn('waiting_allocation')] as const;
const TO_LOAD = ['zinazosubiri kupakia', isIn('waiting_loading')] as const;
const roadOf = ({ pickup, destination }: JsonRecord) => joinFilled([fieldText(pickup), fieldText(destination)], ' → ');
const ofCard = (field: string) => (card: JsonRecord) => fieldText(card[field]);

/** The allocation board, on which free trucks are assigned to loads. */
export const allocationBoardRecords: RecordList<JsonRecord> = {
  title: 'Allocation board',
  fields: {
    customers: { called: 'mteja', of: ofCard('customerName') },
    where: { called: '', of: roadOf },
    report: { called: '', of: ofCard('statusLabel') },
  },
  moduleId: 'truck-allocation-board',
  // A reply that is no JSON object counts as a board without cards, while a rejected request is
  // passed on to the caller.
  async read(token) {
    const reply = await fetchAuthedResource('/trucks/allocation-board', token, { priority: true });
    return isJsonRecord(reply) ? readRecords(reply.cards) : [];
  },
  only: [
    {
      free: TO_ALLOCATE,
      noCustomer: TO_ALLOCATE,
      waiting: TO_LOAD,
      loading: TO_LOAD,
      loaded: ['zilizopakia', isIn('loaded')],
      underWay: ['zilizo kazini', isIn('in_service')],
    },
  ],
  of: {
    truck: (card) => [fieldText(card.plate)],
    // The name must come before the id, because peopleTold takes them by position when it notes
    // whom an answer has named.
    customer: (card) => [fieldText(card.customerName), fieldText(card.customerId)],
    origin: (card) => withCountries([fieldText(card.pickup)]),
    destination: (card) => withCountries([fieldText(card.destination)]),
    state: (card) => [fieldText(card.statusLabel)],
  },
  // Only a question of at most one word is summed up by state: `['free']` gives `['state']`, while
  // `['free', 'where']` gives no subject to sum by.
  sums: ({ says }) => (says.length > 1 ? [] : ['state']),
  lineOf: (card) =>
    joinFilled([fieldText(card.plate), fieldText(card.customerName), roadOf(card), fieldText(card.statusLabel)], ' · '),
  cellsOf: (card) => ({
    truck: card.plate,
    customer_name: card.customerName,
    pickup: card.pickup,
    destination: card.destination,
    status: card.statusLabel,
  }),
};

/**
 * Both fallbacks are for text and sums only: the cells of a job below keep its unit and currency
 * as they came.
 */
const unitOf = ({ unit }: JsonRecord) => fieldText(unit) || 't';
const currencyOf = ({ currency }: JsonRecord) => fieldText(currency) || 'TZS';
/**
 * A job's price is the sum of its charges: two charges of 300 and 200 make 500. The text, the
 * sums, the rate and the table cell all start from this figure.
 */
const priceOf = ({ charges }: JsonRecord) => sumOf(readRecords(charges), ({ amount }) => amountOrZero(amount));
const priceText = (job: JsonRecord) => formatMoneyWhole(priceOf(job), currencyOf(job));
/**
 * Serves the whole quantity as well as what remains, so both are told in the job's own unit.
 */
const sizeText = (amount: unknown, job: JsonRecord) => `${amountOrZero(amount)} ${unitOf(job)}`;

/**
 * The rate is the whole price by the whole quantity, not by what remains: a price of 1000 for 40
 * units gives 25 for one. A quantity of zero would divide by zero, so it gives empty text, which
 * ofFields then tells as not written down.
 */
function rateText(job: JsonRecord): string {
  const quantity = amountOrZero(job.quantity);
  return quantity > 0 ? `${formatMoneyWhole(priceOf(job) / quantity, currencyOf(job))} kwa ${unitOf(job)}` : '';
}

/** Loads whose total quantity and price were agreed with a customer. */
export const cargoJobs: RecordList<JsonRecord> = {
  title: 'Cargo jobs',
  fields: {
    balance: {
      called: 'zimebaki',
      // What remains is read from the job as it was sent and isn't worked out here from the
      // quantity.
      of: (job) => sizeText(job.remainingQuantity, job),
    },
    amount: { called: 'bei', of: priceText },
    perUnit: { called: '', of: rateText },
    customers: { called: 'mteja', of: ({ customerName }) => fieldText(customerName) },
    where: { called: '', of: roadOf },
  },
  moduleId: 'cargo-jobs',
  async read(token) {
    const reply = await fetchAuthedResource('/cargo-jobs', token, { priority: true });
    return isJsonRecord(reply) ? readRecords(reply.jobs) : [];
  },
  of: {
    customer: (job) => [fieldText(job.customerName)],
    company: (job) => [fieldText(job.contractingRegistrationName)],
    // As this list has a `moneyOf`, labelsOf calls a job by its number if that starts with two
    // capitals and a hyphen, like AB-12. Other jobs go by a name such as the customer's.
    number: (job) => [fieldText(job.jobNumber)],
    // Holds both ends of the route, while `origin` and `destination` below hold one each.
    place: (job) => withCountries([fieldText(job.pickup), fieldText(job.destination)]),
    origin: (job) => withCountries([fieldText(job.pickup)]),
    destination: (job) => withCountries([fieldText(job.destination)]),
  },
  // Uses the same price and fallback currency as priceText, so a sum agrees with the single jobs
  // above it.
  moneyOf: (job) => buildCurrencyAmount(priceOf(job), currencyOf(job)),
  inDollars: true,
  lineOf: (job) =>
    joinFilled(
      [
        fieldText(job.jobNumber),
        fieldText(job.customerName),
        fieldText(job.cargo),
        roadOf(job),
        `${sizeText(job.quantity, job)}, zimebaki ${sizeText(job.remainingQuantity, job)}`,
        priceText(job),
        rateText(job),
      ],
      ' · ',
    ),
  cellsOf: (job) => ({
    job: job.jobNumber,
    customer_name: job.customerName,
    cargo: job.cargo,
    pickup: job.pickup,
    destination: job.destination,
    quantity: job.quantity,
    remaining: job.remainingQuantity,
    unit: job.unit,
    amount: priceOf(job),
    currency: job.currency,
  }),
};

/** Tyres that are fitted to trucks and trailers. */
export const fittedTyres: RecordList<JsonRecord> = {
  title: 'Matairi',
  fields: {
    where: { called: '', of: ({ position }) => fieldText(position) },
    report: { called: 'hali', of: ({ condition }) => codeToWords(fieldText(condition)) },
  },
  moduleId: 'fleet-maintenance',
  // Here the reply itself is handed to readRecords, unlike the two lists above, whose rows lie
  // inside an object.
  async read(token) {
    const rows = readRecords(await fetchAuthedResource('/fleet/tyres', token, { priority: true }));
    // Tyres with any other status are dropped at once, so no later count or line has to check for
    // them.
    return rows.filter(({ status }) => status === 'fitted');
  },
  only: [{ began: ['mapya', ({ condition }) => /new/i.test(fieldText(condition))] }],
  of: {
    truck: ({ vehicleNumber }) => [fieldText(vehicleNumber)],
    // The condition serves as the kind, in the same words as the `report` field tells it.
    kind: ({ condition }) => [codeToWords(fieldText(condition))],
    // Without a `moneyOf` in this list, labelsOf passes over the number and calls a tyre by its
    // truck or its condition.
    number: ({ identifier }) => [fieldText(identifier)],
  },
  lineOf: ({ vehicleNumber, position, identifier, brand, size, condition }) =>
    joinFilled(
      [vehicleNumber, position, identifier, brand, size, codeToWords(fieldText(condition))].map(fieldText),
      ' · ',
    ),
  // The condition stays the raw code here, while the line above tells it in words.
  cellsOf: ({ vehicleNumber, position, identifier, brand, size, condition }) => ({
    truck: vehicleNumber,
    position,
    identifier,
    brand,
    size,
    condition,
  }),
};
