/*
 * Flattens the documents in the HR employee workspace into one row per paper, with its holder,
 * type and end date, and tells how those rows are filtered, dated and written. If the question has
 * a plate, `staffOf` first narrows the employees to the people of that truck. End dates stay text,
 * and `isOver` compares them with the business day for both the filters and the wording.
 */
import { withDaysAhead } from '@/assistant/answers/records/trucks-trips/papers';
import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { codeWords } from '@/core/text/codeWords';
import { businessDay } from '@/core/time/businessTime';
import { type EmployeeWorkspaceRow, readWorkspaceRow } from '@/records/employees/workspaceRow';
import { readList } from '../../reading/companyLists';
import { normPlate } from '../../reading/plates';
import { loadStaff } from '../../reading/staffList';
import { readPersonOf } from '../../reading/truckOwners';
import type { RecordList } from '../recordList';
import { type OfStaff, ofStaff, personOf, STAFF_KINDS, staffCells } from './staffRows';

interface StaffPaper extends OfStaff {
  readonly type: string;
  /**
   * First ten characters of HR's expiry date. An empty text means that the paper has no end date.
   */
  readonly expires: string;
  /** The one that was asked for. */
  readonly truck?: string;
}

/** "Leseni ya dereva wa T 504 DWS": HR knows for some who drives it, of the others the truck tells the name. */
async function staffOf(plate: string, rows: readonly EmployeeWorkspaceRow[], token: string) {
  // Both plates go through `normPlate` before they are compared. One match here is enough to skip
  // the driver lookup.
  const own = rows.filter(({ directs }) => directs.some((truck) => normPlate(truck) === normPlate(plate)));
  if (own.length > 0) return own;
  const driverOf = await readPersonOf('driver', token, { says: ['drivers'], names: [] });
  // Uses just the first name found, and it must equal `fullName` exactly.
  const [driver] = driverOf(plate);
  return rows.filter(({ fullName }) => fullName === driver);
}

/**
 * A paper that ends today still runs. The check for an empty text is needed because '' sorts
 * before every date and would count as expired.
 */
const isOver = ({ expires }: StaffPaper) => expires !== '' && expires < businessDay();

const OVER = ['zilizoisha', isOver] as const;

const endOf = (paper: StaffPaper) =>
  paper.expires ? `${isOver(paper) ? 'iliisha' : 'inaisha'} ${paper.expires}` : 'haina mwisho';

/** Driving licences and contracts. */
export const staffPapers: RecordList<StaffPaper> = {
  // "Contract ya Grace inaisha lini?" is told with its day, whether it has one or not.
  meant(asked) {
    // With a person, truck or period, "expiring" is dropped, or its filter would hide papers that
    // have already ended.
    const isChosen = asked.names.length > 0 || asked.plate || asked.period;
    return withDaysAhead({
      ...asked,
      says: isChosen ? asked.says.filter((word) => word !== 'expiring') : asked.says,
    });
  },
  title: 'Hati za wafanyakazi',
  none: 'hakuna kwenye rekodi za HR',
  fields: { when: { called: '', by: ['expired', 'expiring'], of: endOf } },
  moduleId: 'hr',
  async read(token, { plate = '' }) {
    const [list, people] = await Promise.all([readList('/hr/employee-workspace', token), loadStaff(token)]);
    const rows = list.map(readWorkspaceRow);
    // An employee without documents adds no rows.
    return (plate ? await staffOf(plate, rows, token) : rows).flatMap(({ id, fullName, jobTitle, documents }) =>
      documents.map((paper) => ({
        truck: plate,
        person: personOf(people, id, fullName, jobTitle),
        type: codeWords(fieldText(paper.type)),
        expires: fieldText(paper.expiryDate).slice(0, 10),
      })),
    );
  },
  only: [
    STAFF_KINDS,
    {
      licences: ['za leseni', ({ type }) => /licen[cs]e/i.test(type)],
      contracts: ['za mikataba', ({ type }) => /contract/i.test(type)],
      passports: ['za pasipoti', ({ type }) => /passport/i.test(type)],
    },
    {
      expired: OVER,
      closed: OVER,
      expiring: ['zinazoisha', (paper) => paper.expires !== '' && !isOver(paper)],
    },
  ],
  of: { ...ofStaff, truck: ({ truck = '' }) => [truck] },
  dayOf: ({ expires }) => expires,
  isOldestFirst: true,
  lineOf: (paper) => joinFilled([paper.person.name, paper.person.job, paper.type, endOf(paper)], ' · '),
  // `expired_date` holds the end date of papers that still run, too.
  cellsOf: (paper) => ({ ...staffCells(paper), document: paper.type, expired_date: paper.expires }),
};
