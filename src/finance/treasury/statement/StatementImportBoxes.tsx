import { type PropsWithChildren, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { expenseRepairMessage, importResultMessage, importStatusMessage, readImportLines } from './statementImport';

interface AccountBoxProps {
  readonly token: string | null;
  readonly accountId: string;
}

function recordOf(reply: unknown): JsonRecord {
  return isJsonRecord(reply) ? reply : {};
}

/** Sends lines of the bank's own statement to the server, which matches them with the account's transactions. */
export function BankStatementImportBox({ token, accountId }: AccountBoxProps) {
  const [text, setText] = useState('');
  const [reply, setReply] = useState<JsonRecord | null>(null);
  const [guard, busy] = useActionGuard();
  const send = (isPreview: boolean) =>
    guard(async () => {
      if (!token) return;
      const path = isPreview
        ? apiPath`/bank-accounts/${accountId}/statement-import/preview`
        : apiPath`/bank-accounts/${accountId}/statement-import`;
      try {
        const lines = { lines: readImportLines(text) };
        const answer = recordOf(await fetchAuthedResourcePost(path, token, lines, { onlyReads: isPreview }));
        setReply(answer);
        void showAlert('Statement import', importResultMessage(answer, isPreview));
      } catch (error) {
        void showAlert('Statement import', parseApiError(error, 'Could not preview the statement.'));
      }
    });
  return (
    <Box title="Import statement">
      <FormHelp text="One line: date,amount,debit|credit,reference,description. Matching does not create a payment." />
      <FormTextField
        aria-label="Statement lines"
        placeholder="2026-01-15,1000,debit,REF1,Fuel"
        multiline
        numberOfLines={3}
        autoCapitalize="none"
        autoCorrect={false}
        value={text}
        onChangeText={setText}
      />
      <View style={layout.buttons}>
        <ActionButton label="Preview match" tone="plain" disabled={busy} onPress={() => void send(true)} />
        <ActionButton label="Save match only" tone="plain" disabled={busy} onPress={() => void send(false)} />
      </View>
      {reply && <FormHelp text={importStatusMessage(reply)} />}
    </Box>
  );
}

/** Adds missing payments for expenses that were paid from this account. */
export function BankExpenseRepairBox({ token, accountId }: AccountBoxProps) {
  const [reply, setReply] = useState<JsonRecord | null>(null);
  const [guard, busy] = useActionGuard();
  const path = `${apiPath`/bank-accounts/${accountId}`}/repair-expense-payments`;
  const count = typeof reply?.count === 'number' ? reply.count : null;

  const preview = () =>
    guard(async () => {
      if (!token) return;
      try {
        setReply(recordOf(await fetchAuthedResource(path, token)));
      } catch (error) {
        void showAlert('Expense repair', parseApiError(error, 'Could not preview the repair.'));
      }
    });
  const confirm = () =>
    guard(async () => {
      if (!token) return;
      try {
        const answer = recordOf(await fetchAuthedResourcePost(path, token, { confirm_repair: true }));
        setReply(answer);
        void showAlert('Expense repair', expenseRepairMessage(answer));
      } catch (error) {
        void showAlert('Expense repair', parseApiError(error, 'Repair was not applied.'));
      }
    });
  return (
    <Box title="Repair missing expense payments">
      <FormHelp text="Preview first. Confirm posts only expenses that still have no payment, and it is safe to run again." />
      {count !== null && <FormHelp text={`Missing payments: ${count}. The preview doesn't save anything.`} />}
      <View style={layout.buttons}>
        <ActionButton label={busy ? 'Working…' : 'Preview repair'} tone="plain" disabled={busy} onPress={preview} />
        <ActionButton label="Confirm repair" tone="plain" disabled={busy || count === null} onPress={confirm} />
      </View>
    </Box>
  );
}

function Box({ title, children }: PropsWithChildren<{ readonly title: string }>) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.box}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const layout = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      flexGrow: 1,
      flexBasis: 320,
      maxWidth: '100%',
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    title: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
  });
