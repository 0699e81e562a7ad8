import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { addPeriodRules, newPeriodRuleId, type RegistrationPeriodRule } from '@/records/registrations/periodRules';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS, type TypeaheadOption } from '@/ui/typeahead/types';

interface PeriodRulesPanelProps {
  /** The names chosen for the export. Without any, the panel is hidden. */
  readonly registrationNames: readonly string[];
  /** The caller keeps the rules, and gets the whole new list after every change. */
  readonly rules: readonly RegistrationPeriodRule[];
  onChange(rules: readonly RegistrationPeriodRule[]): void;
  /** Each option has the plate as its label, and the current registration name as its subtitle. */
  readonly truckOptions: readonly TypeaheadOption[];
  readonly onSuggestFromHistory?: () => void;
  readonly suggestBusy?: boolean;
}

const DAY = /^\d{4}-\d\d-\d\d$/;

/** Lets the user enter until when a truck belonged to a registration name. */
export function TruckRegistrationPeriodRulesPanel(props: PeriodRulesPanelProps) {
  return props.registrationNames.length > 0 && <RulesPanel {...props} />;
}

function RulesPanel({
  registrationNames,
  rules,
  onChange,
  truckOptions,
  onSuggestFromHistory,
  suggestBusy = false,
}: PeriodRulesPanelProps) {
  const styles = useStyles(buildStyles);
  const [registration, setRegistration] = useState('');
  const [truck, setTruck] = useState('');
  const [untilDate, setUntilDate] = useState('');
  const [problem, setProblem] = useState<'registration' | 'day' | null>(null);

  const [seenNames, setSeenNames] = useState<readonly string[]>([]);
  if (seenNames !== registrationNames) {
    setSeenNames(registrationNames);
    const [only = ''] = registrationNames;
    if (registrationNames.length === 1 && !registration.trim()) setRegistration(only);
  }

  const addRule = ({ id, label, subtitle }: TypeaheadOption) => {
    const registrationName = registration.trim();
    const until = untilDate.trim();
    const truckId = String(id).trim();
    const missing = !registrationName ? 'registration' : DAY.test(until) ? null : 'day';
    setProblem(missing);
    if (missing || !truckId) return;
    const truckPlate = label.trim() || subtitle?.trim() || truckId.slice(0, 8);
    const added = addPeriodRules(rules, [
      { id: newPeriodRuleId(), registrationName, truckId, truckPlate, untilDate: until },
    ]);
    if (added === rules) return;
    onChange(added);
    setTruck('');
  };

  return (
    <View role="group" aria-label="Truck transfer periods" style={styles.panel}>
      <ExpandableDetails label="Truck transfer periods (optional)">
        <View style={styles.step}>
          <Text style={styles.text}>
            If a truck moved to another registration name, add it here with the last date it belonged to the selected
            registration. Expenses / sales on or before that date go to this registration; after that date they go to
            the other registration export.
          </Text>
          {onSuggestFromHistory && (
            <ActionButton
              label={suggestBusy ? 'Loading history…' : 'Suggest from truck history'}
              tone="plain"
              disabled={suggestBusy}
              onPress={onSuggestFromHistory}
            />
          )}
          <View style={styles.fields}>
            <TypeaheadSelect
              {...FORM_TYPEAHEAD_PROPS}
              showInitialOnFocus
              value={registration}
              options={registrationNames.map((name) => ({ id: name, label: name, subtitle: 'Registration name' }))}
              onChangeText={(text) => {
                setRegistration(text);
                setProblem(null);
              }}
              onSelect={({ label }) => setRegistration(label)}
              placeholder="Registration name for this period…"
              hint="Which registration export should include this truck until the date below?"
              error={problem === 'registration' ? 'Choose the registration name, then pick the truck again.' : null}
              containerStyle={styles.field}
            />
            <View style={styles.field}>
              <DatePickField
                label="Under this registration until (inclusive)"
                emptyLabel="Pick until date"
                value={untilDate}
                onChange={(day) => {
                  setUntilDate(day);
                  setProblem(null);
                }}
                error={problem === 'day' ? 'Set the date, then pick the truck again.' : null}
              />
            </View>
            <TypeaheadSelect
              {...FORM_TYPEAHEAD_PROPS}
              value={truck}
              options={truckOptions}
              onChangeText={setTruck}
              onSelect={addRule}
              placeholder="Add truck (plate)…"
              hint="Set until date first, then pick the truck."
              containerStyle={styles.field}
            />
          </View>
        </View>
      </ExpandableDetails>
      {rules.length > 0 && (
        <View style={styles.chips}>
          {rules.map(({ id, registrationName, truckPlate, untilDate: until }) => (
            <ChoiceChip
              key={id}
              label={`${registrationName}: ${truckPlate} → ${until} ×`}
              onPress={() => onChange(rules.filter((rule) => rule.id !== id))}
            />
          ))}
        </View>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { gap: PREMIUM_SPACE.xs },
    step: { gap: PREMIUM_SPACE.sm },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.sm },
    field: { flexGrow: 1, flexShrink: 1, flexBasis: 260 },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  });
