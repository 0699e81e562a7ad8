/*
 * Lets a permitted user replace the driver of a running trip, or move a busy driver over from
 * another trip. The panel shows the current driver and a button, and the form appears once the
 * shared session holds this trip and token. Drafts and the saving flag live in that session, so
 * every mounted panel sees the same open form. A change goes out first. If the server answers that
 * the driver is busy, the conflict is put into the draft, and that is what makes a transfer of
 * both trips possible.
 */
import { useEffect, useState, useSyncExternalStore } from 'react';
import { Text, View } from 'react-native';

import { parseApiError } from '@/core/http/errorSentences';
import { buildSubmissionError } from '@/core/http/requireBooked';
import type { SubmissionOutcome } from '@/core/http/submissionMemory';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { ChoiceField } from '../forms/ChoiceField';
import { FormArea, FormButtons, FormField } from '../forms/FormArea';
import { driverOptions } from '../forms/pickerOptions';
import { createPremiumStyles } from '../screen/tripsStyles';
import {
  closeChangeDriver,
  getChangeDriverForm,
  markChangeDriverSaving,
  requestOpenChangeDriver,
  selectReplacementDriver,
  subscribeChangeDriver,
  updateChangeDriverDraft,
} from './changeDriverSession';
import {
  fetchActiveDrivers,
  isDriverHandoverReady,
  readDriverBusyConflict,
  sendDriverChange,
  sendDriverTransfer,
} from './driverChangeRequests';
import { canChangeActiveDriver, canTransferDriverBetweenTrips } from './driverRights';

interface ChangeDriverPanelProps {
  readonly token: string;
  readonly role: string;
  readonly tripId: string;
  readonly trip: JsonRecord;
  /** If this list is empty, the panel loads the drivers itself. */
  readonly drivers: readonly JsonRecord[];
}

const STATUS = fieldList('status', 'trip_status');
const NUMBER = fieldList('trip_number', 'tripNumber');
const DRIVER = fieldList('driver_first_name', 'driver_middle_name', 'driver_last_name', 'driver');
/**
 * Compared with the status in lower case, so 'Active' counts as running too. A trip with a status
 * outside this list gets no panel.
 */
const RUNNING = ['open', 'active', 'not_started', 'not_complete'];

/** Gives a trip another driver, as long as it isn't closed. */
export function ChangeDriverPanel(props: ChangeDriverPanelProps) {
  const { token, role, tripId, trip } = props;
  const isRunning = RUNNING.includes(firstPresentText(trip, STATUS).toLowerCase());
  const mayChange = Boolean(token && tripId) && isRunning && canChangeActiveDriver(role);
  // An empty token skips the request to the server, so nothing is asked for users who may not
  // change drivers.
  const isReady = useHandoverReady(mayChange ? token : '');
  const styles = useStyles(createPremiumStyles);
  const form = useSyncExternalStore(subscribeChangeDriver, getChangeDriverForm);
  // This return has to stay below the hooks, which React needs to run in the same order on each
  // render.
  if (!mayChange || !isReady) return null;
  const open = () => {
    // An idle form of another trip is replaced and its draft is lost. Opening fails only while a
    // change is being saved.
    if (!requestOpenChangeDriver(tripId, token)) {
      void showAlert('Change driver', 'Close the other Change Driver form first.');
    }
  };
  return (
    <View style={{ gap: 8 }}>
      <View style={styles.buttons}>
        <Text style={styles.text}>
          {`Current driver: ${joinFilled(fieldTexts(trip, DRIVER), ' ') || 'No driver assigned'}`}
        </Text>
        {form?.tripId !== tripId && <ActionButton label="Change Driver" tone="quiet" onPress={open} />}
      </View>
      {form?.tripId === tripId && form.token === token && <ChangeDriverForm {...props} />}
    </View>
  );
}

/** True until the server says that it can't change drivers. */
function useHandoverReady(token: string): boolean {
  // Holds the refused token instead of a flag. When the token changes, the old refusal no longer
  // matches, so no reset is needed.
  const [refusedFor, setRefusedFor] = useState('');
  useEffect(() => {
    if (!token) return;
    // Cleared on unmount or when the token changes, so that a late answer for an old token is
    // ignored.
    let isWanted = true;
    void isDriverHandoverReady(token).then((isReady) => isWanted && setRefusedFor(isReady ? '' : token));
    return () => {
      isWanted = false;
    };
  }, [token]);
  return token !== '' && refusedFor !== token;
}

function useDrivers({ token, drivers }: ChangeDriverPanelProps) {
  const [read, setRead] = useState<readonly JsonRecord[]>([]);
  // The effect depends on this boolean and not on the array, so a new but equally empty list
  // doesn't load the drivers again.
  const isMissing = drivers.length === 0;
  useEffect(() => {
    if (!isMissing) return;
    let isWanted = true;
    // A failed load is dropped silently, and the choices stay as they were.
    fetchActiveDrivers(token).then(
      (rows) => isWanted && setRead(rows),
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, [token, isMissing]);
  return driverOptions(isMissing ? read : drivers);
}

function ChangeDriverForm(props: ChangeDriverPanelProps) {
  const { role, tripId } = props;
  const styles = useStyles(createPremiumStyles);
  const options = useDrivers(props);
  const form = useSyncExternalStore(subscribeChangeDriver, getChangeDriverForm);
  // The session can be closed while this component is still mounted, and then there is no draft to
  // show.
  if (!form) return null;
  const { draft, isSaving } = form;
  // Locks the text fields during a save. The driver field doesn't get this, but
  // `selectReplacementDriver` ignores choices made in that time.
  const field = { editable: !isSaving };
  return (
    <FormArea>
      <FormField wide>
        <ChoiceField
          label="Replacement driver"
          placeholder="Search replacement driver"
          hint="Choose an existing driver."
          options={options}
          choice={draft.driver}
          onChoose={selectReplacementDriver}
        />
      </FormField>
      <FormField>
        <FormTextField
          {...field}
          label="Handover date and time"
          value={draft.when}
          onChangeText={(when) => updateChangeDriverDraft({ when })}
        />
      </FormField>
      <FormField>
        <FormTextField
          {...field}
          label="Reason for replacement"
          value={draft.reason}
          onChangeText={(reason) => updateChangeDriverDraft({ reason })}
        />
      </FormField>
      <FormField>
        <FormTextField
          {...field}
          label="Handover location, if verified"
          value={draft.location}
          onChangeText={(location) => updateChangeDriverDraft({ location })}
        />
      </FormField>
      {draft.conflict && (
        <Text role="alert" style={[styles.text, styles.failureText, { flexBasis: '100%' }]}>
          {`${draft.conflict.message} The current driver stays on this trip.`}
        </Text>
      )}
      <FormButtons>
        <ActionButton
          label="Confirm driver change"
          busy={isSaving}
          disabled={!draft.driver.id}
          onPress={() => void changeDriver(props)}
        />
        <ActionButton
          label="Cancel"
          accessibilityLabel="Cancel driver change"
          tone="plain"
          disabled={isSaving}
          onPress={() => closeChangeDriver(tripId)}
        />
        {draft.conflict && canTransferDriverBetweenTrips(role) && (
          <ActionButton
            label="Review transfer of both trips"
            accessibilityLabel="Review driver transfer"
            tone="quiet"
            disabled={isSaving}
            onPress={() => void reviewTransfer(props)}
          />
        )}
      </FormButtons>
    </FormArea>
  );
}

const EARLIER_TRY =
  'An earlier attempt had already worked. It was saved with the time and reason that you entered then.';

/** Sends a driver change or a transfer. Returns null if it was saved, otherwise the error. */
async function save(
  { tripId }: ChangeDriverPanelProps,
  send: () => Promise<SubmissionOutcome>,
  [title, message]: readonly [title: string, message: string],
): Promise<{ readonly error: unknown } | null> {
  markChangeDriverSaving(true);
  const outcome = await send();
  // Must come before `closeChangeDriver`, which does nothing while the form is marked as saving.
  markChangeDriverSaving(false);
  // After a failure the form stays open with its draft. The draft keeps its idempotency key, so
  // another try with the same driver carries the same key.
  if (outcome.status === 'refused') return { error: outcome.error };
  if (outcome.status === 'unknown' || outcome.status === 'held') return { error: buildSubmissionError(outcome) };
  closeChangeDriver(tripId);
  // Any outcome that gets here without being 'booked' is reported as the success of an earlier
  // attempt, because the values in the form may differ from the saved ones.
  void showAlert(title, outcome.status === 'booked' ? message : EARLIER_TRY);
  return null;
}

async function changeDriver(props: ChangeDriverPanelProps): Promise<void> {
  const form = getChangeDriverForm();
  // Reads the session again instead of using rendered values, so a second press during a save is
  // stopped even before the button is redrawn.
  if (!form?.draft.driver.id || form.isSaving) return;
  const failure = await save(props, () => sendDriverChange(props.token, props.tripId, form.draft), [
    'Driver changed',
    'The trip stays open. The previous driver remains in the assignment history.',
  ]);
  if (!failure) return;
  const message = parseApiError(failure.error, 'Could not change the driver.');
  const conflict = readDriverBusyConflict(failure.error, message);
  // A busy driver is shown inside the form, where roles with the right to do so can go on to the
  // transfer. Other errors appear as an alert.
  if (conflict) updateChangeDriverDraft({ conflict });
  else void showAlert('Change driver', message);
}

async function reviewTransfer(props: ChangeDriverPanelProps): Promise<void> {
  const form = getChangeDriverForm();
  const conflict = form?.draft.conflict;
  // Without the id of the other trip there is nothing to transfer from.
  if (!conflict?.otherTripId || form?.isSaving) return;
  if (!form?.draft.reason.trim()) {
    return showAlert('Transfer driver', 'Enter the reason for this transfer before confirming both trips.');
  }
  const { otherTripNumber, otherPlate } = conflict;
  const number = firstPresentText(props.trip, NUMBER);
  // With the number 12 and the plate 'T 1', this gives 'Trip #12 (T 1)'. With both empty, it gives
  // 'The other open trip', because an empty plate adds nothing.
  const other = `${otherTripNumber ? `Trip #${otherTripNumber}` : 'The other open trip'}${otherPlate && ` (${otherPlate})`}`;
  const question = `${other} currently has this driver.\n${number ? `Trip #${number}` : 'This trip'} will receive the driver.\n\nBoth trips stay open. History is kept for both.`;
  if (!(await confirmAction('Transfer driver', question, { confirmText: 'Transfer both trips' }))) return;
  // Sends the draft and conflict as they were when the button was pressed, which are the ones the
  // question was built from.
  const send = () => sendDriverTransfer(props.token, props.tripId, form.draft, conflict);
  const failure = await save(props, send, [
    'Driver transferred',
    'Both trips stay open. Assignment history was kept for each trip.',
  ]);
  // The conflict stays in the draft after a failure, so the transfer button remains and the user
  // can try again.
  if (failure) void showAlert('Transfer driver', parseApiError(failure.error, 'Could not transfer the driver.'));
}
