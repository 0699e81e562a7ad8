import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedArrayQuiet, fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useStyles } from '@/core/theme/useStyles';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { useToolbarReload } from '@/navigation/workspace/useToolbarReload';
import { readServerFile } from '@/reports/sharing/serverFile';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { SpokenCount } from '@/ui/pages/SpokenCount';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  buildExpenseFilterOptions,
  buildOperatingExpenseQuery,
  createOperatingExpenseFilters,
  type ExpenseFilterOptions,
  formatActiveExpenseFilters,
  type OperatingExpenseFilters,
  type OperatingExpenseReport,
  readOperatingExpenseReport,
} from './operatingExpenses';

const REPORT_TIMEOUT_MS = 180_000;
const MOST_LINES = 40;
const NOTE =
  'Incurred date lists expenses whose expense date falls in the period (the cost). Payment date lists payments made in the period, including partial payments, and does not re-count the full expense as a second cost. Historical assignment is the truck on the source record. TZS amounts, original USD amounts and amounts of unknown currency stay separate. Export uses the filters currently selected and does not post costs.';

const PICKERS = [
  { list: 'registrationNames', label: 'Registration name', placeholder: 'Search registration name' },
  { list: 'trucks', label: 'Truck number', placeholder: 'Search truck number' },
  { list: 'owners', label: 'Truck owner', placeholder: 'Search truck owner' },
] as const;

type PanelProps = AppScreenProps['OperatingExpenseReportPanel'];

/** The server's report of what the trucks cost in a period. It only reads and books nothing. */
export function OperatingExpenseReportPanel(props: PanelProps) {
  return props.token ? <Report key={props.token} {...props} /> : null;
}

function Report({ token, onEmbeddedModuleActions }: PanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const [filters, setFilters] = useState(createOperatingExpenseFilters);
  const [lists, setLists] = useState<ExpenseFilterOptions>({ registrationNames: [], trucks: [], owners: [] });
  const [report, setReport] = useState<OperatingExpenseReport | null>(null);
  const [error, setError] = useState('');
  const [busy, setBusy] = useState(false);
  const [gate] = useState(createLatestRequestGuard);
  const change = (changes: Partial<OperatingExpenseFilters>) => setFilters((before) => ({ ...before, ...changes }));

  useEffect(() => {
    const paths = ['/metadata/registration-names', '/metadata/trucks', '/reports/truck-owners'];
    void Promise.all(paths.map((path) => fetchAuthedArrayQuiet(path, token))).then(([names, trucks, owners]) =>
      setLists(buildExpenseFilterOptions(names ?? [], trucks ?? [], owners ?? [])),
    );
  }, [token]);

  async function run(format = ''): Promise<void> {
    const pass = gate.enter();
    setBusy(true);
    setError('');
    try {
      const url = `/reports/operating-expenses?${buildOperatingExpenseQuery(filters, format)}`;
      const reply = await fetchAuthedResource(url, token, { timeoutMs: REPORT_TIMEOUT_MS });
      const file = format ? readServerFile(reply, `operating-expenses.${format}`) : null;
      if (file) {
        const { shareAttachmentFromBase64 } = await import('@/reports/writers/fileHandoff');
        await shareAttachmentFromBase64(file.content, file.name, file.mime);
      } else if (pass.current) setReport(readOperatingExpenseReport(reply));
    } catch (failure) {
      // A failed file export is always reported, even if the user has requested something else since.
      if (pass.current || format) setError(parseApiError(failure));
    }
    if (pass.current) setBusy(false);
  }
  useToolbarReload(onEmbeddedModuleActions, () => void run());

  const toolbar = (
    <View role="toolbar" style={styles.row}>
      <ActionButton
        label={busy ? 'Loading' : 'Apply / Preview'}
        accessibilityLabel="Apply and preview"
        onPress={() => void run()}
      />
      <ActionButton
        label="Clear filters"
        tone="plain"
        onPress={() => {
          setFilters(createOperatingExpenseFilters());
          setError('');
        }}
      />
      <ExportButton label="Export PDF" onPress={() => run('pdf')} />
      <ExportButton label="Export Excel (.xlsx)" aria-label="Export Excel" onPress={() => run('xlsx')} />
    </View>
  );
  const chip = (label: string, selected: boolean, changes: Partial<OperatingExpenseFilters>) => (
    <ChoiceChip label={label} selected={selected} onPress={() => change(changes)} />
  );
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <PageHead title="Direct and indirect expense report" help={NOTE} />
      {toolbar}
      <SpokenCount title="Expense report" isLoading={busy} count={report?.lines.length ?? null} />
      <Text style={styles.text}>{formatActiveExpenseFilters(filters)}</Text>
      {error !== '' && (
        <Text role="alert" style={styles.error}>
          {error}
        </Text>
      )}
      <View style={[styles.fields, styles.form]}>
        <View style={styles.field}>
          <DatePickField label="From" allowEmpty value={filters.from} onChange={(from) => change({ from })} />
        </View>
        <View style={styles.field}>
          <DatePickField label="To" allowEmpty value={filters.to} onChange={(to) => change({ to })} />
        </View>
      </View>
      <View style={styles.row}>
        {chip('Both', filters.scope === 'both', { scope: 'both' })}
        {chip('Direct', filters.scope === 'direct', { scope: 'direct' })}
        {chip('Indirect', filters.scope === 'indirect', { scope: 'indirect' })}
        {chip('Incurred date', filters.basis === 'incurred', { basis: 'incurred' })}
        {chip('Payment date', filters.basis === 'paid', { basis: 'paid' })}
      </View>
      <View style={[styles.fields, styles.form]}>
        {PICKERS.map(({ list, ...words }) => (
          <ManyPicker
            key={list}
            {...words}
            options={lists[list]}
            chosen={filters[list]}
            onChange={(chosen) => change({ [list]: chosen })}
          />
        ))}
      </View>
      <View style={styles.row}>
        {chip('Include owner personal', filters.includesPersonal, { includesPersonal: !filters.includesPersonal })}
        {chip('Include reversed', filters.includesReversed, { includesReversed: !filters.includesReversed })}
      </View>
      {report && (
        <View style={styles.card}>
          {report.summary.map((line) => (
            <Text key={line} style={styles.strong}>
              {line}
            </Text>
          ))}
          {report.lines.length === 0 && <Text style={styles.text}>No expenses match these filters.</Text>}
          {report.lines.slice(0, MOST_LINES).map(({ id, text }, index) => (
            <Text key={id || index} style={styles.text}>
              {text}
            </Text>
          ))}
          {report.lines.length > MOST_LINES && (
            <Text style={styles.hint}>
              {`Showing ${MOST_LINES} of ${report.lines.length} on screen. Excel and PDF include every matching row.`}
            </Text>
          )}
        </View>
      )}
      {report && toolbar}
    </FormScrollView>
  );
}

interface ManyPickerProps {
  readonly label: string;
  readonly placeholder: string;
  readonly options: readonly TypeaheadOption[];
  readonly chosen: readonly TypeaheadOption[];
  onChange(chosen: readonly TypeaheadOption[]): void;
}

function ManyPicker({ label, placeholder, options, chosen, onChange }: ManyPickerProps) {
  const styles = useStyles(buildCardPageStyles);
  const [search, setSearch] = useState('');
  return (
    <View style={styles.field}>
      <TypeaheadSelect
        label={label}
        placeholder={placeholder}
        value={search}
        // The report ignores a name that is only typed.
        chosen={null}
        options={options}
        showInitialOnFocus
        webPresentation="inline"
        onChangeText={setSearch}
        onSelect={(option) => {
          setSearch('');
          if (!chosen.some(({ id }) => id === option.id)) onChange([...chosen, option]);
        }}
      />
      <ChipList items={chosen} onRemove={(id) => onChange(chosen.filter((option) => option.id !== id))} />
    </View>
  );
}

interface ChipListProps {
  readonly items: readonly TypeaheadOption[];
  onRemove(id: TypeaheadOption['id']): void;
}

function ChipList({ items, onRemove }: ChipListProps) {
  const styles = useStyles(buildCardPageStyles);
  if (items.length === 0) return <Text style={styles.hint}>None selected (all).</Text>;
  return (
    <View style={styles.row}>
      {items.map(({ id, label }) => (
        <ChoiceChip key={id} label={`${label} ×`} selected onPress={() => onRemove(id)} />
      ))}
    </View>
  );
}
