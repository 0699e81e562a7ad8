import { View, type ViewProps } from 'react-native';
import { useStore } from 'zustand';

import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';

import { useEmployeePanel } from '../EmployeePanelContext';

/** An employee's row. It scrolls into view when the user returns from that employee's record. */
export function ReturnedRow({ employeeId, ...row }: ViewProps & { readonly employeeId: string }) {
  const { profile } = useEmployeePanel();
  const isWanted = useStore(profile.store, ({ returnedTo }) => returnedTo === employeeId);
  const view = useScrollIntoView(isWanted, () => profile.store.setState({ returnedTo: '' }));
  return <View {...row} ref={view} collapsable={false} />;
}
