import { View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { RouteExpenseReviewCard } from '@/fleet/trips/expenses/RouteExpenseReviewCard';
import { readExpenseId } from '@/records/expenses/expenseId';
import { isClosedDuzadezozStatus } from '@/records/routes/routeStatus';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { openRecordInModule } from './moduleLinks';
import {
  deleteTruckExpense,
  openExpenseVoidForm,
  reopenRouteForExpense,
  startExpenseEdit,
} from './truckExpenseActions';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { getBusyButton } from './truckWorkspaceViewModel';
import { useTruckPermissions, useTruckWorkspace, useTruckWorkspaceState } from './useTruckWorkspace';

const ROUTE_STATUS = fieldList('route_status', 'trip_status');
const TruckExpenseEditorFooter = createLazyComponent(
  async () => (await import('./TruckExpenseEditorFooter')).TruckExpenseEditorFooter,
);

interface TruckRouteExpenseCardProps {
  readonly expense: JsonRecord;
  readonly place: number;
  /** Whether the route is closed. If this is undefined, the expense's own record decides. */
  readonly isClosed?: boolean;
  readonly routeId?: string;
}

export function TruckRouteExpenseCard({ expense, place, isClosed, routeId }: TruckRouteExpenseCardProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, viewModel } = useTruckWorkspace();
  const { truckId } = view;
  const { mayEdit, mayDelete, mayVoid } = useTruckPermissions();
  const id = readExpenseId(expense);
  const busy = useTruckWorkspaceState(getBusyButton);
  const form = useTruckWorkspaceState(({ expenseForms }) => expenseForms.get(id));
  const isClosedRecord = isClosed ?? isClosedDuzadezozStatus(firstFilledText(expense, ROUTE_STATUS));
  return (
    <View style={styles.cell}>
      <RouteExpenseReviewCard
        expense={expense}
        index={place}
        closedRecord={isClosedRecord}
        allowView={id !== ''}
        allowEdit={mayEdit && id !== '' && form?.kind !== 'edit'}
        allowDelete={mayDelete && id !== ''}
        allowAdminVoid={mayVoid && id !== '' && form?.kind !== 'void'}
        mutating={id !== '' && busy === id}
        locked={busy !== ''}
        onView={() => openRecordInModule('expenses', id)}
        onEdit={() => startExpenseEdit(viewModel, expense)}
        onReopen={mayEdit ? () => void reopenRouteForExpense(viewModel, truckId, expense, routeId) : undefined}
        onDelete={() => void deleteTruckExpense(viewModel, truckId, expense)}
        onAdminVoid={() => openExpenseVoidForm(viewModel, expense)}
        onMoved={id ? () => void viewModel.trucks.load(truckId, 'pull') : undefined}
        footer={form && <TruckExpenseEditorFooter expense={expense} form={form} />}
      />
    </View>
  );
}
