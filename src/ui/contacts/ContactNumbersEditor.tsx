import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import {
  addContactNumber,
  type ContactNumberDraft,
  isBlankNumber,
  isListedCountry,
  LISTED_COUNTRIES,
  MAX_CONTACT_NUMBERS,
  markPreferredWhatsAppNumber,
  markPrimaryCallNumber,
  removeContactNumber,
  updateContactNumber,
} from '@/records/users/contactNumbers';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface ContactNumbersEditorProps {
  readonly value: readonly ContactNumberDraft[];
  /** Gets the whole new list after every change. */
  onChange(value: readonly ContactNumberDraft[]): void;
  readonly loginPhoneNote?: string | null;
  readonly disabled?: boolean;
  /** The user tried to save. Cards without a number show an error. */
  readonly namesBlanks?: boolean;
}

const OTHER = 'other';
const COUNTRIES = [
  ...LISTED_COUNTRIES.map(({ code, label }) => ({ id: code, label })),
  { id: OTHER, label: 'Other country…' },
];

/** Edits a person's phone numbers. The caller loads and saves them. */
export function ContactNumbersEditor(props: ContactNumbersEditorProps) {
  const { value, onChange, loginPhoneNote, disabled = false, namesBlanks = false } = props;
  const styles = useStyles(buildCardPageStyles);
  const [otherCode, setOtherCode] = useState('');
  const change: typeof onChange = (next) => {
    if (!disabled) onChange(next);
  };

  const add = () => {
    if (value.length < MAX_CONTACT_NUMBERS) return change(addContactNumber(value));
    void showAlert('Contact numbers', `At most ${MAX_CONTACT_NUMBERS} numbers are allowed.`);
  };

  return (
    <View style={styles.section}>
      {loginPhoneNote && <Text style={styles.text}>{loginPhoneNote}</Text>}
      <Text style={styles.hint}>
        Primary is for calls. Mark WhatsApp only on numbers that actually use WhatsApp — it is not assumed.
      </Text>
      <View style={styles.halves}>
        {value.map((number) => (
          <NumberCard
            key={number.id}
            number={number}
            numbers={value}
            onChange={change}
            otherCode={otherCode}
            onOtherCode={setOtherCode}
            disabled={disabled}
            error={namesBlanks && isBlankNumber(number) ? 'Enter the number, or remove this card.' : null}
          />
        ))}
      </View>
      <View style={styles.row}>
        <ActionButton tone="plain" label="Add number" disabled={disabled} onPress={add} />
      </View>
    </View>
  );
}

interface NumberCardProps {
  readonly number: ContactNumberDraft;
  readonly numbers: readonly ContactNumberDraft[];
  onChange(numbers: readonly ContactNumberDraft[]): void;
  /** The last dial code typed for a country outside the list, on any card. */
  readonly otherCode: string;
  onOtherCode(code: string): void;
  readonly disabled: boolean;
  readonly error: string | null;
}

function NumberCard({ number, numbers, onChange, otherCode, onOtherCode, disabled, error }: NumberCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { id, countryCode, nationalNumber, label, isPrimaryCall, usesWhatsApp, isPreferredWhatsApp } = number;
  const isListed = isListedCountry(countryCode);
  const change = (changes: Partial<ContactNumberDraft>) => onChange(updateContactNumber(numbers, id, changes));
  const typeCode = (typed: string) => {
    const code = digitsOf(typed);
    // Don't offer a listed code to the next card as that of another country.
    onOtherCode(isListedCountry(code) ? '' : code);
    change({ countryCode: code });
  };

  return (
    <View role="group" aria-label={label || 'Contact number'} style={[styles.card, styles.half]}>
      <Text style={styles.strong}>{label || 'Contact number'}</Text>
      <CompactChoiceRow
        label="Country"
        value={isListed ? countryCode : OTHER}
        options={COUNTRIES}
        onChange={(code) => {
          if (code !== OTHER) change({ countryCode: code });
          else if (isListed) change({ countryCode: otherCode });
        }}
      />
      {!isListed && (
        <FormTextField
          label="Dial code"
          placeholder="Other dial code (e.g. 254)"
          keyboardType="number-pad"
          editable={!disabled}
          value={countryCode}
          onChangeText={typeCode}
        />
      )}
      <View style={styles.fields}>
        <FormTextField
          label="Phone number"
          placeholder="National number"
          keyboardType="phone-pad"
          editable={!disabled}
          value={nationalNumber}
          error={error}
          onChangeText={(typed) => change({ nationalNumber: typed })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Label (optional)"
          placeholder="e.g. Tanzania, Zambia truck"
          editable={!disabled}
          value={label}
          onChangeText={(typed) => change({ label: typed })}
          containerStyle={styles.field}
        />
      </View>
      <View>
        <RadioLine
          label="Primary call number"
          checked={isPrimaryCall}
          onPress={() => onChange(markPrimaryCallNumber(numbers, id))}
        />
        <CheckPressable
          checked={usesWhatsApp}
          aria-label={WHATSAPP}
          onPress={() =>
            change({ usesWhatsApp: !usesWhatsApp, isPreferredWhatsApp: !usesWhatsApp && isPreferredWhatsApp })
          }
          style={layout.line}
        >
          <Text style={styles.text}>{`${usesWhatsApp ? '☑' : '☐'} ${WHATSAPP}`}</Text>
        </CheckPressable>
        {usesWhatsApp && (
          <RadioLine
            label="Preferred WhatsApp number"
            checked={isPreferredWhatsApp}
            onPress={() => onChange(markPreferredWhatsAppNumber(numbers, id))}
          />
        )}
      </View>
      <View style={styles.links}>
        <ActionButton
          tone="quiet"
          label="Remove"
          accessibilityLabel={`Remove ${label || nationalNumber || 'this number'}`}
          disabled={disabled}
          onPress={() => onChange(removeContactNumber(numbers, id))}
        />
      </View>
    </View>
  );
}

const WHATSAPP = 'Natumia namba hii kwa WhatsApp';

interface RadioLineProps {
  readonly label: string;
  readonly checked: boolean;
  onPress(): void;
}

function RadioLine({ label, checked, onPress }: RadioLineProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <Pressable role="radio" aria-label={label} aria-checked={checked} onPress={onPress} style={layout.line}>
      <Text style={styles.text}>{`${checked ? '●' : '○'} ${label}`}</Text>
    </Pressable>
  );
}

function digitsOf(text: string): string {
  return text.replace(/\D/g, '');
}

const layout = StyleSheet.create({ line: { minHeight: 44, justifyContent: 'center' } });
