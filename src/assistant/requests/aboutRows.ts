import { businessDay } from '@/core/time/businessTime';
import { COST_TYPES } from '../answers/records/expenses';
import { PAPER_TYPES } from '../answers/records/papers';
import type { recordLists } from '../answers/records/tellRecords';
import { type AskedFor, eachWay, type Row, SENT, tellOrSend } from './requestRow';

interface AboutList {
  readonly topic: keyof typeof recordLists;
  /** Any of these says that the question is about the list. */
  readonly about: readonly string[];
  /** They go without saying beside it, or its lines tell them: none of them chooses other records. */
  readonly saysNothing: string;
  readonly more?: Partial<Row>;
}

const WHOM = 'open drivers staff customers suppliers owners trucks companies contact details';

/** "Mafuta tumenunua wapi?" asks from whom. */
const boughtFrom = (asked: AskedFor) =>
  tellOrSend('expenses')({
    ...asked,
    says: asked.says.map((said) => (said === 'where' ? 'suppliers' : said)),
  });

/** What a question is about, in this order, where no row above knows it more closely. */
const LISTS: readonly AboutList[] = [
  {
    topic: 'leave',
    about: ['leave'],
    saysNothing: `requests when returning began waiting joined howLong ${WHOM}`,
    // The server tells it of one employee at a time.
    more: { about: 'name' },
  },
  { topic: 'loans', about: ['loans'], saysNothing: `money took balance requests paid ${WHOM}` },
  {
    topic: 'dieselRequests',
    about: ['requests diesel', 'orders diesel'],
    saysNothing: `requests orders began amount when ${WHOM}`,
  },
  {
    topic: 'payRequests',
    about: ['requests', 'advance'],
    saysNothing: `requests payments money expenses salaries advance took began when standing where ${WHOM}`,
  },
  {
    topic: 'breakdowns',
    about: ['broken'],
    saysNothing: `began when repair underWay isOpen where ${WHOM}`,
    // Where one truck is now, its position tells.
    more: {
      answer: (asked) => (asked.plate && asked.says.includes('where') ? null : tellOrSend('breakdowns')(asked)),
    },
  },
  {
    topic: 'papers',
    about: [...PAPER_TYPES, 'papers'],
    saysNothing: `papers expiring balance howLong when broken last ${WHOM}`,
  },
  {
    topic: 'bills',
    about: ['rent', 'office'],
    saysNothing: `rent office paidOut expenses monthly months payments money balance ${WHOM}`,
  },
  { topic: 'stock', about: ['stock'], saysNothing: `balance tyres spares amount isOpen expenses ${WHOM}` },
  { topic: 'salaries', about: ['salaries'], saysNothing: `payments paidOut expenses money balance received ${WHOM}` },
  { topic: 'result', about: ['profit', 'loss'], saysNothing: `profit loss income expenses made trips ${WHOM}` },
  {
    topic: 'expenses',
    about: ['expenses', ...COST_TYPES.filter((type) => type !== 'atBorder'), 'atBorder amount'],
    saysNothing: `expenses paidOut trips goingTo returning comingFrom arrived money made where took received ${WHOM}`,
    more: { answer: boughtFrom },
  },
  { topic: 'orders', about: ['orders'], saysNothing: `payments made paidOut expenses balance began ${WHOM}` },
  {
    topic: 'invoices',
    about: ['invoices', 'owed', 'debtors'],
    saysNothing: `invoices made began wentOut balance howLong money trips isOpen owed debt ${WHOM}`,
  },
  {
    topic: 'received',
    about: ['received'],
    saysNothing: `payments invoices money banks made ${WHOM}`,
  },
  {
    topic: 'moves',
    about: ['wentOut', 'received', 'movements', 'transfers'],
    saysNothing: `money where when banks payments made paidOut received goingTo comingFrom ${WHOM}`,
    more: { names: ['bank'], about: 'name' },
  },
  { topic: 'moves', about: ['payments banks', 'payments made'], saysNothing: `payments made money banks ${WHOM}` },
  {
    topic: 'trips',
    about: [
      'trucks wentOut',
      'trucks began',
      'trips',
      'underWay',
      'atBorder',
      'loading',
      'offloading',
      'loaded',
      'offloaded',
      'arrived',
      'returning',
      'late',
      'standing',
      'goingTo',
    ],
    saysNothing: `trips made took waiting howLong underWay where goingTo comingFrom standing open isOpen when ${WHOM}`,
  },
  {
    topic: 'trucks',
    about: ['trucks', 'noDriver', 'noTrailer', 'noTrip', 'free'],
    saysNothing: `trips where standing details began ${WHOM}`,
    // Which ones can be loaded, and where, is told elsewhere.
    more: { answer: (asked) => (asked.says.includes('free') && isOfAll(asked) ? null : tellOrSend('trucks')(asked)) },
  },
];

const isOfAll = ({ names, plate, period }: AskedFor) => names.length === 0 && !plate && !period;

/** A subject and nothing else says too little: others may know what is meant. */
const SUBJECT_ONLY = new Set<string>([...SENT, 'which', 'count', 'amount', 'details']);

function unlessBare(row: Row): Row {
  const saysMore = ({ says, names, plate, number, period, search, limit }: AskedFor) =>
    says.filter((said) => !SUBJECT_ONLY.has(said)).length > 1 ||
    names.length > 0 ||
    (period !== undefined && period.from !== businessDay()) ||
    [plate, number, search, limit].some((chosen) => chosen !== undefined);
  return { ...row, answer: (asked) => (saysMore(asked) ? row.answer(asked) : null) };
}

export const ABOUT_ROWS: readonly Row[] = [
  ...LISTS.flatMap(({ topic, about, saysNothing, more }) => eachWay(topic, about, saysNothing, more)).map(unlessBare),
  // "Withdraw zote za zaidi ya milioni kumi"
  // "Ilitoka lini?" of one truck
  ...eachWay('trips', ['wentOut', 'began', 'when'], 'where goingTo comingFrom arrived trips', { about: 'plate' }),
];
