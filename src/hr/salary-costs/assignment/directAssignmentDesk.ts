/*
 * Holds the state and actions for assigning one employee directly to a truck. The desk loads the
 * truck options and the employee's present assignments into its store, and summary and save both
 * read the chosen truck, role and dates from there. Save goes through storeOnce, which is handed a
 * way to read the assignments again and a way to pick out rows like the one sent. The present
 * assignments therefore have to be loaded before anything is sent.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { inWords, readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { storeOnce } from '@/core/http/storeOnce';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { allocationChangeSummary } from '@/hr/employees/allocation/pendingAllocation';
import type { PendingDirectAssignment } from '@/hr/shell/hrPanelProps';
import type { HrMessage } from '@/hr/shell/hrShell';
import { truckPickOption } from '@/hr/shell/truckPickOption';
import type { Choice } from '@/ui/typeahead/pickedChoice';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { firstOfMonth } from '../groups/groupEntries';

/**
 * Dates stay as text, because save matches them against what was sent by plain equality.
 */
interface DirectTruckAssignment {
  readonly id: string;
  readonly registration: string;
  readonly effectiveFrom: string;
  /** Empty while it has no end. */
  readonly effectiveTo: string;
}

interface Assignments {
  /**
   * Assignments that have an end date are kept here, while groups with one are dropped.
   */
  readonly directs: readonly DirectTruckAssignment[];
  /** Names of the groups that the employee is in now. */
  readonly groups: readonly string[];
}

export interface DirectAssignmentState {
  readonly trucks: Loaded<readonly TypeaheadOption[]>;
  /**
   * Stays at LOADING when the employee id is blank, since no reading is set up then.
   */
  readonly assignments: Loaded<Assignments>;
  readonly truck: Choice;
  readonly role: PendingDirectAssignment['role'];
  readonly effectiveFrom: string;
  readonly effectiveTo: string;
}

export interface DirectAssignmentDesk extends Desk<DirectAssignmentState> {
  /** What would change, in words. */
  summary(): string;
  /**
   * Sends what the store holds at the time of the press, so it takes no arguments.
   */
  save(): Promise<boolean>;
}

const PATH = '/hr/direct-truck-assignments';

/**
 * The job title only chooses the starting role; the role in the state is what gets sent.
 */
export function createDirectAssignmentDesk(
  token: string,
  employeeId: string,
  jobTitle: string,
  onMessage: HrMessage,
): DirectAssignmentDesk {
  // The whole word "helper" in any letter case starts the role as Helper, and every other title
  // starts as Driver. "Truck Helper" gives Helper, but "Helpers" gives Driver, because the word
  // has to end after the r.
  const first: DirectAssignmentState = {
    trucks: LOADING,
    assignments: LOADING,
    truck: { id: '', label: '' },
    role: /\bhelper\b/i.test(jobTitle) ? 'Helper' : 'Driver',
    effectiveFrom: firstOfMonth(),
    effectiveTo: '',
  };
  const desk = createDesk(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState } = desk.store;
  readInto<DirectAssignmentState, 'trucks'>(desk, 'trucks', {
    of: ['/hr/allocation/trucks'],
    // A row that truckPickOption gives no option for becomes an empty array, which flatMap drops
    // from the list.
    ask: async () =>
      recordsIn(await fetchAuthedResource('/hr/allocation/trucks', token)).flatMap((row) => truckPickOption(row) ?? []),
  });
  // Null without an employee id, as there is nobody to ask about. Two paths are listed because one
  // reply carries both the direct assignments and the groups.
  const readAssignments = employeeId
    ? readInto<DirectAssignmentState, 'assignments'>(desk, 'assignments', {
        of: [PATH, '/hr/salary-cost-groups'],
        async ask() {
          const query = new URLSearchParams({ hr_employee_id: employeeId });
          return readAssignmentsOf(
            await inWords(
              fetchAuthedResource(`${PATH}?${query}`, token),
              'Could not open this employee’s truck assignments.',
            ),
          );
        },
      })
    : null;

  // Turns a reading that didn't end as ready into a throw, so that the caller stops. Without an
  // employee id there is no reading at all, and this throws as well.
  async function readAgain(): Promise<void> {
    const now = await readAssignments?.();
    if (now?.status !== 'ready') throw new Error(now?.message);
  }

  return {
    ...desk,
    // Each present assignment is put as its registration and start date, and several are joined
    // with commas. A blank registration reads as "Truck". No assignments and assignments not
    // loaded yet both give an empty text.
    summary() {
      const { assignments, role, truck, effectiveFrom } = getState();
      const before = assignments.value?.directs.map(
        ({ registration, effectiveFrom: from }) => `${registration || 'Truck'} ${from}`,
      );
      return allocationChangeSummary(before?.join(', ') ?? '', `${role} on ${truck.label}`, effectiveFrom);
    },
    save: () =>
      desk.press(
        'save',
        async () => {
          // Taken once, before the first wait, so an edit made during the save can't mix into the
          // request or its messages.
          const { truck, role, effectiveFrom, effectiveTo, assignments } = getState();
          // What is there already must be known, or a lost answer couldn't be told from it.
          if (assignments.status !== 'ready') await readAgain();
          // A blank end date is sent as null. The form text names the employee and not the truck,
          // so a second try with another truck or date still carries the same form.
          const end = await storeOnce(
            token,
            {
              path: PATH,
              content: {
                hr_employee_id: employeeId,
                truck_id: truck.id,
                role,
                effective_from: effectiveFrom,
                effective_to: effectiveTo.trim() || null,
              },
              form: `truck of ${employeeId}`,
              title: `${role} on ${truck.label}`,
            },
            {
              // Reads the store afresh on each call, since readAgain may have replaced the rows
              // after the press.
              alike: (sent) => {
                const { trucks, assignments: now } = getState();
                // The request holds a truck id but the stored rows hold a registration, so the id
                // is translated through the truck options. If the truck isn't among them, the
                // plate is undefined and no row matches.
                const plate = trucks.value?.find(({ id }) => String(id) === sent.truck_id)?.label;
                // Registration, start and end must all agree. The role isn't compared, because the
                // rows read here don't carry it.
                return (now.value?.directs ?? []).filter(
                  (direct) =>
                    direct.registration === plate &&
                    direct.effectiveFrom === sent.effective_from &&
                    direct.effectiveTo === fieldText(sent.effective_to),
                );
              },
              idOf: ({ id }) => id,
              readAgain,
            },
          );
          // A row was found, but it differs from what this press sent. Throwing keeps the success
          // text from being returned and tells the user to look at that row first.
          if (end.status === 'found' && !end.isAsSent) {
            throw new Error(
              `An earlier assignment${end.row ? ` to ${end.row.registration}` : ''} was saved, when no answer came. Look at it before you save another one.`,
            );
          }
          return `Direct assignment saved for ${truck.label}. No expense or salary payment was created.`;
        },
        'Could not save this direct truck assignment. The truck and dates you entered were kept.',
      ),
  };
}

/**
 * A reply that isn't a record gives two empty lists and no error. A group counts as current when
 * its effectiveTo is blank.
 */
function readAssignmentsOf(reply: unknown): Assignments {
  const { directs, groups } = isJsonRecord(reply) ? reply : { directs: [], groups: [] };
  return {
    directs: recordsIn(directs).map((row) => ({
      id: fieldText(row.id),
      registration: fieldText(row.registration),
      effectiveFrom: fieldText(row.effectiveFrom),
      effectiveTo: fieldText(row.effectiveTo),
    })),
    groups: recordsIn(groups)
      .filter(({ effectiveTo }) => !fieldText(effectiveTo))
      .map(({ groupName }) => fieldText(groupName)),
  };
}
