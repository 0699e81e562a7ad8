import { useEffect, useState } from 'react';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { useDesk } from '@/core/desks/useDesk';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { firstOfMonth } from './groupEntries';

interface SalariesState {
  readonly salaries: Loaded<{ readonly on: string; readonly labels: ReadonlyMap<string, string> }>;
}

/** Each employee's salary on the day `salaryOn`, as text from the server. */
export function useSalaryLabels(token: string, on: string) {
  const [desk] = useState(() => createSalariesDesk(token, on));
  useDesk(desk);
  useEffect(() => desk.chooseDay(on), [desk, on]);
  const { salaries } = useStore(desk.store);
  const labels: Loaded<ReadonlyMap<string, string>> =
    salaries.status === 'ready' ? { status: 'ready', value: salaries.value.labels } : { ...salaries, value: undefined };
  return { salaries: labels, salaryOn: salaries.value?.on ?? '' };
}

function createSalariesDesk(token: string, day: string) {
  let on = payrollMonthPeriod(day) ? day : firstOfMonth();
  const first: SalariesState = { salaries: LOADING };
  const desk = createDesk(first);
  const read = readInto<SalariesState, 'salaries'>(desk, 'salaries', {
    of: ['/hr/employee-workspace'],
    async ask() {
      const asked = on;
      const reply = await fetchAuthedResource(`/hr/employee-workspace?${new URLSearchParams({ on: asked })}`, token);
      const rows = recordsIn(isJsonRecord(reply) ? reply.rows : []);
      const labels = new Map(
        rows.map(({ id, salaryLabel }) => [fieldText(id), fieldText(salaryLabel) || 'Salary not configured']),
      );
      return { on: asked, labels };
    },
  });
  return {
    ...desk,
    chooseDay(next: string) {
      if (next === on || !payrollMonthPeriod(next)) return;
      on = next;
      void read();
    },
  };
}
