import { StyleSheet, View } from 'react-native';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { OverlayWindow } from '@/ui/dialogs/OverlayWindow';
import { useWindowInsets } from '@/ui/dialogs/windowFrame';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';

/** An employee's documents, over the whole page. */
export function PapersWindow() {
  const styles = useStyles(buildStyles);
  const { top } = useWindowInsets();
  const { token, panels, workforce, onMessage } = useEmployeePanel();
  const { EmployeeDocumentsPanel } = panels;
  const papers = useWorkforceState((state) => state.papers);
  const workspace = useWorkforceState((state) => state.workspace.value);
  const employee = workspace?.rows.find(({ id }) => id === papers?.id);
  if (!papers || !workspace || !employee) return null;
  const close = () => workforce.store.setState({ papers: null });
  return (
    <OverlayWindow animationType="slide" aria-label={`Documents of ${employee.fullName}`} onRequestClose={close}>
      <View style={[styles.page, { paddingTop: top }]}>
        <EmployeeDocumentsPanel
          key={employee.id}
          token={token}
          employee={employee}
          mode={papers.mode}
          canUpload={workspace.canEdit || workspace.canAllocate}
          canManagePhoto={workspace.canAllocate}
          onClose={close}
          onChanged={async (message) => {
            onMessage(message, 'ok');
            await workforce.load();
          }}
          onFailed={onMessage}
        />
      </View>
    </OverlayWindow>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({ page: { flex: 1, backgroundColor: palette.canvas } });
