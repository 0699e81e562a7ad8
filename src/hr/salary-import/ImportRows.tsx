import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { isReadyRow, needsEmployee, type SalaryImportRow } from './salaryImport';
import type { SalaryImportViewModel } from './salaryImportViewModel';

type Shown = 'all' | 'doubtful';

/** The rows of a salary workbook. There may be a thousand, so a filter shows those that need a decision. */
export function ImportRows({ viewModel }: { readonly viewModel: SalaryImportViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { rows, excluded, resolutions, effectiveOn, employees } = useStore(viewModel.store);
  const [shown, setShown] = useState<Shown>('all');
  const doubtful = rows.filter((row) => !isReadyRow(row) && !excluded.includes(row.rowNumber));
  const listed = shown === 'all' ? rows : doubtful;
  return (
    <View role="group" aria-label="Workbook rows" style={styles.section}>
      <FilterChips<Shown>
        withoutMargin
        label="Rows"
        wraps
        choices={[
          { value: 'all', label: 'All rows', count: rows.length },
          { value: 'doubtful', label: 'To decide', count: doubtful.length },
        ]}
        chosen={shown}
        onChoose={setShown}
      />
      <ShownInParts
        key={shown}
        items={listed}
        renderItem={(row) => (
          <RowCard
            key={row.rowNumber}
            row={row}
            isExcluded={excluded.includes(row.rowNumber)}
            isChosenByUser={resolutions.has(row.rowNumber)}
            effectiveOn={effectiveOn}
            employees={employees.value ?? NOBODY}
            viewModel={viewModel}
          />
        )}
      />
    </View>
  );
}

const NOBODY: readonly TypeaheadOption[] = [];

interface RowCardProps {
  readonly row: SalaryImportRow;
  readonly isExcluded: boolean;
  /** The user has chosen the employee, and may correct the choice. */
  readonly isChosenByUser: boolean;
  readonly effectiveOn: string;
  readonly employees: readonly TypeaheadOption[];
  readonly viewModel: SalaryImportViewModel;
}

function RowCard({ row, isExcluded, isChosenByUser, effectiveOn, employees, viewModel }: RowCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  const isReady = isReadyRow(row);
  return (
    <View role="group" aria-label={row.name} style={[styles.card, own.card, isExcluded && own.excluded]}>
      <View style={styles.row}>
        <Text style={[own.badge, isReady ? own.ready : own.held, isExcluded && own.dimmed]}>{row.status}</Text>
        <Text style={[styles.strong, isExcluded && own.dimmed]}>{row.name}</Text>
      </View>
      <View style={own.lines}>
        {[
          ...row.lines,
          `Effective date: ${row.effectiveOn || effectiveOn || '—'} · Payment schedule: ${row.schedule || '—'}`,
        ].map((line) => (
          <Text key={line} style={[styles.hint, own.line]}>
            {line}
          </Text>
        ))}
      </View>
      {row.issues.map((issue) => (
        <Text key={issue} style={isExcluded ? styles.hint : styles.message}>
          {issue}
        </Text>
      ))}
      {(needsEmployee(row) || isChosenByUser) && (
        <EmployeeChoice
          row={row}
          employees={employees}
          onChoose={(id) => viewModel.chooseEmployee(row.rowNumber, id)}
        />
      )}
      <View style={styles.links}>
        <ActionButton
          label={isExcluded ? 'Include row' : 'Exclude row'}
          accessibilityLabel={`${isExcluded ? 'Include' : 'Exclude'} row ${row.rowNumber}`}
          tone="quiet"
          onPress={() => viewModel.toggleExcluded(row.rowNumber)}
        />
      </View>
    </View>
  );
}

interface EmployeeChoiceProps {
  readonly row: SalaryImportRow;
  readonly employees: readonly TypeaheadOption[];
  onChoose(employeeId: string): void;
}

function EmployeeChoice({ row: { candidates }, employees, onChoose }: EmployeeChoiceProps) {
  const [text, setText] = useState('');
  const hasCandidates = candidates.length > 0;
  return (
    <TypeaheadSelect
      label="Choose the employee"
      placeholder="Search name or employee number"
      value={text}
      chosen={null}
      onChangeText={setText}
      options={hasCandidates ? candidates : employees}
      minQueryLength={hasCandidates ? 0 : 1}
      showInitialOnFocus={hasCandidates}
      showLoadingWhenEmpty={false}
      nativePresentation="inline"
      onSelect={({ id }) => onChoose(String(id))}
      containerStyle={PICKER}
    />
  );
}

const PICKER = { maxWidth: 440 };

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: { gap: PREMIUM_SPACE.xs },
    // Dimmed by its colour. With a lower opacity, the text would be hard to read.
    excluded: { borderStyle: 'dashed', backgroundColor: palette.canvas },
    dimmed: { fontWeight: '400', color: palette.muted, backgroundColor: palette.canvas },
    // In columns on wide screens, so that more rows are visible.
    lines: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg },
    line: { flexGrow: 1, flexBasis: 300, maxWidth: '100%' },
    badge: {
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: 2,
      borderRadius: PREMIUM_RADIUS.control,
      fontSize: PREMIUM_TYPE.caption,
      fontWeight: '700',
      overflow: 'hidden',
    },
    ready: { color: palette.success, backgroundColor: palette.successSoft },
    held: { color: palette.warning, backgroundColor: palette.warningSoft },
  });
