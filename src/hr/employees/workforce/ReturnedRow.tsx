import { View, type ViewProps } from 'react-native';
import { useStore } from 'zustand';

import { useRevealed } from '@/ui/keyboard/useRevealed';

import { useEmployeePanel } from '../EmployeePanelContext';

/** The row of one employee. Whoever comes back from their record finds it in view. */
export function ReturnedRow({ employeeId, ...row }: ViewProps & { readonly employeeId: string }) {
  const { profile } = useEmployeePanel();
  const isWanted = useStore(profile.store, ({ returnedTo }) => returnedTo === employeeId);
  const view = useRevealed(isWanted, () => profile.store.setState({ returnedTo: '' }));
  return <View {...row} ref={view} collapsable={false} />;
}
