import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { FormBox, SendButton } from './FormBox';
import type { RecordForms } from './recordForms';
import { useRecordForm } from './useRecordForm';

interface RowFormProps<Draft extends object> extends PropsWithChildren {
  readonly forms: RecordForms<Draft>;
  readonly rowId: string;
  readonly title: string;
  readonly help?: string;
  readonly sendLabel?: string;
  /** Don't use it for forms that book or pay something. */
  readonly isSentByEnter?: boolean;
  onSend(): void;
}

/** The form that changes a record, inside its card. Shows nothing while it is closed. `children` are its fields. */
export function RowForm<Draft extends object>({
  forms,
  rowId,
  title,
  help,
  sendLabel = 'Save Changes',
  isSentByEnter,
  onSend,
  children,
}: RowFormProps<Draft>) {
  const list = useOpenList();
  const { isOpen, isSending } = useRecordForm(forms, rowId);
  if (!isOpen) return null;
  const cancel = () => forms.getForm(list, rowId).close();
  return (
    <FormBox title={title} help={help} leaveLabel="Cancel" onLeave={cancel}>
      {children}
      <View style={styles.buttons}>
        <SendButton label={sendLabel} isSending={isSending} isPressedByEnter={isSentByEnter} onPress={onSend} />
        <ActionButton label="Cancel" tone="plain" disabled={isSending} onPress={cancel} />
      </View>
    </FormBox>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
});
