/*
 * Holds the state and actions for charging part of an employee's cost to a truck owner. The owners
 * and the employee's stored lines load into the store, proposeSalary fills blank amounts, and save
 * sends a pending allocation that its caller has built. Save goes through storeOnce, which
 * compares the request with the stored lines by owner name and amount. Those lines therefore have
 * to be loaded before the request goes out.
 */
import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { storeOnce } from '@/core/http/storeOnce';
import { isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { componentId } from '@/hr/employees/allocation/pendingAllocation';
import type { PendingOwnerAllocation } from '@/hr/shell/hrPanelProps';
import type { HrMessage } from '@/hr/shell/hrShell';
import { type OwnerPersonalLine, readWorkspaceRow } from '@/records/employees/workspaceRow';
import { controlMonth } from '@/records/payroll/controlMonth';

import { type AllocationOwner, type OwnerEntries, readOwners } from './ownerAllocation';

interface OwnerAllocationState {
  readonly owners: Loaded<readonly AllocationOwner[]>;
  /** What owners bear of this employee already. */
  readonly stored: Loaded<readonly OwnerPersonalLine[]>;
  /**
   * Kept as typed text; save doesn't read it but takes numbers from the pending value.
   */
  readonly entries: OwnerEntries;
}

export interface OwnerAllocationDesk extends Desk<OwnerAllocationState> {
  change(part: Partial<OwnerEntries>): void;
  /** Fills what is blank. */
  proposeSalary(salary: number): void;
  save(pending: PendingOwnerAllocation): Promise<boolean>;
}

const PATH = '/hr/owner-personal-allocations';

export function createOwnerAllocationDesk(
  token: string,
  employeeId: string,
  onMessage: HrMessage,
): OwnerAllocationDesk {
  // Without an employee id no reading of stored lines is set up, so they start as a ready empty
  // list and don't wait for ever.
  const first: OwnerAllocationState = {
    owners: LOADING,
    stored: employeeId ? LOADING : ready([]),
    entries: {
      label: 'Salary',
      componentAmount: '',
      owner: { id: '', label: '' },
      truck: { id: '', label: '' },
      effectiveOn: controlMonth().start,
      mode: 'amount',
      amount: '',
      share: '',
    },
  };
  const desk = createDesk(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState } = desk.store;
  readInto<OwnerAllocationState, 'owners'>(desk, 'owners', {
    of: [`${PATH}/owners`],
    ask: async () => readOwners(await fetchAuthedResource(`${PATH}/owners`, token)),
  });
  const readStored = employeeId
    ? readInto<OwnerAllocationState, 'stored'>(desk, 'stored', {
        of: ['/hr/employee-workspace'],
        // The reply holds rows for the workspace, so this employee's row is picked out by id. No
        // such row, or a reply that isn't a record, counts as nothing stored.
        async ask() {
          const reply = await fetchAuthedResource('/hr/employee-workspace', token);
          const rows = recordsIn(isJsonRecord(reply) ? reply.rows : []).map(readWorkspaceRow);
          return rows.find(({ id }) => id === employeeId)?.ownerPersonal ?? [];
        },
      })
    : null;

  // Throws unless the lines are ready again, so save can't go on with stale ones. Without an
  // employee id there is nothing to read, and it throws too.
  async function readAgain(): Promise<void> {
    const now = await readStored?.();
    if (now?.status !== 'ready') throw new Error(now?.message);
  }

  // Merges into the entries as they are at that moment, so two changes in a row don't undo each
  // other.
  const change = (part: Partial<OwnerEntries>) => setState(({ entries }) => ({ entries: { ...entries, ...part } }));
  return {
    ...desk,
    change,
    proposeSalary(salary) {
      // Written as a negated test so that NaN is refused together with 0 and negative salaries.
      if (!(salary > 0)) return;
      const { componentAmount, amount } = getState().entries;
      const text = formatWholeAmountTyping(String(Math.round(salary)));
      // A salary of 750000.4 is proposed as 750000, in the format used for typing. Text that the
      // user has already entered in either field stays.
      change({ componentAmount: componentAmount.trim() || text, amount: amount.trim() || text });
    },
    save: (pending) =>
      desk.press(
        'save',
        async () => {
          // Lines that existed before the request must be known, or one of them could be taken for
          // the result of this save.
          if (getState().stored.status !== 'ready') await readAgain();
          const { label, componentAmount, ownerId, truckId, effectiveOn, amount, sharePercent } = pending;
          const ownerName = getState().owners.value?.find(({ id }) => id === ownerId)?.name;
          // Stored lines are given an id made of their position and content, so two lines with the
          // same content still differ. It is a function because readAgain replaces the lines in
          // the store.
          const lines = () =>
            (getState().stored.value ?? []).map((line, index) => ({ ...line, id: `${index} ${JSON.stringify(line)}` }));
          const end = await storeOnce(
            token,
            {
              path: PATH,
              content: {
                hr_employee_id: employeeId,
                component_id: componentId(label),
                component_label: label,
                component_amount: componentAmount,
                owner_id: ownerId,
                truck_id: truckId,
                effective_on: effectiveOn,
                amount,
                share_percent: sharePercent,
              },
              form: `owner of ${employeeId}`,
              title: `${label} borne by ${ownerName}`,
            },
            {
              // A stored line shows an owner name and an amount, while the request has an owner id
              // and perhaps a percentage, so both are translated before they are compared.
              alike: (sent) => {
                const owner = getState().owners.value?.find(({ id }) => id === sent.owner_id);
                // A share of 30 on a component of 500000 gives 150000, rounded to a whole amount.
                const part = Math.round(
                  (readableAmount(sent.component_amount) * readableAmount(sent.share_percent)) / 100,
                );
                // In share mode the amount sent is null, and the worked-out part takes its place.
                const borne = sent.amount ?? part;
                return lines().filter((line) => line.ownerName === owner?.name && line.amount === borne);
              },
              idOf: ({ id }) => id,
              readAgain,
            },
          );
          // What was found isn't what this press sent, so the success text must not be shown. The
          // user is asked to look at the stored allocation first.
          if (end.status === 'found' && !end.isAsSent) {
            throw new Error(
              'An earlier allocation was saved, when no answer came. Look at it before you save another.',
            );
          }
          return 'Truck owner personal expense saved. No payment was recorded and no bank or supplier balance was changed.';
        },
        'The allocation could not be saved.',
      ),
  };
}
