import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { CreateButton } from './CreateButton';
import { FormBox, SendButton } from './FormBox';
import { NEW_RECORD_ID, type RecordForms } from './recordForms';
import { useRecordForm } from './useRecordForm';

interface CreateFormProps<Draft extends object> extends PropsWithChildren {
  readonly forms: RecordForms<Draft>;
  /** For example "Create user". The buttons use it too: "+ Create user" opens the form, "Create user" sends it. */
  readonly title: string;
  /** Other labels for the buttons that open and send the form. */
  readonly openLabel?: string;
  readonly sendLabel?: string;
  /** Shown below the title. */
  readonly help?: string;
  /** Replaces the default, which opens the form as it was left. */
  onOpen?(): void;
  /** Replaces the default, which keeps everything for the next time. */
  onLeave?(): void;
  /** Don't use it for forms that book or pay something. */
  readonly isSentByEnter?: boolean;
  onSend(): void;
  /** A second way to send the form, such as one that keeps it open for the next record. */
  readonly alsoSend?: { readonly label: string; onPress(): void };
}

/** The form for a new record, above the rows. While it is closed, only a button shows. `children` are its fields. */
export function CreateForm<Draft extends object>({
  forms,
  title,
  openLabel = `+ ${title}`,
  sendLabel = title,
  help,
  onOpen,
  onLeave,
  isSentByEnter,
  onSend,
  alsoSend,
  children,
}: CreateFormProps<Draft>) {
  const list = useOpenList();
  const { isOpen, isSending } = useRecordForm(forms, NEW_RECORD_ID);
  const form = () => forms.getForm(list, NEW_RECORD_ID);
  if (!isOpen) {
    return <CreateButton label={openLabel} onPress={onOpen ?? (() => form().open())} />;
  }
  return (
    <CreatePlace>
      <FormBox title={title} help={help} leaveLabel="Hide" onLeave={onLeave ?? (() => form().close())}>
        {children}
        <View style={alsoSend && styles.buttons}>
          <SendButton label={sendLabel} isSending={isSending} isPressedByEnter={isSentByEnter} onPress={onSend} />
          {alsoSend && <ActionButton {...alsoSend} tone="plain" disabled={isSending} />}
        </View>
      </FormBox>
    </CreatePlace>
  );
}

/** Puts the open form below the toolbar, as wide as the list. */
export function CreatePlace({ children }: PropsWithChildren) {
  return <View style={styles.open}>{children}</View>;
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  open: { width: '100%', paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.md },
});
