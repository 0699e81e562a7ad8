/*
 * Describes four lists to the answering code: balance transfers between suppliers, the personal
 * expenses and revenues of truck owners, and reported breakdowns. `read` loads the raw rows, and
 * the other functions take one row and give its day, names, money, line of text and cells. Each
 * list has one helper for its day, used for `dayOf` and for the line alike, so that both tell the
 * same date.
 */
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { loadModuleRows } from '../../exports/moduleRows';
import { tzs } from '../reading/answerTexts';
import { loadApiRows } from '../reading/companyLists';
import { isToday } from '../reading/days';
import { COST_TYPE_FILTERS } from './expenses';
import { buildCurrencyAmount, buildShillingAmount, type RecordList } from './recordList';

/**
 * Cuts the text and doesn't convert it: "2026-08-20T21:30:00Z" gives "2026-08-20", with no shift
 * between time zones. A blank date stays blank.
 */
const dayIn = (row: JsonRecord) => fieldText(row.date).slice(0, 10);

/** Prepaid money that was moved from one supplier to another. */
export const supplierTransfers: RecordList<JsonRecord> = {
  title: 'Balance transfers',
  moduleId: 'bank-transfers',
  read: (token) => loadApiRows('/balance-transfer', token),
  of: {
    // Both suppliers are named, so a transfer can be found by either. The giving one must stay
    // first, because labelsOf and the like take the first entry as the row's name.
    supplier: (row) => [
      fieldText(row.from_supplier_name),
      fieldText(row.to_supplier_name),
      fieldText(row.from_supplier_id),
      fieldText(row.to_supplier_id),
    ],
  },
  // Keeps apart who gave and who received, which the flat list of names above doesn't tell.
  sidesOf: (row) => ({ from: [fieldText(row.from_supplier_name)], to: [fieldText(row.to_supplier_name)] }),
  dayOf: dayIn,
  // No currency is read from these rows: their amounts are taken as shillings, here and in the
  // line below.
  moneyOf: ({ amount }) => buildShillingAmount(amountOrZero(amount)),
  lineOf: (row) =>
    `${dayIn(row)} · ${fieldText(row.from_supplier_name)} → ${fieldText(row.to_supplier_name)} · ${tzs(amountOrZero(row.amount))}`,
  cellsOf: (row) => row,
};

/**
 * These rows carry their day in `expense_date`, so the helper for transfers can't serve them.
 */
const spentOn = (row: JsonRecord) => fieldText(row.expense_date).slice(0, 10);

/** Money that truck owners have spent on themselves. */
export const personalExpenses: RecordList<JsonRecord> = {
  title: 'Personal expenses',
  fields: {
    owners: { called: 'mmiliki', by: ['who'], of: (row) => fieldText(row.owner_name) },
    details: { called: '', of: (row) => fieldText(row.expense_name) },
    when: { called: '', of: spentOn },
  },
  moduleId: 'personal-expenses',
  read: (token) => loadModuleRows(token, { moduleId: 'personal-expenses' }),
  of: {
    // Name first, then id, as peopleTold reads them by position. The field `owners` also answers
    // to "who", so "whose are they?" is told with this name.
    owner: (row) => [fieldText(row.owner_name), fieldText(row.owner_id)],
    kind: (row) => [fieldText(row.expense_name)],
  },
  dayOf: spentOn,
  // The currency is handed over as it was written, even if blank. Only the text of the line below
  // puts TZS in its place.
  moneyOf: (row) => buildCurrencyAmount(amountOrZero(row.amount), fieldText(row.currency)),
  inDollars: true,
  lineOf: (row) =>
    `${spentOn(row)} · ${fieldText(row.owner_name)} · ${fieldText(row.expense_name)} · ${formatMoneyWhole(amountOrZero(row.amount), fieldText(row.currency) || 'TZS')}`,
  cellsOf: (row) => row,
};

/**
 * `date` steps in only if `revenue_date` is null or absent. An empty text there is kept and gives
 * an empty day.
 */
const earnedOn = (row: JsonRecord) => fieldText(row.revenue_date ?? row.date).slice(0, 10);

/** Income of truck owners that doesn't come from their trucks. */
export const personalRevenues: RecordList<JsonRecord> = {
  title: 'Personal revenue',
  moduleId: 'personal-revenues',
  read: (token) => loadModuleRows(token, { moduleId: 'personal-revenues' }),
  of: { owner: (row) => [fieldText(row.owner_name), fieldText(row.owner_id)] },
  dayOf: earnedOn,
  moneyOf: (row) => buildCurrencyAmount(amountOrZero(row.amount), fieldText(row.currency)),
  inDollars: true,
  // A blank description gives way to the name of the revenue, so the line still says what the
  // money was.
  lineOf: (row) =>
    joinFilled(
      [
        earnedOn(row),
        fieldText(row.owner_name),
        fieldText(row.description) || fieldText(row.revenue_name),
        formatMoneyWhole(amountOrZero(row.amount), fieldText(row.currency) || 'TZS'),
      ],
      ' · ',
    ),
  cellsOf: (row) => row,
};

/**
 * Puts the category before the description, for the `details` field and the line alike.
 */
const whatBroke = (row: JsonRecord) => `${fieldText(row.categoryLabel)}: ${fieldText(row.description)}`;
const brokeOn = ({ createdAt }: JsonRecord) => fieldText(createdAt).slice(0, 10);

/**
 * Breakdowns have no money, so they are counted and listed but never summed up. A breakdown is
 * open unless its status contains "closed", "resolved" or "done" in small letters, so one with a
 * blank status counts as open. `meant` relies on this: it swaps the period "today" for the word
 * `isOpen`, which picks by that test.
 */
export const breakdowns: RecordList<JsonRecord> = {
  title: 'Ubovu ulioripotiwa',
  fields: {
    details: { called: '', of: whatBroke },
    trucks: { called: 'lori', of: ({ truckPlate }) => fieldText(truckPlate) },
    drivers: { called: 'dereva', of: ({ driverName }) => fieldText(driverName) },
    who: {
      called: 'anayeshughulikia',
      // As the list has its own `who` field, "who" asks for the person dealing with the fault, and
      // subjectAsked doesn't fall back on the driver. The fallback text says that nobody has it
      // yet, where an empty one would be told as not written down.
      of: ({ assigneeName }) => fieldText(assigneeName) || 'bado hakuna',
    },
    where: {
      called: 'ilipoharibika',
      // The place is an object of its own, and only its headline is told. Anything else in
      // `location` gives empty text.
      of: ({ location }) => (isJsonRecord(location) ? fieldText(location.headline) : ''),
    },
    when: { called: '', of: brokeOn },
  },
  none: 'hakuna kwenye orodha unayoiona wewe',
  moduleId: 'fleet-maintenance',
  read: (token) => loadApiRows('/fleet/faults', token),
  // "Kuna breakdown leo?" (are there breakdowns today?) asks what is still broken, even if it was reported earlier.
  meant: (asked) => (isToday(asked.period) ? { ...asked, period: undefined, says: [...asked.says, 'isOpen'] } : asked),
  only: [
    { isOpen: ['ambao haujamalizika', ({ status }) => !/closed|resolved|done/.test(fieldText(status))] },
    { tyres: ['wa matairi', ({ categoryLabel }) => COST_TYPE_FILTERS.tyres[1].test(fieldText(categoryLabel))] },
  ],
  of: {
    truck: ({ truckPlate }) => [fieldText(truckPlate)],
    driver: ({ driverName }) => [fieldText(driverName)],
    // Not used as a label by labelsOf, which looks at numbers only in lists with a `moneyOf`.
    number: ({ reference }) => [fieldText(reference)],
  },
  dayOf: brokeOn,
  lineOf: (row) =>
    `${brokeOn(row)} · ${fieldText(row.truckPlate)} · ${fieldText(row.driverName)} · ${whatBroke(row)} · ${fieldText(row.status)}`,
  // Picks and renames a few fields, where the three lists above pass on the whole row. The date is
  // cut to the day, as in brokeOn.
  cellsOf: ({ truckPlate, driverName, categoryLabel, description, status, createdAt }) => ({
    date: fieldText(createdAt).slice(0, 10),
    truck: truckPlate,
    driver_name: driverName,
    kind: categoryLabel,
    description,
    status,
  }),
};
