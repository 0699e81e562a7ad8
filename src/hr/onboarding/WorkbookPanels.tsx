/*
 * Shows two cards for checking Excel workbooks: one goes on to create employees, the other only
 * checks truck allocations. Each panel makes its own view model, draws from that model's store and
 * passes the rows to CheckedRows. The buttons just start view model actions, whose progress comes
 * back through the busy map under the key 'workbook'.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { parseApiError } from '@/core/http/errorSentences';
import { useStyles } from '@/core/theme/useStyles';
import type { WorkbookPanelProps } from '@/hr/shell/hrPanelProps';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';

import { CheckedRows } from './CheckedRows';
import {
  canCreateEmployees,
  createAllocationSheetViewModel,
  createOnboardingViewModel,
  findDuplicateWorkbookRows,
} from './workbookViewModel';

const ONBOARDING_HELP =
  'Full name is required. Leave Employee code blank and a code is assigned only when you create the employees. Preview does not reserve a code. The EXAMPLE row is ignored. A duplicate code or a role column is rejected. This does not change account roles or set a payment schedule.';
const ALLOCATION_HELP =
  'This sheet does not save allocations. Required: Employee code, Payroll month, Effective date, and Method. After the rows are clean, save the split on Truck cost. Checking it does not create a payment.';

export function OnboardingExcelPanel({ token, onMessage }: WorkbookPanelProps) {
  const styles = useStyles(buildCardPageStyles);
  // The function form makes the view model once per mounted panel, so checked rows survive
  // re-renders. A later token or onMessage does not reach the existing view model.
  const [viewModel] = useState(() => createOnboardingViewModel(token, onMessage));
  const state = useStore(viewModel.store);
  // Holds the name of the running step, such as 'check', 'take out' or 'create', or undefined when
  // idle. Since the steps share one key, the check, download and bulk removal buttons are all
  // disabled during any of them, while only the button of the running step shows as busy.
  const working = state.busy.get('workbook');
  // Derived from the rows on each render, so the count below follows every removal without state
  // of its own.
  const doubles = findDuplicateWorkbookRows(state.rows);
  // Handles its own failure, so the promise given to ExportButton resolves either way and the user
  // still gets a message. The download is not entered in the busy map and does not disable the
  // other buttons.
  const download = () =>
    downloadHrFile('/hr/templates/employees.xlsx', token).then(
      () => {},
      (error: unknown) => onMessage(parseApiError(error, 'The employee template could not be downloaded.')),
    );
  // The bulk removal appears from two duplicates on, because a single one has its own Remove
  // button in the list. The create button is present as soon as there are rows, but
  // canCreateEmployees decides whether it can be pressed.
  return (
    <View role="group" aria-label="Employee onboarding Excel" style={styles.card}>
      <PageHead title="Employee onboarding Excel" help={ONBOARDING_HELP} />
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Check employee workbook"
          busy={working === 'check'}
          disabled={working !== undefined}
          onPress={() => void viewModel.check()}
        />
        <ExportButton label="Download employee template" disabled={working !== undefined} onPress={download} />
      </View>
      {doubles.length > 1 && (
        <View style={styles.row}>
          <Text style={styles.message}>{`${doubles.length} rows have names that already exist.`}</Text>
          <ActionButton
            tone="plain"
            label="Remove them all"
            busy={working === 'take out'}
            disabled={working !== undefined}
            onPress={() => void viewModel.takeOut(doubles)}
          />
        </View>
      )}
      <CheckedRows rows={state.rows} ready="Ready" onTakeOut={(row) => void viewModel.takeOut([row])} />
      {state.rows.length > 0 && (
        <ActionButton
          label="Create employees"
          busy={working === 'create'}
          disabled={!canCreateEmployees(state)}
          onPress={() => void viewModel.create()}
          style={styles.send}
        />
      )}
    </View>
  );
}

/** Checks a sheet with truck allocations. Nothing is saved. */
export function AllocationSheetPanel({ token, onMessage }: WorkbookPanelProps) {
  const styles = useStyles(buildCardPageStyles);
  // Made once per mounted panel, as in the onboarding panel, so the rows of the last check stay
  // while the panel is open.
  const [viewModel] = useState(() => createAllocationSheetViewModel(token, onMessage));
  // This panel starts only one action, so it is enough to know that 'workbook' is busy, without
  // the name of the step.
  const { rows, busy } = useStore(viewModel.store);
  // No onTakeOut is passed to CheckedRows, so a row with a twin shows the shared name but cannot
  // be removed here.
  return (
    <View role="group" aria-label="Truck allocation sheet" style={styles.card}>
      <PageHead title="Truck allocation sheet — check only" help={ALLOCATION_HELP} />
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Check allocation sheet"
          busy={busy.has('workbook')}
          onPress={() => void viewModel.check()}
        />
      </View>
      <CheckedRows rows={rows} ready="Ready to enter on Truck cost" />
    </View>
  );
}
