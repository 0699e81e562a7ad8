import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { FINANCIAL_EXPORT_FROM_EMAIL } from '@/reports/sharing/mailSettings';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';
import { isValidEmailAddress, recipientOptions } from './emailContacts';
import { buildExportStyles } from './exportStyles';
import { useFinancialExport } from './FinancialExportContext';
import { runZipEmailShare } from './zipExport';

export function ZipEmailSection() {
  const styles = useStyles(buildExportStyles);
  const { viewModel, state, heads, moduleTitle } = useFinancialExport();
  const { recipients } = state;
  const setRecipients = (changed: readonly string[]) => viewModel.store.setState({ recipients: changed });
  const [text, setText] = useState('');

  const add = (typed: string) => {
    const address = typed.trim();
    if (!isValidEmailAddress(address)) return void showAlert('Email', 'Enter a valid email address.');
    const isTaken = recipients.some((other) => other.toLowerCase() === address.toLowerCase());
    if (!isTaken) setRecipients([...recipients, address]);
    setText('');
  };
  return (
    <ExpandableDetails label="Share ZIP by email">
      <View style={styles.step}>
        <Text style={styles.text}>
          {'From: '}
          <Text style={styles.strong}>{FINANCIAL_EXPORT_FROM_EMAIL}</Text>
          {
            ' — type any recipient address or pick a contact (users, customers, suppliers). You can add several recipients.'
          }
        </Text>
        <View style={[styles.fields, styles.topAligned]}>
          <TypeaheadSelect
            {...FORM_TYPEAHEAD_PROPS}
            label={null}
            filtered
            value={text}
            options={text.trim() ? recipientOptions(state.contacts, recipients, text) : []}
            onChangeText={setText}
            onSelect={({ id }) => add(String(id))}
            placeholder="Search contact or type email…"
            hint="Type a full email and tap Add, or pick from contacts."
            containerStyle={styles.field}
          />
          <ActionButton label="Add email" tone="plain" onPress={() => add(text)} />
        </View>
        {recipients.length > 0 && (
          <View style={styles.row}>
            {recipients.map((address) => (
              <ChoiceChip
                key={address}
                label={`${address} ×`}
                onPress={() => setRecipients(recipients.filter((other) => other !== address))}
              />
            ))}
          </View>
        )}
        <ActionButton
          label={state.isExporting ? 'Sending…' : 'Send ZIP by email'}
          tone="plain"
          busy={state.isExporting}
          onPress={() => void runZipEmailShare(viewModel, { ...heads, moduleTitle })}
        />
      </View>
    </ExpandableDetails>
  );
}
