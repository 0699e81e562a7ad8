import { COST_TYPES } from '../../answers/records/expenses';
import { eachWay, type Row } from '../requestRow';
import { howStands, leftUs, ON_THE_ROAD } from './rowAnswers';

/** What the road costs and brings in. */
export const ROAD_ROWS: readonly Row[] = [
  ...eachWay('moves', ['expenses'], 'expenses', { names: ['bank'], about: 'name', answer: leftUs }),
  ...eachWay('expenses', ['expenses', 'atBorder paidOut', 'atBorder amount'], 'trips paidOut where goingTo comingFrom'),
  ...eachWay(
    'expenses',
    COST_TYPES.filter((type) => type !== 'atBorder'),
    'expenses paidOut trips where goingTo comingFrom',
    { names: ['company', 'supplier'] },
  ),

  // Two questions about one customer have one answer.
  {
    needs: 'trips owed',
    heeds: 'isOpen money underWay debt',
    names: ['customer'],
    about: 'name',
    answer: howStands,
  },
  { needs: 'trips noInvoice', answer: () => ({ kind: 'list_routes_without_invoice' }) },
  ...eachWay('unbilled', ['trips noInvoice']),
  ...eachWay('trips', ['trips'], ON_THE_ROAD),

  ...eachWay('result', ['profit', 'loss', 'income expenses'], 'profit loss income expenses or goingTo comingFrom'),
  ...eachWay('invoices', ['income'], 'invoices made'),
  // "Mteja wetu mkubwa ni nani?"
  ...eachWay('invoices', ['customers most', 'customers least'], 'each', { names: ['company'] }),
];
