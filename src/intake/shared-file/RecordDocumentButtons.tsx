/*
 * Offers a button for each module that takes the document and in which the current role may record
 * it, or a hint if there is none. A press hands the document to that module through the view
 * model, and the caller is told only if the hand-over returns true. The keys in the store that
 * were already handed over decide about the warning and the highlighted button. The children are
 * shown in both cases.
 */
import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { canMutateByRole, isOpsRole, type RoleNames } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { ALL_MODULES } from '@/navigation/modules/registry';
import { filterModulesForRole, isModuleHiddenForRole } from '@/navigation/roles/moduleVisibility';
import type { DocumentModule } from '@/records/documents/pendingDocuments';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { SharedFileDocumentProps } from './SharedFileField';

export interface RecordingModule {
  readonly moduleId: DocumentModule;
  readonly label: string;
}

interface RecordDocumentButtonsProps extends PropsWithChildren<SharedFileDocumentProps> {
  readonly takers: readonly RecordingModule[];
  /** Called when no document of the file is left to record. */
  onDone(): void;
}

/** Buttons for the modules in which the user can record this document. */
export function RecordDocumentButtons({ viewModel, paper, takers, onDone, children }: RecordDocumentButtonsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { currentRole } = useAuth();
  const { isReading, papers, handedOver } = useStore(viewModel.store);
  // A key can be empty. Such a document never gets the warning, whatever the set holds.
  const wasHandedOver = paper.key !== '' && handedOver.has(paper.key);
  // True for the first document that was not handed over yet. With A, B and C, of which A was
  // handed over, B is next. Once all were, `find` gives undefined and no document is highlighted.
  const isNext = papers.find(({ key }) => !handedOver.has(key))?.key === paper.key;
  // The order of `takers` is kept, so the first one that the role may use gets the primary tone.
  const open = takers.filter(({ moduleId }) => mayRecordIn(moduleId, currentRole));
  if (open.length === 0) {
    return (
      <>
        <Text style={styles.hint}>You can’t record this document. Ask the office to do it.</Text>
        <View style={styles.row}>{children}</View>
      </>
    );
  }
  return (
    <>
      {wasHandedOver && (
        <Text style={styles.message}>
          Already opened in its form. Check that it wasn’t saved there before you record it again.
        </Text>
      )}
      <View style={styles.row}>
        {open.map(({ moduleId, label }, index) => (
          <ActionButton
            key={moduleId}
            label={label}
            disabled={isReading}
            tone={index === 0 && isNext ? 'primary' : 'plain'}
            onPress={() => viewModel.handOver(moduleId, paper.key) && onDone()}
          />
        ))}
        {children}
      </View>
    </>
  );
}

/** Office staff can also work in modules that aren't in their menu. */
function mayRecordIn(moduleId: DocumentModule, roles: RoleNames): boolean {
  // This comes before the exception for office staff, so a role that can't change anything, or
  // from which the module is hidden, gets no button even in the office.
  if (!canMutateByRole(roles) || isModuleHiddenForRole(moduleId, roles, false)) return false;
  const entry = ALL_MODULES.filter(({ id }) => id === moduleId);
  return isOpsRole(roles) || filterModulesForRole(entry, roles, { showAll: false }).length > 0;
}
