/*
 * Shows one truck's route and indirect expenses, lets the user search them and exports what the
 * search leaves. The view model holds the list of trucks, the truck in the field and its loaded
 * expenses, while the search text stays in the component. Rendering filters the two loaded lists
 * by the deferred search text, and the rows, the summary and the export of the whole result draw
 * on that same filtered pair. A truck with an id must be chosen before its expenses can be loaded,
 * and the search field becomes editable only once they are there.
 */
import { useDeferredValue, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { useVisitState } from '@/core/navigation/newVisit';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { showAlert } from '@/platform/dialogs';
import { readExpenseId } from '@/records/expenses/expenseId';
import { filterExpensesForSearch } from '@/records/expenses/lists/expenseSearch';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { RowList } from '@/ui/lists/RowList';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { ExpenseLineCard, type ExportExpenseLine } from './ExpenseLineCard';
import type { ExpenseExportFormat } from './expenseSearchFiles';
import { buildExpenseSearchRows, type ExpenseSearchRow } from './expenseSearchRows';
import { createExpenseSearchViewModel, type TruckExpenses } from './expenseSearchViewModel';
import { formatLineCount, formatWholeTzs, sumExpenseLines } from './truckExpenseLine';

type ExpenseSearchProps = AppScreenProps['ExpenseSearchScreen'];

/**
 * The export code comes in through a dynamic import, so a static import of a function from that
 * module would defeat this. The import of its format type above is erased when compiled and costs
 * nothing.
 */
const files = lazyCode(() => import('./expenseSearchFiles'));
/**
 * The array order is the order of the buttons. The format also serves as the React key, so it may
 * occur here only once.
 */
const EXPORT_ALL: readonly (readonly [format: ExpenseExportFormat, label: string])[] = [
  ['xlsx', 'Export all Excel'],
  ['pdf', 'Export all PDF'],
  ['picture', 'Export all Picture'],
];

/**
 * Draws nothing without a token. The key joins the token and the truck's id, so a change of either
 * mounts a fresh search. Its view model is created once per mount with both values, and without
 * the key it would go on using the old token or truck.
 */
export function ExpenseSearchScreen(props: ExpenseSearchProps) {
  const { token } = useAuth();
  return token ? <ExpenseSearch key={`${token} ${props.initialTruckId}`} {...props} token={token} /> : null;
}

function ExpenseSearch({
  initialTruckId,
  onEmbeddedModuleActions: report,
  token,
}: ExpenseSearchProps & { readonly token: string }) {
  const styles = useStyles(buildStyles);
  // The empty label makes the view model show the first eight characters of the id until the list
  // of trucks supplies the plate. An id that is blank after trimming means no truck is chosen, so
  // Load expenses starts disabled.
  const [viewModel] = useState(() => createExpenseSearchViewModel(token, { id: initialTruckId.trim(), label: '' }));
  const { trucks, truck, loaded, busy } = useStore(viewModel.store);
  const [search, setSearch] = useVisitState('');
  // React can show a keystroke first and filter long lists in a later render. What is derived from
  // the result must use `query` and not `search`, or an exported file could name a search that its
  // rows don't match.
  const query = useDeferredValue(search);
  // One guard covers the export of a single line and that of the whole result, and its flag goes
  // to the cards and the summary alike.
  const [guard, isExporting] = useActionGuard();

  useAutoReload(viewModel);
  // Passes null to the parent on mount and again on unmount. If the callback itself changes, the
  // old one gets null before the new one does.
  useEffect(() => {
    report?.(null);
    return () => report?.(null);
  }, [report]);

  // Runs an export under the guard and hands it the loaded export module. Both kinds of export go
  // through here, so they fail in the same way.
  const share = (work: (write: Awaited<ReturnType<typeof files.load>>) => Promise<void>) =>
    void guard(async () => {
      // Loading the module is inside the try as well, so a failed download of the code gives the
      // same alert as a failed export.
      try {
        await work(await files.load());
      } catch (error) {
        void showAlert('Export failed', parseApiError(error, 'Could not export.'));
      }
    });
  // Takes the label from the truck field. Typing there clears the loaded expenses, so a line on
  // the screen belongs to the truck named in the field.
  const exportLine: ExportExpenseLine = (expense, kind, format) =>
    share((write) => write.shareTruckExpenseSearchOne(expense, kind, truck.label, format));

  // Null until expenses have loaded, which leaves the list without rows and hides the summary.
  // Filtering builds a new object and leaves the loaded lists in the store complete, so clearing
  // the search brings everything back without a request.
  const found = loaded && {
    truck: loaded.truck,
    routeRows: filterExpensesForSearch(loaded.routeRows, query),
    indirectRows: filterExpensesForSearch(loaded.indirectRows, query),
  };
  // Spaces alone are no search: "  " keeps the plain lists, while "fuel" groups the matches by
  // supplier.
  const isSearching = query.trim() !== '';
  const rows = found
    ? [
        ...buildExpenseSearchRows(found.routeRows, 'route', isSearching),
        ...buildExpenseSearchRows(found.indirectRows, 'indirect', isSearching),
      ]
    : [];
  // Typing in the truck field chooses a truck with an empty id, which clears the loaded expenses
  // and disables Load expenses until an option is picked. The button looks up `busy` by the
  // current id, so a load still running for another truck doesn't mark it as busy.
  return (
    <View style={styles.screen}>
      <RowList
        items={rows}
        keyOf={rowKey}
        renderItem={(row) =>
          row.type === 'line' ? (
            <ExpenseLineCard {...row} isExporting={isExporting} onExport={exportLine} />
          ) : (
            <Text role={row.type === 'note' ? undefined : 'heading'} style={styles[row.type]}>
              {row.text}
            </Text>
          )
        }
        header={
          <View style={styles.header}>
            <Text style={styles.text}>
              Chagua lori, bonyeza Load expenses, kisha tafuta kwa type, supplier, narration, au tarehe.
            </Text>
            <View style={styles.fields}>
              <TypeaheadSelect
                label="Truck"
                placeholder="Tafuta namba ya lori…"
                value={truck.label}
                options={trucks.value ?? []}
                chosen={truck.id ? truck : null}
                onChangeText={(label) => viewModel.choose({ id: '', label })}
                onSelect={({ id, label }) => viewModel.choose({ id: String(id), label })}
                showInitialOnFocus
                showLoadingWhenEmpty={false}
                minQueryLength={1}
                nativePresentation="inline"
                hint={trucks.status === 'loading' ? 'Loading trucks… keep typing.' : undefined}
                error={trucks.message && `Couldn't load the trucks. ${trucks.message}`}
                containerStyle={styles.field}
              />
              {trucks.message && <ActionButton label="Try again" tone="plain" onPress={() => void viewModel.load()} />}
              <ActionButton
                isPressedByEnter
                label="Load expenses"
                busy={busy.has(truck.id)}
                disabled={!truck.id}
                onPress={() => void viewModel.loadExpenses()}
              />
            </View>
            <SearchTextField
              placeholder="Search type, supplier, narration, date…"
              autoCapitalize="none"
              editable={loaded !== null}
              value={search}
              onChangeText={setSearch}
            />
            {found && (
              <Summary
                found={found}
                isExporting={isExporting}
                onExport={(format) =>
                  share((write) =>
                    write.shareTruckExpenseSearchAll(
                      {
                        ...found,
                        truckLabel: found.truck.label,
                        searchQuery: query,
                        routeTotal: sumExpenseLines(found.routeRows, 'route'),
                        indirectTotal: sumExpenseLines(found.indirectRows, 'indirect'),
                      },
                      format,
                    ),
                  )
                }
              />
            )}
          </View>
        }
        bottomSpace={PREMIUM_SPACE.xl}
      />
    </View>
  );
}

/** The same expense can be in both lists, so the key also contains its kind. */
function rowKey(row: ExpenseSearchRow, index: number): string {
  // An expense with id 17 gets "route 17" in one list and "indirect 17" in the other. Without a
  // readable id, the row's index takes its place.
  return row.type === 'line' ? `${row.kind} ${readExpenseId(row.expense) || index}` : `${row.type} ${index}`;
}

/**
 * `found` holds the lists after the search, not all the loaded expenses.
 */
interface SummaryProps {
  readonly found: TruckExpenses;
  readonly isExporting: boolean;
  onExport(format: ExpenseExportFormat): void;
}

/**
 * Computes its sums from the filtered lists, with the rule for each kind's amount. The export
 * buttons appear only if at least one line is left. During an export their text turns to "…", so
 * the accessibility label keeps naming the format.
 */
function Summary({ found: { routeRows, indirectRows }, isExporting, onExport }: SummaryProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.summary}>
      <View style={styles.sums}>
        <Text style={styles.sum}>
          {`Route expenses: ${formatLineCount(routeRows.length)} · ${formatWholeTzs(sumExpenseLines(routeRows, 'route'))}`}
        </Text>
        <Text style={styles.sum}>
          {`Indirect / monthly: ${formatLineCount(indirectRows.length)} · ${formatWholeTzs(sumExpenseLines(indirectRows, 'indirect'))}`}
        </Text>
      </View>
      {routeRows.length + indirectRows.length > 0 && (
        <View style={styles.buttons}>
          {EXPORT_ALL.map(([format, label]) => (
            <ActionButton
              key={format}
              label={isExporting ? '…' : label}
              accessibilityLabel={label}
              tone="plain"
              disabled={isExporting}
              onPress={() => onExport(format)}
            />
          ))}
        </View>
      )}
    </View>
  );
}

/**
 * The names `heading`, `group` and `note` must match the row types, because the screen looks up a
 * text row's style by its type.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    header: { gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.sm },
    field: { flexGrow: 1, flexBasis: 240, maxWidth: '100%' },
    summary: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.accentSoft,
    },
    sums: { flexShrink: 1, gap: 2 },
    sum: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    buttons: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    heading: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingTop: PREMIUM_SPACE.lg,
      paddingBottom: PREMIUM_SPACE.sm,
      fontSize: PREMIUM_TYPE.section,
      fontWeight: '800',
      color: palette.ink,
    },
    group: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      fontSize: PREMIUM_TYPE.body,
      fontWeight: '700',
      color: palette.ink,
    },
    note: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      fontSize: PREMIUM_TYPE.meta,
      color: palette.muted,
    },
  });
