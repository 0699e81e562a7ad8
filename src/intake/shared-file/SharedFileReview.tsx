/*
 * Shows a shared file beside what was read from it, so that the user can change its type, correct
 * its documents, open their forms or discard it. One view model holds the state, and the type
 * chooser and the cards both read its store, so a new type changes the cards at once. Finishing
 * and discarding end in the same step, which clears the view model and then tells the caller.
 * Discarding asks first, and spares the stored copy if a form was already given one of the
 * documents.
 */
import { useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { PREMIUM_RADIUS } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { showChoiceDialog } from '@/platform/dialogs';
import { fileStore } from '@/platform/fileStore';
import { clearSharedInbox } from '@/records/clearSharedInbox';
import { type DocumentKind, intakeLabel, severalDocumentsLabel } from '@/records/documents/documentIntake';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { Spinner } from '@/ui/icons/Spinner';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { forgetSharedDocument } from '../sharedDocuments';
import type { SharedInboxItem } from '../sharedInbox';
import { PaymentDocumentCard } from './PaymentDocumentCard';
import {
  clearSharedFileViewModel,
  getSharedFileViewModel,
  isMoneyDocumentKind,
  type SharedFileViewModel,
} from './sharedFileViewModel';
import { VehicleDocumentCard } from './VehicleDocumentCard';
import { coverCombined } from './vehicleMatch';

/**
 * The chips appear in this order. A kind that is added to `DocumentKind` can't be chosen until it
 * is listed here too, and the type check doesn't ask for it.
 */
const KINDS: readonly DocumentKind[] = [
  'balance_transfer',
  'personal_expense',
  'invoice',
  'truck_document',
  'trailer_document',
  'truck_insurance',
  'truck_licence',
  'inspection',
  'permit',
  'certificate',
  'transaction_receipt',
  'uncertain',
];

interface SharedFileReviewProps {
  readonly token: string;
  readonly file: SharedInboxItem;
  /** Called when nothing is left to do with the file. Then its module opens, unless the user has discarded the file. */
  onDone(isDiscarded: boolean): void;
}

/** The user corrects what was read from a shared file, and opens the form that records it. */
export function SharedFileReview({ token, file, onDone }: SharedFileReviewProps) {
  const styles = useStyles(buildCardPageStyles);
  // The initial function runs for the first render only, so a mounted screen keeps its view model
  // even if `token` or `file` changes. To show another file, the caller has to mount the screen
  // anew, for example with another `key`.
  const [viewModel] = useState(() => getSharedFileViewModel(token, file));
  useAutoReload(viewModel);
  const { isReading, isUnread, papers } = useStore(viewModel.store);
  const { isWide } = useLayoutBreakpoint();
  const [first] = papers;
  // Without any paper, the kind counts as uncertain, as it does for a paper whose type wasn't
  // detected.
  const { kind = 'uncertain' } = first?.intake ?? {};
  // Only decides whether the hint about the attached original is shown. A single permit shows it
  // and a single uncertain paper doesn't, while two papers show it whatever their kinds are.
  const keepsFile = papers.length > 1 || !(isMoneyDocumentKind(kind) || kind === 'uncertain');
  // The view model is cleared before the caller hears of it, so `onDone` must not count on its
  // state.
  const done = (isDiscarded: boolean) => {
    clearSharedFileViewModel();
    onDone(isDiscarded);
  };
  // Built once for both layouts: it stands below the picture on a wide screen and after the
  // documents on a narrow one.
  const discardButton = (
    <ActionButton
      label="Discard document"
      tone="danger"
      onPress={() => void discard(viewModel, () => done(true))}
      style={{ alignSelf: 'flex-start' }}
    />
  );

  return (
    <View style={styles.halves}>
      <View style={[styles.half, isWide && own.picture]}>
        <Text style={styles.text}>{file.name}</Text>
        {file.mime?.startsWith('image/') && file.uri ? (
          <Image
            source={{ uri: file.uri }}
            resizeMode="contain"
            accessible
            accessibilityLabel={file.name}
            style={[own.preview, isWide && own.widePreview]}
          />
        ) : (
          <Text style={styles.hint}>Original file kept for review.</Text>
        )}
        <Text style={styles.hint}>
          {keepsFile ? 'The original file stays attached. ' : ''}
          Nothing is saved until you confirm it in the existing form.
        </Text>
        {file.shareReview && (
          <Text style={styles.hint}>
            Corrections from the share sheet are kept. Continue in the existing form. Nothing is posted yet.
          </Text>
        )}
        {isWide && discardButton}
      </View>
      <View style={[styles.half, isWide && own.fields]}>
        <DocumentType viewModel={viewModel} />
        {isReading && <Spinner aria-label="Reading the file" />}
        {isUnread && (
          <Text style={styles.message}>
            We couldn’t read any text in this file. Choose its type and fill in the fields yourself.
          </Text>
        )}
        <Papers viewModel={viewModel} onDone={() => done(false)} />
        {!isWide && discardButton}
      </View>
    </View>
  );
}

function DocumentType({ viewModel }: { readonly viewModel: SharedFileViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  // Null until the user opens or closes the list or picks a type. Until then, the list follows the
  // reading: closed at first, then open if a single uncertain paper comes out of it. After that,
  // the user's choice wins over any new result.
  const [chosen, setOpen] = useState<boolean | null>(null);
  const { isReading, papers } = useStore(viewModel.store);
  const { kind = 'uncertain', label = '', amountNote } = papers[0]?.intake ?? {};
  // Open at first if no type was detected, because the user can't continue without one.
  const isOpen = chosen ?? (!isReading && papers.length === 1 && kind === 'uncertain');
  const detected = papers.length > 1 ? severalDocumentsLabel(papers.length) : label;
  return (
    <>
      <View style={styles.row}>
        <Text role="status" style={styles.strong}>
          {isReading ? 'Reading document…' : `Detected: ${detected}`}
        </Text>
        <ActionButton label="Change document type" tone="quiet" onPress={() => setOpen(!isOpen)} />
      </View>
      {/* Without a type, nothing else on the screen shows this note. It may say that the payment failed. */}
      {papers.length === 1 && kind === 'uncertain' && amountNote && <Text style={styles.message}>{amountNote}</Text>}
      {isOpen && (
        <View role="group" aria-label="Document type" style={styles.row}>
          {KINDS.map((choice) => (
            <ChoiceChip
              key={choice}
              label={intakeLabel(choice)}
              selected={papers.length === 1 && choice === kind}
              onPress={() => {
                // No key is passed, because the type is chosen for the whole file and not for one
                // of its cards.
                viewModel.chooseKind(choice);
                // Stores false and not null. With null, the list would stay open after a choice of
                // the uncertain type.
                setOpen(false);
              }}
            />
          ))}
        </View>
      )}
    </>
  );
}

function Papers({ viewModel, onDone }: { readonly viewModel: SharedFileViewModel; onDone(): void }) {
  const styles = useStyles(buildCardPageStyles);
  // Selects the papers alone, so a change elsewhere in the store doesn't render all cards again.
  const papers = useStore(viewModel.store, (state) => state.papers);
  // `others` tells a single document from several. A single vehicle document gets the number 0.
  // Otherwise the number is the position among all papers, so a vehicle document behind one
  // payment is number 2.
  const [first, ...others] = papers;
  // A single paper without a type has no card, since the user has to choose the type first. Among
  // several papers, an uncertain one still gets its card.
  if (!first || (first.intake.kind === 'uncertain' && others.length === 0)) return null;
  // Undefined unless there are several papers with a known total each, all in one currency. Totals
  // of 150,000 and 27000.50 in TZS give "TZS 177,000.5", and one empty total removes the line.
  const combined = coverCombined(papers.map(({ intake }) => intake));
  return (
    <>
      {combined && (
        <Text style={styles.text}>
          {`Combined total ${combined}. Display only. It is not posted and it is not an expense.`}
        </Text>
      )}
      {papers.map((paper, index) =>
        isMoneyDocumentKind(paper.intake.kind) ? (
          <PaymentDocumentCard key={paper.key} viewModel={viewModel} paper={paper} onDone={onDone} />
        ) : (
          <VehicleDocumentCard
            key={paper.key}
            viewModel={viewModel}
            paper={paper}
            number={others.length > 0 ? index + 1 : 0}
            onDone={onDone}
          />
        ),
      )}
    </>
  );
}

/**
 * Nothing is touched before the user agrees. `done` comes last, because it clears the view model
 * and lets the caller leave the screen, while the steps before it still need the file and the
 * store.
 */
async function discard({ file, store }: SharedFileViewModel, done: () => void): Promise<void> {
  const isSure = await showChoiceDialog('Discard this document?', undefined, [
    { label: 'Keep Reviewing', value: false, tone: 'cancel' },
    { label: 'Discard', value: true, tone: 'destructive' },
  ]);
  if (!isSure) return;
  forgetSharedDocument();
  await clearSharedInbox();
  // A form that holds the file for one of its documents still has to send it. The next start deletes it then.
  const isHeld = store.getState().handedOver.size > 0;
  // The set is read after the dialog and not at the time of rendering. A file without a uri has no
  // copy to remove, but the steps before and after this one still run for it.
  if (file.uri && !isHeld) await fileStore.removeCopy(file.uri);
  done();
}

/**
 * On a wide screen, the picture and the fields share the spare width 2 to 3. Otherwise neither
 * style applies, and the preview keeps its height of 220 in place of 520.
 */
const own = StyleSheet.create({
  preview: { width: '100%', height: 220, borderRadius: PREMIUM_RADIUS.control },
  widePreview: { height: 520 },
  picture: { flexGrow: 2 },
  fields: { flexGrow: 3 },
});
