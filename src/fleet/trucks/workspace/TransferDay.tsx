/*
 * Asks for the day on which a truck's registration changed hands, and appears only while the open
 * truck form holds a new registration name. The day is read from the shared form state and written
 * back through the form action, so this field keeps no copy.
 */
import { View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { DatePickField } from '@/ui/inputs/DatePickField';

import { hasNewRegistrationName } from '../forms/truckDrafts';
import { updateTruckFormNames } from './truckFormActions';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckWorkspace, useTruckWorkspaceState } from './useTruckWorkspace';

/** The last day under the previous registration name. Earlier expenses and invoices belong to that name. */
export function TransferDay() {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { viewModel } = useTruckWorkspace();
  const form = useTruckWorkspaceState(({ truckForm }) => truckForm);
  // This check has to follow the hooks above, since React requires the same hooks on every render.
  if (!form || !hasNewRegistrationName(form.names)) return null;
  return (
    <View style={styles.field}>
      <DatePickField
        label="Transfer date (last day under old registration)"
        emptyLabel="Pick date"
        value={form.names.registration_transfer_date}
        onChange={(day) => updateTruckFormNames(viewModel, { registration_transfer_date: day })}
        error={form.errors.registration_transfer_date}
      />
    </View>
  );
}
