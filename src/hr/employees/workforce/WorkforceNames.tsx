/*
 * Lists the employees as buttons with a name and a subtitle, and opens the record of the one
 * pressed. Which row is marked comes from the profile store, not from a press remembered here, so
 * the mark follows the open record however it was opened. It takes the same props as the other
 * layouts so that the list can swap them, but uses only the rows.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { nameColumnFields } from '@/records/payroll/installmentCells';
import { currentPageAriaProps } from '@/ui/buttons/selectedAriaProps';

import { useEmployeePanel } from '../EmployeePanelContext';
import { useProgressiveRows } from './useProgressiveRows';
import { isEmployeeArchived } from './workforceFilter';
import type { WorkforceRowsProps } from './workforceRowProps';

/** A short list of names, shown beside an open employee record. */
export function WorkforceNames({ rows }: WorkforceRowsProps) {
  const styles = useStyles(buildStyles);
  const { profile } = useEmployeePanel();
  // Falls back to an empty id when no employee is open, so that no row is marked. Selecting just
  // the id spares the list a render when something else in the pane changes.
  const openId = useStore(profile.store, ({ pane }) => (pane.kind === 'employee' ? pane.employee.id : ''));
  // `useProgressiveRows` is a hook even though it is called inside the JSX. Don't put it behind a
  // condition or return before it.
  return (
    <View role="group" aria-label="Employees" style={styles.frame}>
      {useProgressiveRows(rows).map((row) => {
        // The phone cards build their titles with the same call, so an employee has the same name
        // in both layouts.
        const { title, subtitle } = nameColumnFields(
          row.fullName,
          row.employeeCode,
          row.jobTitle,
          isEmployeeArchived(row),
        );
        // Used for the accessibility props and for the colours, so that screen readers and the eye
        // get the same answer.
        const isOpen = row.id === openId;
        return (
          <Pressable
            key={row.id}
            role="button"
            aria-label={`View ${title}`}
            {...currentPageAriaProps(isOpen)}
            onPress={() => profile.open({ id: row.id })}
            style={({ pressed }) => [styles.row, isOpen && styles.open, pressed && styles.pressed]}
          >
            <Text numberOfLines={1} style={[styles.name, isOpen && styles.openName]}>
              {title}
            </Text>
            <Text numberOfLines={1} style={styles.subtitle}>
              {subtitle}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * Every row has a border, transparent at first, so its width is already taken up and a style that
 * colours it doesn't shift the text. In the style list above, later entries win, so `open`
 * overrides `row`.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    frame: {
      padding: PREMIUM_SPACE.xs,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    row: {
      minHeight: 44,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: 4,
      borderWidth: 1,
      borderColor: 'transparent',
      borderRadius: 8,
    },
    open: selectedStyle(palette),
    pressed: { opacity: 0.7 },
    name: { fontSize: 14, fontWeight: '600', color: palette.ink },
    openName: { color: selectedTextColour(palette) },
    subtitle: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
  });
