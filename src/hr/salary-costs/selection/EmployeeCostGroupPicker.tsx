/*
 * Lets the user pick employees for a cost group and type a share for each. It keeps no selection
 * of its own: every tick, removal or typed share builds a new list for `onChange`, and the screen
 * changes once the parent passes that list back. Searching, paging and layout are left to
 * `SharePicker`, which gets the employee-specific texts, matching and row contents from here.
 */
import { Text, View } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  type ChosenEmployee,
  employeePickRowFromOption,
  matchingEmployees,
  mergeMatchingEmployees,
  toggleEmployeeSelection,
} from './employeeSelection';
import { SharePicker } from './SharePicker';
import { removeSelectedRecord } from './truckSelection';

interface EmployeeCostGroupPickerProps {
  readonly employees: readonly TypeaheadOption[];
  /**
   * Shares are held as typed text, so a blank or half-typed percentage can be kept.
   */
  readonly chosenEmployees: readonly ChosenEmployee[];
  /** Employees whose changes are missing because saving failed halfway. They are listed first. */
  readonly unsavedIds: readonly string[];
  /**
   * Receives the complete new selection, not just the employee that changed.
   */
  onChange(chosen: readonly ChosenEmployee[]): void;
  /** Each employee's salary on the day `salaryOn`, as text. */
  readonly salaries: Loaded<ReadonlyMap<string, string>>;
  /**
   * May be empty, in which case the salary line leaves the day out.
   */
  readonly salaryOn: string;
}

const HELP =
  'Search name or employee code. Tick several employees. Searching or changing pages keeps the employees already ticked. Select all matching includes every employee that matches this search, not only the current page. The salary is the saved base salary, not payroll net and not employer cost.';
const SHARES =
  'Share of each employee’s employer cost in this group. Leave blank when this is their only group. Percentages across groups cannot exceed 100.';

/**
 * Options that yield no id are dropped, since ticks, keys and removals all find an employee by id.
 * The sorted list is only for display: `toSorted` makes a copy, and the handlers start from the
 * unsorted `chosen`, so the parent's order isn't disturbed.
 */
export function EmployeeCostGroupPicker(props: EmployeeCostGroupPickerProps) {
  const { employees, chosenEmployees: chosen, unsavedIds, onChange, salaries, salaryOn } = props;
  // Used as a sort key, with false as 0 and true as 1. For A, B and C with only B unsaved, the
  // keys are 1, 0 and 1, giving B, A, C; equal keys keep their order.
  const isSaved = ({ id }: ChosenEmployee) => !unsavedIds.includes(id);
  const styles = useStyles(buildCardPageStyles);
  return (
    <SharePicker
      title="Employees"
      what="employee"
      help={HELP}
      placeholder="Search employee name or code"
      rows={employees.map(employeePickRowFromOption).filter(({ id }) => id)}
      matching={matchingEmployees}
      chosen={chosen.toSorted((a, b) => Number(isSaved(a)) - Number(isSaved(b)))}
      onToggle={(row) => onChange(toggleEmployeeSelection(chosen, row))}
      onAddAll={(matching) => onChange(mergeMatchingEmployees(chosen, matching))}
      onClear={() => onChange([])}
      textOf={({ name, code }) => (code ? `${name} · ${code}` : name)}
      hintOf={({ id }) => formatBaseSalary(salaries, id, salaryOn)}
      renderChosen={({ id, label, code, sharePercent }) => (
        <>
          <View style={NAME}>
            <Text style={styles.text}>{`${label} · ${code || 'No code'}`}</Text>
            {unsavedIds.includes(id) && <Text style={styles.message}>Not saved yet</Text>}
          </View>
          <FormTextField
            accessibilityLabel={`Allocation share for ${label}`}
            placeholder="100 %"
            number="quantity"
            value={sharePercent}
            onChangeText={(text) =>
              onChange(chosen.map((one) => (one.id === id ? { ...one, sharePercent: text } : one)))
            }
            containerStyle={SHARE}
          />
          <ActionButton
            tone="quiet"
            label="Remove"
            accessibilityLabel={`Remove ${label}`}
            onPress={() => onChange(removeSelectedRecord(chosen, id))}
          />
        </>
      )}
    >
      {chosen.length > 0 && <Text style={styles.hint}>{SHARES}</Text>}
    </SharePicker>
  );
}

/** Distinguishes a missing salary from one that couldn't be loaded. */
export function formatBaseSalary(salaries: Loaded<ReadonlyMap<string, string>>, id: string, on: string): string {
  // `||` also treats an empty text as missing, not only an id that the map lacks.
  const salary =
    salaries.status === 'loading'
      ? 'Loading the monthly base salary…'
      : salaries.status === 'failed'
        ? 'Salary could not be loaded'
        : salaries.value.get(id) || 'Salary missing';
  // An empty `on` makes the inner expression an empty string, so the line starts "Monthly base
  // salary: ". With "1 May" it starts "Monthly base salary on 1 May: ".
  return `Monthly base salary${on && ` on ${on}`}: ${salary}`;
}

/**
 * The name takes the width left by the share field and the button, and may wrap to a line of its
 * own when space is short.
 */
const NAME = { flexGrow: 1, flexBasis: 90, maxWidth: '100%' };
const SHARE = { width: 92 };
