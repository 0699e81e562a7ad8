import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { useIsInFrontCheck } from '@/ui/dialogs/windowOrder';
import { FieldError } from '@/ui/inputs/FieldError';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { useDroppedTextMessage } from '@/ui/typeahead/useDroppedTextMessage';

import type { HrEmployeeRow } from './hrShell';

interface EmployeeChoiceProps {
  readonly employees: readonly HrEmployeeRow[];
  readonly employeeId: string;
  onEmployeeId(id: string): void;
}

/** More lines would push the form off the page. A few letters of a name are enough to find anybody. */
const MOST_LINES = 8;

/**
 * Chooses the employee that a form is about. The selected employee stays visible while the user searches for another
 * one.
 */
export function EmployeeChoice({ employees, employeeId, onEmployeeId }: EmployeeChoiceProps) {
  const styles = useStyles(buildStyles);
  const [query, setQuery] = useState('');
  const words = query.toLowerCase().split(/\s+/).filter(Boolean);
  const selected = employees.find(({ id }) => fieldText(id) === employeeId);
  const found = employees.filter((employee) => {
    const text = `${fieldText(employee.full_name)} ${fieldText(employee.employee_code)}`.toLowerCase();
    return employee !== selected && words.every((word) => text.includes(word));
  });
  const chosen = selected ? { id: employeeId, label: fieldText(selected.full_name) } : null;
  const dropped = useDroppedTextMessage(chosen, useIsInFrontCheck());
  const offered = selected && words.length === 0 ? [] : found.slice(0, MOST_LINES);
  const choose = (employee: HrEmployeeRow) => {
    setQuery('');
    onEmployeeId(fieldText(employee.id));
  };
  return (
    <View role="group" aria-label="Employee" style={styles.whole}>
      {selected && <Line employee={selected} isSelected onPress={() => setQuery('')} />}
      <SearchTextField
        placeholder={selected ? 'Search for another employee' : 'Search employees'}
        value={query}
        onChangeText={(text) => {
          dropped.forget();
          setQuery(text);
        }}
        onBlur={() => {
          if (chosen && words.length > 0) dropped.tell({ text: query.trim(), left: chosen }, found.length === 0);
        }}
        autoCorrect={false}
        onSubmitEditing={() => {
          const [only, ...others] = found;
          if (only && others.length === 0) choose(only);
        }}
      />
      <FieldError message={dropped.message} />
      {offered.map((employee) => (
        <Line key={fieldText(employee.id)} employee={employee} onPress={() => choose(employee)} />
      ))}
      {offered.length > 0 && found.length > offered.length && (
        <Text style={styles.facts}>{`${found.length - offered.length} more. Type part of the name.`}</Text>
      )}
      {words.length > 0 && found.length === 0 && employees.length > 0 && (
        <Text style={styles.facts}>No employee has this name or number.</Text>
      )}
    </View>
  );
}

interface LineProps {
  readonly employee: HrEmployeeRow;
  readonly isSelected?: boolean;
  onPress(): void;
}

function Line({ employee, isSelected = false, onPress }: LineProps) {
  const styles = useStyles(buildStyles);
  const name = fieldText(employee.full_name);
  const label = isSelected ? `Selected · ${name}` : name;
  return (
    <Pressable
      role="button"
      aria-label={label}
      {...selectedAriaProps(isSelected)}
      onPress={onPress}
      style={({ pressed }) => [styles.line, isSelected && styles.selected, pressed && styles.pressed]}
    >
      <Text style={[styles.name, isSelected && styles.selectedName]}>{label}</Text>
      <Text style={styles.facts}>
        {[employee.employee_code, employee.job_title].map(fieldText).filter(Boolean).join(' · ')}
      </Text>
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    whole: { gap: PREMIUM_SPACE.xs },
    line: {
      minHeight: 44,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      alignContent: 'center',
      justifyContent: 'space-between',
      columnGap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    selected: selectedStyle(palette),
    pressed: { opacity: 0.8 },
    name: { flexShrink: 1, fontSize: 14, fontWeight: '600', color: palette.ink },
    selectedName: { fontWeight: '700', color: selectedTextColour(palette) },
    facts: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
