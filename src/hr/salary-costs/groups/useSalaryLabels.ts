import { useEffect, useState } from 'react';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { getCurrentMonthStart } from './costGroupDraft';

interface SalariesState {
  readonly salaries: Loaded<{ readonly on: string; readonly labels: ReadonlyMap<string, string> }>;
}

/** Each employee's salary on the day `salaryOn`, as text from the server. */
export function useSalaryLabels(token: string, on: string) {
  const [viewModel] = useState(() => createSalariesViewModel(token, on));
  useAutoReload(viewModel);
  useEffect(() => viewModel.chooseDay(on), [viewModel, on]);
  const { salaries } = useStore(viewModel.store);
  const labels: Loaded<ReadonlyMap<string, string>> =
    salaries.status === 'ready' ? { status: 'ready', value: salaries.value.labels } : { ...salaries, value: undefined };
  return { salaries: labels, salaryOn: salaries.value?.on ?? '' };
}

function createSalariesViewModel(token: string, day: string) {
  let on = payrollMonthPeriod(day) ? day : getCurrentMonthStart();
  const first: SalariesState = { salaries: LOADING };
  const viewModel = createViewModel(first);
  const read = autoLoadField<SalariesState, 'salaries'>(viewModel, 'salaries', {
    dependsOn: ['/hr/employee-workspace'],
    async load() {
      const asked = on;
      const reply = await fetchAuthedResource(`/hr/employee-workspace?${new URLSearchParams({ on: asked })}`, token);
      const rows = readRecords(isJsonRecord(reply) ? reply.rows : []);
      const labels = new Map(
        rows.map(({ id, salaryLabel }) => [fieldText(id), fieldText(salaryLabel) || 'Salary not configured']),
      );
      return { on: asked, labels };
    },
  });
  return {
    ...viewModel,
    chooseDay(next: string) {
      if (next === on || !payrollMonthPeriod(next)) return;
      on = next;
      void read();
    },
  };
}
