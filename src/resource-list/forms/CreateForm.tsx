import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { CreateButton } from './CreateButton';
import { FormBox, SendButton } from './FormBox';
import { NEW_RECORD, type RecordForms } from './recordForms';
import { useRecordForm } from './useRecordForm';

interface CreateFormProps<Draft extends object> extends PropsWithChildren {
  readonly forms: RecordForms<Draft>;
  /** Such as "Create user": the title of the form, the word on its button, and with a "+" what opens it. */
  readonly title: string;
  /** On the button that opens the form, and on the one that sends it, where they say something else. */
  readonly openLabel?: string;
  readonly sendLabel?: string;
  /** Below the title. */
  readonly help?: string;
  /** In place of opening the form as it was left. */
  onOpen?(): void;
  /** Not for forms that book or pay something. */
  readonly isSentByEnter?: boolean;
  onSend(): void;
  /** Another way to send it, such as one that keeps the form for the next record. */
  readonly alsoSend?: { readonly label: string; onPress(): void };
}

/** The form above the rows that adds a record: a button while it is closed. Its fields are its children. */
export function CreateForm<Draft extends object>({
  forms,
  title,
  openLabel = `+ ${title}`,
  sendLabel = title,
  help,
  onOpen,
  isSentByEnter,
  onSend,
  alsoSend,
  children,
}: CreateFormProps<Draft>) {
  const list = useOpenList();
  const { isOpen, isSending } = useRecordForm(forms, NEW_RECORD);
  const form = () => forms.at(list, NEW_RECORD);
  if (!isOpen) {
    return <CreateButton label={openLabel} onPress={onOpen ?? (() => form().open())} />;
  }
  return (
    <CreatePlace>
      <FormBox title={title} help={help} leaveLabel="Hide" onLeave={() => form().close()}>
        {children}
        <View style={alsoSend && styles.buttons}>
          <SendButton label={sendLabel} isSending={isSending} isPressedByEnter={isSentByEnter} onPress={onSend} />
          {alsoSend && <ActionButton {...alsoSend} tone="plain" disabled={isSending} />}
        </View>
      </FormBox>
    </CreatePlace>
  );
}

/** Where the open form stands: below the tools, as wide as the list. */
export function CreatePlace({ children }: PropsWithChildren) {
  return <View style={styles.open}>{children}</View>;
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  open: { width: '100%', paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.md },
});
