import { View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { DatePickField } from '@/ui/inputs/DatePickField';

import { movesToOtherName } from '../forms/truckDrafts';
import { typeTruckNames } from './truckEditing';
import { useTruckWorkspace, useWorkspaceState } from './useTruckWorkspace';
import { buildWorkspaceStyles } from './workspaceStyles';

/** The last day under the previous registration name. Earlier expenses and invoices belong to that name. */
export function TransferDay() {
  const styles = useStyles(buildWorkspaceStyles);
  const { viewModel } = useTruckWorkspace();
  const form = useWorkspaceState(({ truckForm }) => truckForm);
  if (!form || !movesToOtherName(form.names)) return null;
  return (
    <View style={styles.field}>
      <DatePickField
        label="Transfer date (last day under old registration)"
        emptyLabel="Pick date"
        value={form.names.registration_transfer_date}
        onChange={(day) => typeTruckNames(viewModel, { registration_transfer_date: day })}
        error={form.errors.registration_transfer_date}
      />
    </View>
  );
}
