import { StyleSheet, View } from 'react-native';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBody, fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { AssignmentMultiSelect } from '@/ui/inputs/AssignmentMultiSelect';

import { ScopePanel, type ScopePanelConfig } from './ScopePanel';
import { mergeAssignmentsWithLatest, readSupplierScope, type SupplierScope, savedSuppliersMessage } from './userScopes';

function loadAssigned(token: string, userId: string): Promise<unknown> {
  return fetchAuthedBody(apiPath`/users/${userId}/assigned-suppliers`, token);
}

const SUPPLIERS: ScopePanelConfig<SupplierScope> = {
  title: 'Assigned suppliers',
  help: 'Admin can allow assigned suppliers only, or all suppliers. Viewing, posting, requesting, approving, paying and destinations stay separate.',
  saveLabel: 'Save assigned suppliers',
  loadFailed: 'Could not load assigned suppliers.',
  saveFailed: 'Could not save assigned suppliers.',
  async load(token, userId) {
    const [suppliers, assigned] = await Promise.all([
      fetchAuthedResource('/suppliers', token),
      loadAssigned(token, userId),
    ]);
    return readSupplierScope(suppliers, assigned);
  },
  async save(token, userId, { opened, typed }) {
    const latest = readSupplierScope([], await requireLatestRecord(loadAssigned(token, userId)));
    const listScope = typed.listScope === opened.listScope ? latest.listScope : typed.listScope;
    const scope = { ...mergeAssignmentsWithLatest(opened, typed, latest), listScope };
    await mutateAuthedResource('PUT', apiPath`/users/${userId}/assigned-suppliers`, token, {
      supplier_ids: scope.selectedIds,
    });
    await mutateAuthedResource('PUT', apiPath`/users/${userId}/supplier-list-scope`, token, {
      supplier_list_scope: listScope,
    });
    return { scope, message: savedSuppliersMessage(scope) };
  },
};

const LIST_SCOPES = [
  { id: 'assigned', label: 'Assigned only' },
  { id: 'all', label: 'All suppliers' },
] as const;

interface AssignedSuppliersPanelProps {
  readonly token: string | null;
  readonly userId: string;
}

/** The suppliers assigned to a user, and whether the user also sees all others. */
export function AssignedSuppliersPanel(props: AssignedSuppliersPanelProps) {
  return (
    <ScopePanel {...props} kind={SUPPLIERS}>
      {(scope, change) => (
        <>
          <View style={styles.chips}>
            {LIST_SCOPES.map(({ id, label }) => (
              <ChoiceChip
                key={id}
                label={label}
                selected={id === scope.listScope}
                onPress={() => change({ ...scope, listScope: id })}
              />
            ))}
          </View>
          <AssignmentMultiSelect
            label="Search suppliers"
            placeholder="Type a supplier name"
            noun="supplier"
            options={scope.options}
            selectedIds={scope.selectedIds}
            onChange={(selectedIds) => change({ ...scope, selectedIds })}
          />
        </>
      )}
    </ScopePanel>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
});
