import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatWhole } from '@/core/money/moneyText';
import { capitalize, codeToWords } from '@/core/text/codeToWords';
import { useStyles } from '@/core/theme/useStyles';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';
import { Spinner } from '@/ui/icons/Spinner';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { useEmployeePanel } from '../EmployeePanelContext';
import type { EmployeeProfileTab } from './profileTabs';

interface TabRowsProps {
  readonly employeeId: string;
  readonly tab: EmployeeProfileTab;
  /** Id of the record to show first. */
  readonly focusId: string;
}

/** Lists the server's records for tabs without a form. */
export function TabRows({ employeeId, tab, focusId }: TabRowsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { token } = useEmployeePanel();
  const [viewModel] = useState(() => createRowsViewModel(token, employeeId, tab));
  const { data } = useStore(viewModel.store);
  useAutoReload(viewModel);
  const rows = rowsOf(data.value, focusId);
  return (
    <View style={styles.section}>
      {data.status === 'loading' && <Spinner />}
      <ReadFailure message={data.message} onRetry={viewModel.load} />
      {data.status === 'ready' && rows.length === 0 && <Text style={styles.hint}>There are no records here yet.</Text>}
      <ShownInParts
        items={rows}
        renderItem={(row, index) => {
          const isFocus = focusId !== '' && fieldText(row.id) === focusId;
          return (
            <View key={fieldText(row.id) || index} style={[styles.card, isFocus && styles.chosen]}>
              <Text selectable style={styles.text}>
                {(isFocus ? 'Selected · ' : '') + rowText(row)}
              </Text>
            </View>
          );
        }}
      />
    </View>
  );
}

function createRowsViewModel(token: string, employeeId: string, tab: EmployeeProfileTab) {
  const first: { readonly data: Loaded<unknown> } = { data: LOADING };
  const viewModel = createViewModel(first);
  autoLoadField(viewModel, 'data', {
    dependsOn: ['/hr/employees'],
    load: () =>
      withReadableError(
        fetchAuthedResource(apiPath`/hr/employees/${employeeId}/profile/${tab}`, token),
        'This profile tab is not available.',
      ),
  });
  return viewModel;
}

function rowsOf(data: unknown, focusId: string): readonly JsonRecord[] {
  if (isJsonRecord(data)) return [data];
  if (!Array.isArray(data)) return [];
  const rows = data.map((row: unknown) => (isJsonRecord(row) ? row : { value: row }));
  const isFocus = (row: JsonRecord) => focusId !== '' && fieldText(row.id) === focusId;
  return [...rows.filter(isFocus), ...rows.filter((row) => !isFocus(row))];
}

function rowText(row: JsonRecord): string {
  return Object.entries(row)
    .filter(([name, value]) => name !== 'id' && value !== null && value !== '')
    .map(([name, value]) => `${fieldWords(name)}: ${valueText(value)}`)
    .join(' · ');
}

/** Turns "effectiveOn" and "effective_on" into "Effective on". */
function fieldWords(name: string): string {
  return capitalize(codeToWords(name.replace(/([a-z])([A-Z])/g, '$1_$2')).toLowerCase());
}

const CODE = /^[a-z]+(_[a-z]+)+$/;

/** Numbers with five or more digits are amounts. Shorter ones may be years. */
function valueText(value: unknown): string {
  if (typeof value === 'string' && CODE.test(value)) return codeToWords(value);
  if (typeof value === 'number' && value >= 10_000) return formatWhole(value);
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}
