/*
 * Offers a button for each module that can record the paper and that the user's role may work in.
 * Pressing one hands the paper over through the desk, and onDone follows if the desk returns a
 * truthy result. The desk's store also tells which papers were handed over, which decides the
 * warning and the highlighted button.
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

import type { PaperProps } from './PaperField';

export interface Taker {
  readonly moduleId: DocumentModule;
  readonly label: string;
}

interface HandOverButtonsProps extends PropsWithChildren<PaperProps> {
  readonly takers: readonly Taker[];
  /** Nothing of the file is left to be recorded. */
  onDone(): void;
}

/** Lead to the modules that can record a paper, as far as the user may work there. */
export function HandOverButtons({ desk, paper, takers, onDone, children }: HandOverButtonsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { currentRole } = useAuth();
  const { isReading, papers, handedOver } = useStore(desk.store);
  // A paper with an empty key is never shown as handed over. The warning doesn't disable the
  // buttons, so a paper can be handed over again.
  const wasHandedOver = paper.key !== '' && handedOver.has(paper.key);
  // The first paper not yet handed over is next. With papers a, b and c and a handed over, that is
  // b, so only b gets a primary button. Once all are handed over, find gives undefined and no
  // paper is next.
  const isNext = papers.find(({ key }) => !handedOver.has(key))?.key === paper.key;
  const open = takers.filter(({ moduleId }) => mayRecordIn(moduleId, currentRole));
  // The children are still shown, so the user can use buttons such as the one for removing a card.
  if (open.length === 0) {
    return (
      <>
        <Text style={styles.hint}>Your role can’t record this paper. Hand it to the office.</Text>
        <View style={styles.row}>{children}</View>
      </>
    );
  }
  return (
    <>
      {wasHandedOver && (
        <Text style={styles.message}>Handed over before. Look there first, so that it isn’t recorded twice.</Text>
      )}
      <View style={styles.row}>
        {open.map(({ moduleId, label }, index) => (
          <ActionButton
            key={moduleId}
            label={label}
            disabled={isReading}
            tone={index === 0 && isNext ? 'primary' : 'plain'}
            onPress={() => desk.handOver(moduleId, paper.key) && onDone()}
          />
        ))}
        {children}
      </View>
    </>
  );
}

/** The office also works in modules that its menu leaves out. */
function mayRecordIn(moduleId: DocumentModule, roles: RoleNames): boolean {
  // These two checks also bind the office. Its exception below covers just the menu filter.
  if (!canMutateByRole(roles) || isModuleHiddenForRole(moduleId, roles, false)) return false;
  const entry = ALL_MODULES.filter(({ id }) => id === moduleId);
  return isOpsRole(roles) || filterModulesForRole(entry, roles, { showAll: false }).length > 0;
}
