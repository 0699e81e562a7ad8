/*
 * Shows an owner's status and reason and, for roles that may manage it, a form to change them. A
 * change needs a reason and a confirmation, and is then sent to the server. If the server answers
 * a deactivation with a block that can be overridden, the user is asked once more and the same
 * change is sent again as confirmed. A saved change is shown over the report's own values until a
 * new report object arrives.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import {
  canManageTruckOwnerStatus,
  ownerDeactivationWarning,
  ownerStatusLabel,
  readStatusConfirmBlock,
  type StatusChange,
  updateOwnerStatus,
} from './ownerStatus';

interface OwnerStatusBlockProps {
  readonly token: string;
  readonly ownerId: string;
  readonly root: JsonRecord;
}

/** Shows whether the owner is active. Some roles can change it here. */
export function OwnerStatusBlock({ token, ownerId, root }: OwnerStatusBlockProps) {
  const styles = useStyles(buildCardPageStyles);
  const { currentRole } = useAuth();
  /** The status that was just saved, shown until the report reloads. */
  const [change, setChange] = useState<{ readonly of: JsonRecord; readonly sent: StatusChange }>();
  // Compares by identity: the saved change counts only for the very report object it was made on.
  // After a reload, root is another object, so the status comes from the server's data again and
  // no reset is needed.
  const sent = change?.of === root ? change.sent : null;
  // The form treats a label other than "Active" as inactive and then offers reactivation.
  const status = ownerStatusLabel(sent?.status ?? root.status);
  const reason = sent?.reason ?? fieldText(root.status_reason);
  return (
    <View style={styles.section}>
      <View style={styles.row}>
        <Text style={status === 'Active' ? styles.strong : styles.error}>{`Status: ${status}`}</Text>
        {reason !== '' && <Text style={styles.text}>{`Reason: ${reason}`}</Text>}
      </View>
      {canManageTruckOwnerStatus(currentRole) && (
        <StatusForm
          key={`${status} ${reason}`}
          token={token}
          ownerId={ownerId}
          isActive={status === 'Active'}
          before={reason}
          onChanged={(sent) => setChange({ of: root, sent })}
        />
      )}
    </View>
  );
}

/**
 * The form gets the status and reason as worked out by the parent, not the report, so it can't
 * fall back to values older than the change just saved.
 */
interface StatusFormProps extends Omit<OwnerStatusBlockProps, 'root'> {
  readonly isActive: boolean;
  /** The reason given for the last change. */
  readonly before: string;
  onChanged(change: StatusChange): void;
}

function StatusForm({ token, ownerId, isActive, before, onChanged }: StatusFormProps) {
  const styles = useStyles(buildCardPageStyles);
  // Starts with the last reason and isn't updated from props afterwards. The parent's key contains
  // status and reason, so a saved change that alters either mounts a new form with the new text.
  const [reason, setReason] = useState(before);
  const [error, setError] = useState<string | null>(null);
  const [guard, isSaving] = useActionGuard();

  // Calls itself at most once. The first call has confirm false; if the user accepts the server's
  // warning, the second has confirm true, and a failure then is reported rather than asked about
  // again.
  async function send(change: StatusChange): Promise<void> {
    try {
      await updateOwnerStatus(token, ownerId, change);
      // The parent may now replace this form through its key. The alert text below is still right,
      // because this call keeps the isActive from before the change.
      onChanged(change);
      void showAlert('Updated', isActive ? 'Truck owner set inactive.' : 'Truck owner reactivated.');
    } catch (failure) {
      // Only an unconfirmed deactivation can lead to the second question. A failed reactivation
      // goes straight to the error alert.
      const block = isActive && !change.confirm ? readStatusConfirmBlock(failure) : null;
      if (!block) {
        const sentence = parseApiError(failure, 'Could not update truck owner status.');
        void showAlert(writeFailureTitle(failure, 'Status update failed'), sentence);
        return;
      }
      const options = { confirmText: 'Set inactive anyway', destructive: true };
      if (await confirmAction('Confirm deactivation', ownerDeactivationWarning(block), options)) {
        await send({ ...change, confirm: true });
      }
    }
  }

  // The guard around this function covers the dialogs as well as the request, because both are
  // awaited here.
  async function change(): Promise<void> {
    // A reason of spaces alone becomes empty and stops here with an error on the field. The
    // trimmed text is what gets sent.
    const text = reason.trim();
    setError(text ? null : 'Enter a short reason before changing owner status.');
    if (!text) return;
    const isWanted = isActive
      ? await confirmAction(
          'Set truck owner inactive?',
          'Inactive owners stay on reports but are hidden from active owner pickers until reactivated.',
          { confirmText: 'Set inactive', destructive: true },
        )
      : await confirmAction('Reactivate truck owner?', 'This owner will appear again in active owner pickers.', {
          confirmText: 'Reactivate',
        });
    if (isWanted) await send({ status: isActive ? 'inactive' : 'active', reason: text, confirm: false });
  }

  return (
    <View style={[styles.fields, styles.form]}>
      <FormTextField
        label="Status reason (required)"
        placeholder="Why is status changing?"
        multiline
        value={reason}
        onChangeText={(text) => {
          setReason(text);
          // Clears the error on the first edit; the reason is checked again on the next press.
          setError(null);
        }}
        error={error}
        containerStyle={styles.field}
      />
      <ActionButton
        label={isActive ? 'Set inactive' : 'Reactivate owner'}
        tone={isActive ? 'danger' : 'plain'}
        busy={isSaving}
        onPress={() => void guard(change)}
        style={BESIDE_FIELD}
      />
    </View>
  );
}

/** Aligns the button with the field, which has a label above it. */
const BESIDE_FIELD = { marginTop: 24 };
