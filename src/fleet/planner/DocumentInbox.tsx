/*
 * Draws the uploaded documents that wait for a decision, below an upload button and two
 * classification fields. The list, the typed text and the set of busy keys all live in the inbox
 * store of the planner view model. Presses go to that model and the result comes back through the
 * store, so the components here hold no state of their own. Each card subscribes to the same store
 * for its own busy flag. The styles and the loading placeholder are exported because the memory
 * section is drawn with them too.
 */
import type { ReactElement } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import type { Loaded } from '@/core/actions/loaded';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { FORM_MAX_WIDTH } from '@/core/theme/layout';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { recordCardStyle } from '@/ui/lists/recordCardStyle';
import { UPLOAD_BUSY_KEY } from './documentInboxViewModel';
import { formatInboxDocument, type PlannerInboxDocument } from './inboxDocuments';
import { usePlannerViewModel } from './plannerViewModel';

interface DocumentInboxProps {
  readonly head: ReactElement;
  /**
   * Optional: without it, "Open finance" is still drawn, but a press does nothing.
   */
  readonly onOpenModule?: (moduleId: ModuleId) => void;
}

/** Uploaded documents that still have to be confirmed or archived. Nothing here books money. */
export function DocumentInbox({ head, onOpenModule }: DocumentInboxProps) {
  const styles = useStyles(buildDocumentInboxStyles);
  const { isWide } = useLayoutBreakpoint();
  const { inbox } = usePlannerViewModel();
  // Read without a selector, so any change in this store renders the whole section again,
  // including each typed letter. The busy set mixes two kinds of keys: UPLOAD_BUSY_KEY for the
  // upload button and document ids for the cards.
  const { documents, typed, busy } = useStore(inbox.store);
  useAutoReload(inbox);
  // The store's setState merges only the top level, so the nested object has to be rebuilt in
  // full. With fromLabel 'QIM' already typed, passing just { toLabel: 'CASH YARD' } as typed would
  // lose 'QIM'.
  const type = (changes: Partial<typeof typed>) => inbox.store.setState({ typed: { ...typed, ...changes } });
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      {head}
      <View style={styles.fields}>
        <ActionButton
          label="Upload or share several documents"
          busy={busy.has(UPLOAD_BUSY_KEY)}
          onPress={() => void inbox.upload()}
          style={isWide && styles.start}
        />
        <Text style={styles.text}>
          Each file is analyzed on its own. Unresolved documents stay here until you complete, archive, or dismiss them.
        </Text>
        <View style={[styles.labels, isWide && styles.line]}>
          <FormTextField
            accessibilityLabel="Classification from"
            placeholder="Classification from, for example QIM"
            value={typed.fromLabel}
            onChangeText={(fromLabel) => type({ fromLabel })}
            containerStyle={isWide && styles.half}
          />
          <FormTextField
            accessibilityLabel="Classification to"
            placeholder="Classification to, for example CASH YARD"
            value={typed.toLabel}
            onChangeText={(toLabel) => type({ toLabel })}
            containerStyle={isWide && styles.half}
          />
        </View>
      </View>
      <Waiting loaded={documents} onRetry={() => void inbox.load()} />
      {documents.value?.map((document) => (
        <DocumentCard key={document.id} document={document} onOpenModule={onOpenModule} />
      ))}
    </FormScrollView>
  );
}

/** Shown in place of records that are still loading or couldn't be loaded. */
export function Waiting({ loaded, onRetry }: { readonly loaded: Loaded<unknown>; onRetry(): void }) {
  const styles = useStyles(buildDocumentInboxStyles);
  // Loading is tested before the value. During a reload that still has a value, the spinner
  // therefore appears above the old records, which the caller goes on drawing.
  if (loaded.status === 'loading') return <Spinner style={styles.waiting} />;
  // Only a load that is neither running nor ready, and that left no value, gets as far as the
  // retry button. An empty array counts as a value here, so an empty list never offers "Retry".
  if (loaded.status === 'ready' || loaded.value) return null;
  return (
    <View style={styles.waiting}>
      <ActionButton label="Retry" tone="plain" onPress={onRetry} />
    </View>
  );
}

interface DocumentCardProps {
  readonly document: PlannerInboxDocument;
  /**
   * Handed down unchanged from the section, so it can be undefined here as well.
   */
  readonly onOpenModule?: (moduleId: ModuleId) => void;
}

function DocumentCard({ document, onOpenModule }: DocumentCardProps) {
  const styles = useStyles(buildDocumentInboxStyles);
  const { isWide } = useLayoutBreakpoint();
  const { inbox } = usePlannerViewModel();
  // The selector returns a boolean, so a store change makes this card render by itself only when
  // its own id enters or leaves the set.
  const isBusy = useStore(inbox.store, ({ busy }) => busy.has(document.id));
  // All four links share one busy flag. While one action runs on this document, the others are
  // disabled too, so confirming and archiving can't be started side by side from the card.
  const link = (label: string, onPress: () => void) => (
    <ActionButton label={label} tone="quiet" disabled={isBusy} onPress={onPress} />
  );
  // Each formatted line is also its React key, so the lines of one document have to differ from
  // each other. An empty duplicateOfId means that there is no earlier document and hides the
  // warning.
  return (
    <View style={[styles.card, isWide && styles.line]}>
      <View style={isWide && styles.facts}>
        <Text style={styles.title}>{document.filename}</Text>
        {formatInboxDocument(document).map((line) => (
          <Text key={line} style={styles.text}>
            {line}
          </Text>
        ))}
        {document.duplicateOfId !== '' && (
          <Text style={styles.warning}>Possible duplicate of an earlier document. Neither file is deleted.</Text>
        )}
      </View>
      <View style={styles.actions}>
        {link('Confirm', () => void inbox.confirm(document))}
        {link('Remind me to pay', () => void inbox.remindToPay(document))}
        {link('Open finance', () => onOpenModule?.('document-review'))}
        {link('Archive', () => void inbox.archive(document))}
      </View>
    </View>
  );
}

/**
 * DocumentMemory uses these styles as well, so a change here shows in both sections. On a wide
 * screen, line comes after card in the style array, and its larger gap replaces the card's gap of
 * 2. There, facts takes the width that the actions leave free.
 */
export const buildDocumentInboxStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    content: { paddingBottom: PREMIUM_SPACE.xl },
    fields: { maxWidth: FORM_MAX_WIDTH, gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md },
    start: { alignSelf: 'flex-start' },
    labels: { gap: PREMIUM_SPACE.sm },
    line: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.md },
    half: { flex: 1 },
    waiting: { alignItems: 'center', padding: PREMIUM_SPACE.xl },
    card: { ...recordCardStyle(palette), padding: PREMIUM_SPACE.md, gap: 2 },
    facts: { flex: 1, gap: 2 },
    title: { fontSize: 16, fontWeight: '700', color: palette.ink },
    text: { fontSize: 14, lineHeight: 20, color: palette.muted },
    warning: {
      fontSize: 14,
      lineHeight: 20,
      fontWeight: '600',
      color: premiumPaint(palette, 'color', PREMIUM_CHROME.warning),
    },
    actions: { flexDirection: 'row', flexWrap: 'wrap' },
  });
