/*
 * Gives each row its links and a menu that opens below it. The two components don't call each
 * other: the "···" link writes the row's id to `menuId` in the view store, and the menu with the
 * same id shows itself. The links then either open the employee's record through `profile` or set
 * `papers` in the workforce store.
 */
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE } from '@/core/theme/palette';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import { RowLink } from './RowLink';
import type { WorkforceRowProps } from './workforceRowProps';

/** Links to view and edit the employee, and a button for more actions. */
export function RowActions({ row, view }: Pick<WorkforceRowProps, 'row' | 'view'>) {
  const { profile } = useEmployeePanel();
  // Undefined until the workspace has a value, so the edit link stays hidden while loading.
  const canEdit = useWorkforceState((state) => state.workspace.value?.canEdit);
  // The store holds one id for the whole list, not a flag per row. If row A is open and "···" is
  // pressed in row B, `menuId` becomes B's id, and A closes without being told.
  const isOpen = useStore(view, ({ menuId }) => menuId === row.id);
  const { id, fullName } = row;
  return (
    <View style={styles.actions}>
      <RowLink label="Fungua taarifa" spoken={`Fungua taarifa, ${fullName}`} onPress={() => profile.open({ id })} />
      {canEdit && (
        <RowLink label="Hariri" spoken={`Hariri, ${fullName}`} onPress={() => profile.open({ id, isEdited: true })} />
      )}
      <RowLink
        label="···"
        spoken={`More actions, ${fullName}`}
        aria-expanded={isOpen}
        onPress={() => view.setState({ menuId: isOpen ? '' : id })}
      />
    </View>
  );
}

/** More actions, below the row. Only one row's menu is open at a time. */
export function RowMenu({ row, view }: Pick<WorkforceRowProps, 'row' | 'view'>) {
  // All hooks run even for closed rows, so the early return has to come after them.
  const { profile, workforce } = useEmployeePanel();
  const canAllocate = useWorkforceState((state) => state.workspace.value?.canAllocate);
  const isOpen = useStore(view, ({ menuId }) => menuId === row.id);
  if (!isOpen) return null;
  const { id } = row;
  // Returns a press handler that closes the menu before it runs the action. Nothing happens while
  // rendering, only on the press.
  const choose = (action: () => void) => () => {
    view.setState({ menuId: '' });
    action();
  };
  return (
    <View role="group" aria-label={`Actions, ${row.fullName}`} style={[styles.actions, styles.menu]}>
      <RowLink label="Salary" onPress={choose(() => profile.open({ id, tab: 'salary' }))} />
      {canAllocate && <RowLink label="Allocation" onPress={choose(() => profile.open({ id, tab: 'allocation' }))} />}
      <RowLink label="Documents" onPress={choose(() => workforce.store.setState({ papers: { id, mode: 'view' } }))} />
      <RowLink label="Add document" onPress={choose(() => workforce.store.setState({ papers: { id, mode: 'add' } }))} />
    </View>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.md },
  menu: { justifyContent: 'flex-end' },
});
