/*
 * Describes trailers as a record list: where the rows are loaded, which words filter them, which
 * names find them and how one is told. Rows stay raw JSON, and their values are read as text when
 * needed.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { loadApiRows } from '../reading/companyLists';
import type { RecordList } from './recordList';

/**
 * An empty result means no truck: answers then say "hakuna", and both filters below keep the row.
 */
const truckOf = ({ assigned_truck }: JsonRecord) => fieldText(assigned_truck);

export const trailers: RecordList<JsonRecord> = {
  title: 'Trailer',
  fields: {
    trucks: { called: 'lori', of: (row) => truckOf(row) || 'hakuna' },
    owners: { called: 'mmiliki', of: (row) => fieldText(row.owner_name) },
    companies: { called: 'kampuni', of: (row) => fieldText(row.registration_name) },
    kinds: { called: 'aina', of: (row) => fieldText(row.trailer_model) },
  },
  moduleId: 'trailers',
  read: (token) => loadApiRows('/trailers', token),
  only: [{ noTruck: ['bila lori', (row) => !truckOf(row)], free: ['bila lori', (row) => !truckOf(row)] }],
  of: {
    // Either plate finds the trailer, its own or that of its truck.
    truck: (row) => [truckOf(row), fieldText(row.registration_number)],
    owner: (row) => [fieldText(row.owner_name), fieldText(row.owner_id)],
    company: (row) => [fieldText(row.registration_name)],
  },
  lineOf: (row) =>
    `${fieldText(row.registration_number)} · lori ${truckOf(row) || 'hakuna'} · ${fieldText(row.trailer_model)} · ${fieldText(row.owner_name)}`,
  cellsOf: (row) => row,
};
