/*
 * Lists the memory rules, each with a button that disables it. The rules and their busy ids come
 * from the memory store of the planner view model, and a press calls that model with the whole
 * rule. Layout, loading spinner and retry button are shared with the document inbox.
 */
import type { ReactElement } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import { buildDocumentInboxStyles, Waiting } from './DocumentInbox';
import { formatMemoryRule } from './inboxDocuments';
import { usePlannerViewModel } from './plannerViewModel';

/** The rules that the server has learned from confirmed documents. */
export function DocumentMemory({ head }: { readonly head: ReactElement }) {
  const styles = useStyles(buildDocumentInboxStyles);
  const { isWide } = useLayoutBreakpoint();
  const { memory } = usePlannerViewModel();
  // The busy set holds rule ids, so disabling one rule marks just that rule's button as busy and
  // leaves the others usable.
  const { rules, busy } = useStore(memory.store);
  useAutoReload(memory);
  // The text for an empty list needs a loaded array of length 0. Before the first load, or after
  // one that failed without a value, the length is undefined, so the text stays hidden and Waiting
  // shows the spinner or the retry button instead.
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      {head}
      <Text style={[styles.text, styles.fields]}>
        Identifiers are masked. A confirmed rule suggests the next match. It never posts.
      </Text>
      <Waiting loaded={rules} onRetry={() => void memory.load()} />
      {rules.value?.map((rule) => (
        <View key={rule.id} style={[styles.card, isWide && styles.line]}>
          <View style={isWide && styles.facts}>
            <Text style={styles.title}>{`${rule.classification.fromLabel} → ${rule.classification.toLabel}`}</Text>
            <Text style={styles.text}>{formatMemoryRule(rule)}</Text>
          </View>
          <View style={styles.actions}>
            <ActionButton
              label="Disable"
              tone="quiet"
              busy={busy.has(rule.id)}
              onPress={() => void memory.disable(rule)}
            />
          </View>
        </View>
      ))}
      {rules.value?.length === 0 && (
        <Text style={[styles.text, styles.fields]}>No memory rules are visible for this account.</Text>
      )}
    </FormScrollView>
  );
}
