/*
 * Draws the upload form as cards that share one view model store: the document and its amounts,
 * the dollar figures, the records, and the posting step. The cards hold no form state of their
 * own; they read the store and send edits through `viewModel.change`, which also cancels an
 * earlier review. The root component adds what concerns the whole page: unsettled submissions, a
 * failed directory read and the question before closing. Once the review is locked, the fields
 * become read-only and the upload button turns into "Next document".
 */
import { useSyncExternalStore } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { mapLoaded } from '@/core/actions/loaded';
import { getUnconfirmedSubmissions, subscribeSubmissions } from '@/core/http/submissionMemory';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { FactLines } from '@/ui/figures/FactLines';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { OpenSubmissions } from '@/ui/submissions/OpenSubmissions';

import { POST_BUTTON } from './documentPostingActions';
import type { PostingChoices } from './documentReview';
import { ACCOUNTING_ACTIONS, type DocumentReviewDraft, EMPTY_REVIEW_DRAFT } from './documentReviewDraft';
import { DOCUMENT_REVIEW_BUSY_KEY, DOCUMENT_REVIEWS_PATH } from './documentReviewInternals';
import type { DocumentReviewViewModel } from './documentReviewViewModel';
import { UPLOAD_BUTTON } from './documentUploadActions';
import { RecordPick } from './RecordPick';

interface ViewModelProps {
  readonly viewModel: DocumentReviewViewModel;
}

export function UploadReview({ token, viewModel }: ViewModelProps & { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  useAutoReload(viewModel);
  // On a wide screen the posting card sits under the amounts, and on a narrow one it comes last,
  // after the records. It keeps nothing in local state, so moving it between the columns when the
  // width changes loses nothing.
  const { isWide } = useLayoutBreakpoint();
  // Selecting the directory alone keeps typing in the form from rendering the whole page again.
  // The cards subscribe for themselves.
  const directory = useStore(viewModel.store, (state) => state.directory);
  // React compares snapshots by identity, so the filter by path is applied while rendering. A
  // snapshot function that built a new array on each call would make React render again and again.
  const open = useSyncExternalStore(subscribeSubmissions, getUnconfirmedSubmissions);
  // The state is read at the moment of closing, not at the last render, so an edit or a post that
  // has just begun is taken into account.
  useBeforeClose(() => {
    const { review, entry, busy } = viewModel.store.getState();
    // The draft is compared by identity. Each call of `change` builds a new object, so a field
    // that was typed in and emptied again still leads to the question. A locked review has nothing
    // left to lose and closes at once.
    if (review?.isLocked || entry === EMPTY_REVIEW_DRAFT) return true;
    // `POST_BUTTON` marks both the review of the amounts and the posting itself, so closing is
    // refused during either. While a file is uploading, the user is asked about discarding
    // instead.
    return busy.get(DOCUMENT_REVIEW_BUSY_KEY) === POST_BUTTON ? refuseCloseWhileSending() : confirmDiscard('document');
  });
  return (
    <>
      <OpenSubmissions
        token={token}
        open={open.filter(({ path }) => path.startsWith(`${DOCUMENT_REVIEWS_PATH}/`))}
        onSettled={viewModel.load}
      />
      <ReadFailure message={directory.message} onRetry={viewModel.load} />
      <View style={styles.halves}>
        <View style={styles.half}>
          <DocumentCard viewModel={viewModel} />
          <DollarCard viewModel={viewModel} />
          {isWide && <PostingCard viewModel={viewModel} />}
        </View>
        <View style={styles.half}>
          <RecordsCard viewModel={viewModel} />
          {!isWide && <PostingCard viewModel={viewModel} />}
        </View>
      </View>
    </>
  );
}

/**
 * Holds the file, the amount and the accounting action. The busy entry stores which button started
 * the work, so this button shows progress for an upload and is disabled during a review or post.
 * After locking, just the chosen action stays in the row and presses on it are ignored.
 */
function DocumentCard({ viewModel }: ViewModelProps) {
  const styles = useStyles(buildCardPageStyles);
  const { review, entry, lacksAction, busy } = useStore(viewModel.store);
  // Before the first upload there is no review, and the form counts as unlocked, so the user can
  // fill it in ahead of the document.
  const isLocked = review?.isLocked ?? false;
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        {isLocked ? (
          <ActionButton label="Next document" onPress={viewModel.startAnother} />
        ) : (
          <ActionButton
            label="Upload document"
            tone={review ? 'plain' : 'primary'}
            busy={busy.get(DOCUMENT_REVIEW_BUSY_KEY) === UPLOAD_BUTTON}
            disabled={busy.get(DOCUMENT_REVIEW_BUSY_KEY) === POST_BUTTON}
            onPress={() => void viewModel.upload()}
          />
        )}
        <Text style={styles.text}>{review?.fileName || 'Waiting for one shared PDF or image.'}</Text>
      </View>
      {review?.needsReview && <Text style={styles.message}>Needs Review</Text>}
      <View style={styles.fields}>
        <AmountField viewModel={viewModel} field="amount" label="Amount" />
      </View>
      <CompactChoiceRow<DocumentReviewDraft['action']>
        label="Accounting action"
        value={entry.action}
        options={ACCOUNTING_ACTIONS.filter(({ id }) => !isLocked || id === entry.action)}
        error={lacksAction ? 'Choose the accounting action.' : null}
        onChange={(action) => !isLocked && viewModel.change({ action })}
      />
    </View>
  );
}

/**
 * Of these three fields, the USD amount alone decides the currency: as soon as it is filled,
 * `buildDocumentReviewEdit` sends the document as USD. A rate or a TZS equivalent without it
 * leaves the currency as it was read.
 */
function DollarCard({ viewModel }: ViewModelProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={styles.card}>
      <Text style={styles.strong}>USD confirmation</Text>
      <View style={styles.fields}>
        <AmountField viewModel={viewModel} field="usdAmount" label="USD amount" />
        <AmountField viewModel={viewModel} field="rate" label="Exchange rate, TZS per USD" />
        <AmountField viewModel={viewModel} field="tzsAmount" label="TZS equivalent on the books" />
      </View>
    </View>
  );
}

interface AmountFieldProps extends ViewModelProps {
  /**
   * These are the draft's amounts, kept as typed text. `RecordsCard` subtracts this union from the
   * draft's keys to get the record fields, so an amount added to the draft has to be added here
   * too.
   */
  readonly field: 'amount' | 'usdAmount' | 'rate' | 'tzsAmount';
  readonly label: string;
}

/**
 * The text is formatted both when shown and when typed. The first is needed because an amount read
 * from the document enters the store unformatted, and the second keeps the store in step with what
 * the user sees.
 */
function AmountField({ viewModel, field, label }: AmountFieldProps) {
  const styles = useStyles(buildCardPageStyles);
  // Selecting a single string means that typing in one amount doesn't render the other amount
  // fields through this subscription.
  const value = useStore(viewModel.store, ({ entry }) => entry[field]);
  const isLocked = useStore(viewModel.store, ({ review }) => review?.isLocked ?? false);
  // An exchange rate keeps all its decimals.
  const format = (text: string) => formatDecimalAmountTyping(text, field === 'rate' ? -1 : 2);
  return (
    <FormTextField
      label={label}
      value={format(value)}
      onChangeText={(text) => viewModel.change({ [field]: format(text) })}
      number="amount"
      editable={!isLocked}
      containerStyle={styles.small}
    />
  );
}

function RecordsCard({ viewModel }: ViewModelProps) {
  const styles = useStyles(buildCardPageStyles);
  const { directory, review, entry } = useStore(viewModel.store);
  // Each picker gets its own list, still wrapped as a `Loaded` value, because all the lists arrive
  // in one directory request.
  const listed = (name: keyof PostingChoices) => mapLoaded(directory, (lists) => lists[name]);
  const isLocked = review?.isLocked ?? false;
  const suggested = review?.suggested;
  // Builds the props that the pickers share. The excluded keys leave just the fields that hold a
  // `PickerChoice`. It is spread first in each picker so that a later prop can replace one of
  // these, as the truck does with `onChange`: choosing a truck has to go through `chooseTruck`
  // rather than a plain change of the field.
  const at = (field: Exclude<keyof DocumentReviewDraft, 'action' | AmountFieldProps['field']>) => ({
    value: entry[field],
    isLocked,
    // The computed key makes one function serve all these fields: for `bank`, a pick of b becomes
    // `change({ bank: b })`, which leaves the other fields alone and makes a new review necessary.
    onChange: (choice: DocumentReviewDraft[typeof field]) => viewModel.change({ [field]: choice }),
  });
  return (
    <View style={styles.card}>
      <View style={styles.fields}>
        <RecordPick {...at('bank')} label="Company bank" options={listed('banks')} suggested={suggested?.banks} />
        <RecordPick
          {...at('fromSupplier')}
          label="Supplier the money leaves"
          options={listed('suppliers')}
          suggested={suggested?.suppliers}
        />
        <RecordPick {...at('toSupplier')} label="Supplier receiving the money" options={listed('suppliers')} />
        <RecordPick
          {...at('truck')}
          label="Truck"
          options={listed('trucks')}
          suggested={suggested?.trucks}
          onChange={viewModel.chooseTruck}
        />
        <RecordPick
          {...at('person')}
          label="Person / truck owner"
          options={listed('people')}
          suggested={suggested?.people}
        />
        <RecordPick {...at('expenseType')} label="Expense type" options={listed('expenseTypes')} />
      </View>
      <TruckRoutes viewModel={viewModel} />
    </View>
  );
}

/** The owner of the chosen truck, and the open routes that the money can be charged to. */
function TruckRoutes({ viewModel }: ViewModelProps) {
  const styles = useStyles(buildCardPageStyles);
  const { routes, entry, directory, review } = useStore(viewModel.store);
  const isLocked = review?.isLocked ?? false;
  // There is no value while no truck is chosen, and there may be none while the routes load or
  // after a failed read. The owner note and the route chips depend on it.
  const known = routes?.value;
  // The owner comes as an id and is looked up among the people of the directory. A blank owner id
  // finds nobody, because `readPostingChoices` drops entries without an id.
  const owner = known && directory.value?.people.find(({ id }) => id === known.ownerId);
  // With plate T1 and an owner labelled P, the note begins "T1 owner is P." If the owner isn't
  // found, or the directory hasn't loaded, the general sentence is shown. The note doesn't fill in
  // the person field.
  const ownerNote = owner
    ? `${known.plate || 'Truck'} owner is ${owner.label}. Confirm that person before posting.`
    : 'Confirm the truck owner before posting.';
  return (
    <>
      {known && !isLocked && <Text style={styles.message}>{ownerNote}</Text>}
      <Text style={styles.strong}>Open route</Text>
      <ReadFailure message={routes?.message} onRetry={viewModel.readRoutes} />
      {known?.routes.length === 0 && (
        <Text style={styles.message}>
          This truck has no open route. Use an indirect truck expense. A route will not be invented.
        </Text>
      )}
      {known && known.routes.length > 0 ? (
        <View role="group" aria-label="Open route" style={styles.row}>
          {known.routes.map((route) => {
            // Pressing the chosen route again clears it, since a row of chips has no other way
            // back to none. The cleared route has an empty id, which is sent as null.
            const isChosen = route.id === entry.route.id;
            return (
              <ChoiceChip
                key={route.id}
                label={route.label}
                selected={isChosen}
                onPress={() => !isLocked && viewModel.change({ route: isChosen ? { id: '', label: '' } : route })}
              />
            );
          })}
        </View>
      ) : (
        <Text style={styles.hint}>No open route is selected.</Text>
      )}
    </>
  );
}

/** What posting will move, according to the server, and the button to post it. */
function PostingCard({ viewModel }: ViewModelProps) {
  // One button carries two steps: the first press has the server review the amounts, and the next
  // one posts them. Any edit in between resets `isReviewed`, so the label falls back to "Review
  // amounts". The second button appears only while the server's similar payments are in the store,
  // and repeats the current step with the user's word that this payment is different.
  const styles = useStyles(buildCardPageStyles);
  const { review, isReviewed, similar, message, busy } = useStore(viewModel.store);
  const isLocked = review?.isLocked ?? false;
  const isWorking = busy.get(DOCUMENT_REVIEW_BUSY_KEY) === POST_BUTTON;
  // After an edit the old summary is still in `review`, so its presence isn't enough: it is shown
  // only while it matches the form. A locked document shows it regardless, because nothing can
  // change any more.
  const isSummedUp = review !== null && review.summary.length > 0 && (isReviewed || isLocked);
  return (
    <View style={styles.card}>
      <Notice message={message} />
      {isSummedUp && <FactLines lines={review.summary} />}
      {similar.map((payment) => (
        <Text key={payment} style={styles.message}>{`Previous similar payment ${payment}`}</Text>
      ))}
      {!isLocked && (
        <View style={styles.row}>
          <ActionButton
            label={isReviewed ? 'Confirm & Post' : 'Review amounts'}
            tone={review ? 'primary' : 'plain'}
            disabled={!review || busy.get(DOCUMENT_REVIEW_BUSY_KEY) === UPLOAD_BUTTON}
            busy={isWorking}
            onPress={() => void viewModel.confirmAndPost(false)}
          />
          {similar.length > 0 && (
            <ActionButton
              label="This is a different payment. Post it."
              tone="plain"
              busy={isWorking}
              onPress={() => void viewModel.confirmAndPost(true)}
            />
          )}
        </View>
      )}
    </View>
  );
}
