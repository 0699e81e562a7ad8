import { COST_WORDS } from '@/assistant/answers/records/costs-invoices/expenses';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { readModuleRows } from '../../exports/moduleRows';
import { withCountries } from '../logistics/places';
import { tzs } from '../reading/answerTexts';
import { loadOpenRoutes, readList } from '../reading/companyLists';
import { isToday } from '../reading/days';
import { normPlate } from '../reading/plates';
import { inCurrency, inShillings, type RecordList } from './recordList';

const dayIn = (row: JsonRecord) => fieldText(row.date).slice(0, 10);

/** Money that moved from one supplier to another. */
export const supplierTransfers: RecordList<JsonRecord> = {
  title: 'Balance transfers',
  moduleId: 'bank-transfers',
  read: (token) => readList('/balance-transfer', token),
  of: {
    supplier: (row) => [
      fieldText(row.from_supplier_name),
      fieldText(row.to_supplier_name),
      fieldText(row.from_supplier_id),
      fieldText(row.to_supplier_id),
    ],
  },
  sidesOf: (row) => ({ from: [fieldText(row.from_supplier_name)], to: [fieldText(row.to_supplier_name)] }),
  dayOf: dayIn,
  moneyOf: ({ amount }) => inShillings(readableAmount(amount)),
  lineOf: (row) =>
    `${dayIn(row)} · ${fieldText(row.from_supplier_name)} → ${fieldText(row.to_supplier_name)} · ${tzs(readableAmount(row.amount))}`,
  cellsOf: (row) => row,
};

const spentOn = (row: JsonRecord) => fieldText(row.expense_date).slice(0, 10);

/** What owners of trucks took for themselves. */
export const personalExpenses: RecordList<JsonRecord> = {
  title: 'Personal expenses',
  fields: {
    owners: { called: 'mmiliki', by: ['who'], of: (row) => fieldText(row.owner_name) },
    details: { called: '', of: (row) => fieldText(row.expense_name) },
    when: { called: '', of: spentOn },
  },
  moduleId: 'personal-expenses',
  read: (token) => readModuleRows(token, { moduleId: 'personal-expenses' }),
  of: {
    owner: (row) => [fieldText(row.owner_name), fieldText(row.owner_id)],
    kind: (row) => [fieldText(row.expense_name)],
  },
  dayOf: spentOn,
  moneyOf: (row) => inCurrency(readableAmount(row.amount), fieldText(row.currency)),
  inDollars: true,
  lineOf: (row) =>
    `${spentOn(row)} · ${fieldText(row.owner_name)} · ${fieldText(row.expense_name)} · ${formatMoneyWhole(readableAmount(row.amount), fieldText(row.currency) || 'TZS')}`,
  cellsOf: (row) => row,
};

const earnedOn = (row: JsonRecord) => fieldText(row.revenue_date ?? row.date).slice(0, 10);

/** What owners have brought in beside their trucks. */
export const personalRevenues: RecordList<JsonRecord> = {
  title: 'Personal revenue',
  moduleId: 'personal-revenues',
  read: (token) => readModuleRows(token, { moduleId: 'personal-revenues' }),
  of: { owner: (row) => [fieldText(row.owner_name), fieldText(row.owner_id)] },
  dayOf: earnedOn,
  moneyOf: (row) => inCurrency(readableAmount(row.amount), fieldText(row.currency)),
  inDollars: true,
  lineOf: (row) =>
    joinFilled(
      [
        earnedOn(row),
        fieldText(row.owner_name),
        fieldText(row.description) || fieldText(row.revenue_name),
        formatMoneyWhole(readableAmount(row.amount), fieldText(row.currency) || 'TZS'),
      ],
      ' · ',
    ),
  cellsOf: (row) => row,
};

const sharedOn = ({ capturedAt }: JsonRecord) => fieldText(capturedAt).slice(0, 10);
const placeShared = ({ placeName, landmark }: JsonRecord) => fieldText(placeName) || fieldText(landmark);

/** Where drivers were when they sent their place. */
export const locationShares: RecordList<JsonRecord> = {
  title: 'Location walizotuma madereva',
  fields: {
    where: { called: '', of: placeShared },
    when: { called: '', of: ({ capturedAt }) => fieldText(capturedAt).slice(0, 16).replace('T', ' ') },
  },
  moduleId: 'fleet-maintenance',
  read: (token) => readList('/trips/location-shares', token),
  of: {
    driver: ({ driverName }) => [fieldText(driverName)],
    truck: ({ truckPlate }) => [fieldText(truckPlate)],
  },
  dayOf: sharedOn,
  lineOf: (row) =>
    joinFilled(
      [
        fieldText(row.capturedAt).slice(0, 16).replace('T', ' '),
        fieldText(row.truckPlate),
        fieldText(row.driverName),
        placeShared(row),
        `safari ${fieldText(row.tripNumber)}`,
      ],
      ' · ',
    ),
  cellsOf: ({ capturedAt, truckPlate, driverName, tripNumber, placeName, landmark }) => ({
    time: capturedAt,
    truck: truckPlate,
    driver_name: driverName,
    trip: tripNumber,
    place: placeName,
    landmark,
  }),
};

const whatBroke = (row: JsonRecord) => `${fieldText(row.categoryLabel)}: ${fieldText(row.description)}`;
const whoMends = ({ assigneeName }: JsonRecord) => fieldText(assigneeName) || 'bado hakuna';
const brokeOn = ({ createdAt }: JsonRecord) => fieldText(createdAt).slice(0, 10);

/** What drivers have reported as broken. */
export const breakdowns: RecordList<JsonRecord> = {
  title: 'Ubovu ulioripotiwa',
  fields: {
    details: { called: '', of: whatBroke },
    trucks: { called: 'lori', of: ({ truckPlate }) => fieldText(truckPlate) },
    drivers: { called: 'dereva', of: ({ driverName }) => fieldText(driverName) },
    who: {
      called: 'anayeshughulikia',
      by: ['assigned'],
      of: whoMends,
    },
    where: {
      called: 'ilipoharibika',
      of: ({ location }) => (isJsonRecord(location) ? fieldText(location.headline) : ''),
    },
    when: { called: '', of: brokeOn },
  },
  none: 'hakuna kwenye orodha unayoiona wewe',
  moduleId: 'fleet-maintenance',
  async read(token, { names }) {
    const faults = await readList('/fleet/faults', token);
    // "Gari limeharibika Iringa": it stands where its trip is.
    if (!names.some(({ kind }) => isPlace(kind))) return faults;
    const routes = await loadOpenRoutes(token);
    return faults.map((fault) => {
      const plate = normPlate(fieldText(fault.truckPlate));
      return { ...fault, standsAt: routes.find((route) => route.plate === plate)?.position ?? '' };
    });
  },
  // "Kuna breakdown leo?" asks what isn't mended by now, whenever it broke.
  meant: (asked) => (isToday(asked.period) ? { ...asked, period: undefined, says: [...asked.says, 'isOpen'] } : asked),
  only: [
    { isOpen: ['ambao haujamalizika', ({ status }) => !/closed|resolved|done/.test(fieldText(status))] },
    { tyres: ['wa matairi', ({ categoryLabel }) => COST_WORDS.tyres[1].test(fieldText(categoryLabel))] },
  ],
  of: {
    truck: ({ truckPlate }) => [fieldText(truckPlate)],
    driver: ({ driverName }) => [fieldText(driverName)],
    number: ({ reference }) => [fieldText(reference)],
    place: ({ standsAt }) => withCountries([fieldText(standsAt)]),
  },
  ofShown: { enteredBy: { called: 'aliripoti', of: ({ driverName }) => fieldText(driverName) } },
  dayOf: brokeOn,
  lineOf: (row) =>
    `${brokeOn(row)} · ${fieldText(row.truckPlate)} · ${fieldText(row.driverName)} · ${whatBroke(row)} · ${fieldText(row.status)} · anayeshughulikia ${whoMends(row)}`,
  cellsOf: ({ truckPlate, driverName, categoryLabel, description, status, createdAt }) => ({
    date: fieldText(createdAt).slice(0, 10),
    truck: truckPlate,
    driver_name: driverName,
    kind: categoryLabel,
    description,
    status,
  }),
};
