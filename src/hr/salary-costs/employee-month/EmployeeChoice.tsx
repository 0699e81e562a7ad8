/*
 * Renders a searchable employee list for picking one person, with an optional field for adding
 * somebody new. The selection, the new name and the created employees live in the view model's
 * store, and only the search text is local. Created rows are merged with the `employees` prop, so
 * they can be selected before the prop contains them.
 */
import { useState } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import type { HrEmployeeRow } from '@/hr/shell/hrShell';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { SalaryAllocationViewModel } from './salaryAllocationViewModel';

interface EmployeeChoiceProps {
  readonly viewModel: SalaryAllocationViewModel;
  readonly employees: readonly HrEmployeeRow[];
  readonly mayCreate: boolean;
}

/**
 * Limits the rows drawn, not the search. The selected employee is always among them, because that
 * row comes first.
 */
const MOST_ROWS = 30;

/** Chooses the employee whose salary cost is allocated. */
export function EmployeeChoice({ viewModel, employees, mayCreate }: EmployeeChoiceProps) {
  const styles = useStyles(buildCardPageStyles);
  const { employeeId, created, newName, busy } = useStore(viewModel.store);
  const [search, setSearch] = useState('');
  // A blank search becomes an empty string, which every text includes, so everybody fits.
  const typed = search.trim().toLowerCase();
  const fits = ({ full_name, employee_code }: HrEmployeeRow) =>
    [full_name, employee_code].some((text) => fieldText(text).toLowerCase().includes(typed));
  // When a created employee also arrives in `employees`, the created row is kept and the other
  // dropped. Otherwise, the person would be listed twice and two rows would share a React key.
  const isKnown = new Set(created.map(({ id }) => fieldText(id)));
  const everybody = [...created, ...employees.filter(({ id }) => !isKnown.has(fieldText(id)))];
  // The selected employee stays at the top, even if the search doesn't match them.
  const isChosen = ({ id }: HrEmployeeRow) => fieldText(id) === employeeId;
  // The selected row is left out here because the next line puts it first; it would otherwise
  // appear twice if it fits the search.
  const found = everybody.filter((row) => !isChosen(row) && fits(row));
  // With one selected employee and 45 other matches, there are 46 rows: 30 are drawn, and the hint
  // below says 30 of 46.
  const rows = [...everybody.filter(isChosen), ...found];
  // The text for no match tests `everybody` instead of `found`, which is also empty when the
  // search fits only the selected employee.
  return (
    <>
      <SearchTextField placeholder="Search employee name or number" value={search} onChangeText={setSearch} />
      {typed !== '' && !everybody.some(fits) && (
        <Text style={styles.text}>{`No employee matches “${search.trim()}”.`}</Text>
      )}
      <ScrollView style={LIST} nestedScrollEnabled keyboardShouldPersistTaps="handled">
        {rows.slice(0, MOST_ROWS).map((row) => {
          const id = fieldText(row.id);
          const isSelected = id === employeeId;
          // `trim` removes the space that a missing number leaves in front. With neither number
          // nor name, the row reads "Employee".
          const name = `${fieldText(row.employee_code)} ${fieldText(row.full_name) || 'Employee'}`.trim();
          return (
            <Pressable
              key={id}
              role="button"
              aria-label={name}
              {...selectedAriaProps(isSelected)}
              onPress={() => viewModel.change({ employeeId: id })}
              style={[ROW, isSelected && styles.chosen]}
            >
              <Text style={styles.text}>{`${isSelected ? 'Selected · ' : ''}${name}`}</Text>
            </Pressable>
          );
        })}
      </ScrollView>
      {rows.length > MOST_ROWS && (
        <Text
          style={styles.hint}
        >{`Showing the first ${MOST_ROWS} of ${rows.length} employees. Search to find others.`}</Text>
      )}
      {mayCreate && (
        <View style={[styles.row, BOTTOM]}>
          <FormTextField
            label="Create employee if not in the list"
            placeholder="Full name"
            value={newName}
            onChangeText={(text) => viewModel.store.setState({ newName: text })}
            containerStyle={styles.field}
          />
          <ActionButton
            tone="plain"
            label="Create employee"
            busy={busy.has('employee')}
            onPress={() => void viewModel.createEmployee()}
          />
        </View>
      )}
    </>
  );
}

/**
 * Without a height limit, the list would grow with its rows instead of scrolling inside the page.
 */
const LIST = { maxHeight: 360 };
const ROW = {
  minHeight: 44,
  justifyContent: 'center',
  paddingHorizontal: 8,
  borderWidth: 1,
  borderColor: 'transparent',
  borderRadius: 8,
} as const;
const BOTTOM = { alignItems: 'flex-end' } as const;
