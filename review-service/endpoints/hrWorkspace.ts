/*
 * Builds one table row per employee for a given day, joining salary, truck, groups, loans and
 * papers. The day decides which salary applies and which group memberships still run; loans and
 * the advance are shown as they stand now. Archived employees appear only on request.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';

import { endpoints, reply } from '../call';
import { owedOf, salaryOn } from '../records/hrStaff';
import { papersOf } from './hrPapers';

export const hrWorkspaceEndpoints = endpoints().get('/hr/employee-workspace', (call) => {
  const { hr, trucks, owners } = call.var.side.records;
  // An empty value falls back to today as well, which ?? would not do.
  const on = call.req.query('on') || businessDay();
  const withArchived = call.req.query('include_archived') === '1';
  const plates = new Map(trucks.map(({ id, registration_number }) => [id, registration_number]));
  const rows = hr.employees
    .filter(({ employment_status: status }) => withArchived || status !== 'archived')
    .map((employee) => {
      const { id, truckId, advance, paysNssf } = employee;
      const salary = salaryOn(employee, on);
      // A membership without an end day is still running, and one that ends on the chosen day
      // still counts.
      const groups = hr.groups
        .filter(({ members }) => members.some(({ employeeId, to }) => employeeId === id && (!to || to >= on)))
        .map((group) => ({ id: group.id, name: group.name }));
      const directs = truckId ? [{ plate: plates.get(truckId) }] : [];
      // Adds up what is owed on all loans of this employee, so the note below shows one sum.
      const loan = hr.loans.filter(({ employeeId }) => employeeId === id).reduce((sum, each) => sum + owedOf(each), 0);
      // An employee with a truck and a group is "both"; with only one of them, "direct" or
      // "group".
      const kind = directs.length > 0 ? (groups.length > 0 ? 'both' : 'direct') : groups.length > 0 ? 'group' : 'none';
      // A salary that isn't set stays null, so it can't be mistaken for 0. In advanceNote a part
      // with nothing owed becomes false and is filtered out before joining, so no stray separator
      // remains. The papers are spread last and would replace a field of the same name.
      return {
        id,
        fullName: employee.full_name,
        employeeCode: employee.employee_code,
        jobTitle: employee.job_title ?? '',
        phone: employee.phone,
        employmentStatus: employee.employment_status,
        salaryAmount: salary?.amount ?? null,
        salaryState: salary ? 'configured' : 'missing',
        salaryLabel: salary && formatMoneyWhole(salary.amount),
        allocationKind: kind,
        allocationLabel: [...directs.map(({ plate }) => plate), ...groups.map(({ name }) => name)].join(', '),
        directs,
        groups,
        ownerPersonal: hr.costs.ownerAllocations
          .filter(({ employeeId }) => employeeId === id)
          .map(({ ownerId, truckId: ownTruck, amount }) => ({
            ownerName: owners.find((owner) => owner.id === ownerId)?.full_name,
            plate: plates.get(ownTruck ?? ''),
            amount,
          })),
        associations: [],
        nssfLabel: paysNssf ? 'NSSF 10%' : 'No NSSF',
        nssfNote: paysNssf ? '' : 'Not deducted',
        advanceNote: [
          advance > 0 && `${formatMoneyWhole(advance)} comes off the next payroll`,
          loan > 0 && `${formatMoneyWhole(loan)} of loans is still owed`,
        ]
          .filter(Boolean)
          .join('. '),
        ...papersOf(call, employee),
      };
    });
  return reply(call, { rows, canEdit: true, canAllocate: true });
});
