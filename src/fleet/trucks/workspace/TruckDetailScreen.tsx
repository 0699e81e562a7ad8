/*
 * Runs the workspace of one truck: it loads the data, derives a view from it and lays that out as
 * a scrolling list of rows between a header and a footer. The trucks store supplies the data,
 * while tab, period, search and folds are local state. From these each render builds the view,
 * then the search results, then the rows, in that order, because each step needs the one before.
 * The cards below get the view and both view models through the context.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';

import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { filterExpensesForSearch } from '@/records/expenses/lists/expenseSearch';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { RowList } from '@/ui/lists/RowList';
import type { RowListHandle } from '@/ui/lists/rowListProps';

import type { TruckTab } from '../tabs/openTrucks';
import { getAppliedDateRange, NO_REPORT_PERIOD } from './reportPeriod';
import { EMPTY_TRUCK_DATA } from './truckData';
import { openTruckForm } from './truckFormActions';
import { createTruckReferenceViewModel } from './truckReferences';
import { getTrucksViewModel, TRUCK_DATA_PATHS } from './trucksViewModel';
import { createTruckViewBuilder } from './truckView';
import { buildTruckWorkspaceRows, type CollapsibleList } from './truckWorkspaceRows';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { createTruckWorkspaceViewModel } from './truckWorkspaceViewModel';
import { TruckWorkspaceContext, useTruckPermissions, useTruckWorkspaceState } from './useTruckWorkspace';
import { WorkspaceCards } from './WorkspaceCards';
import { WorkspaceFooter } from './WorkspaceFooter';
import { WorkspaceRowView } from './WorkspaceRowView';

/**
 * Imported lazily, so the editor's code isn't needed until the form opens as a window.
 */
const TruckEditWindow = createLazyComponent(async () => (await import('./TruckEditWindow')).TruckEditWindow);

interface TruckDetailScreenProps {
  readonly token: string;
  readonly userId: string;
  readonly userKey: string;
  readonly tab: TruckTab;
  /** False while the list of all trucks or another screen is visible. */
  readonly isShown: boolean;
  /** The truck was opened to change its owner or registration name. */
  readonly opensEditor: boolean;
  /**
   * Tells the parent that the request to open the editor has been taken up.
   */
  onEditorOpened(): void;
}

/** The tab, the search and the period stay the same when the user switches to another truck. */
export function TruckDetailScreen(props: TruckDetailScreenProps) {
  const { token, userId, userKey, tab, isShown, opensEditor, onEditorOpened } = props;
  const { truckId, truckSummary } = tab;
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { bottom } = useSafeAreaInsets();
  const { width, isWide } = useLayoutBreakpoint();
  // The initialiser runs once per mount, so the view model survives renders and switches between
  // trucks. It also keeps the token and user it was created with; a different session needs a new
  // mount.
  const [viewModel] = useState(() => createTruckWorkspaceViewModel(getTrucksViewModel(token, userId)));
  const [references] = useState(() => createTruckReferenceViewModel(token, userKey));
  // React calls this function once and stores the builder it returns, so the same builder serves
  // every render.
  const [viewTruck] = useState(createTruckViewBuilder);
  const { dataByTruckId, routes, changes } = useStore(viewModel.trucks.store);
  const [shownTab, setShownTab] = useState('Overview');
  const [period, setPeriod] = useState(NO_REPORT_PERIOD);
  const [search, setSearch] = useState('');
  // Holds just the lists the user has folded or unfolded; for the others the row builder decides.
  const [folds, setFolds] = useState<Partial<Record<CollapsibleList, boolean>>>({});
  const { mayChange, seesSalaries } = useTruckPermissions();

  const openTruck = () => {
    if (isShown) void viewModel.trucks.open(truckId, truckSummary ?? undefined);
  };
  // The last argument changes with the truck and with visibility, so showing a hidden screen
  // counts as a new situation. While hidden, `openTruck` does nothing.
  useAutoLoad(TRUCK_DATA_PATHS, openTruck, `${truckId} ${isShown}`);

  // Until the store has an entry for this truck, the summary from the tab stands in, so there is
  // something to show before the first answer.
  const file = dataByTruckId.get(truckId) ?? { ...EMPTY_TRUCK_DATA, summary: truckSummary };
  const view = viewTruck({ truckId, file, routes, changes, applied: getAppliedDateRange(period) });
  // An effect event sees the latest view and permissions without making them dependencies.
  // Otherwise every new view would run the effect again and reopen the form.
  const openEditor = useEffectEvent(() => {
    // Reported before the permission check, so the request is used up even if this user may not
    // edit.
    onEditorOpened();
    if (mayChange) void openTruckForm(viewModel, references, view, 'card');
  });
  useEffect(() => {
    if (opensEditor) openEditor();
  }, [opensEditor]);

  // Shared by the header and the rows, so both work with the same matches. A search of spaces
  // alone doesn't count as searching.
  const found = {
    isSearching: search.trim() !== '',
    expenses: filterExpensesForSearch(view.lists.expenses, search),
    indirectExpenses: filterExpensesForSearch(view.lists.indirectExpenses, search),
  };
  // Between one and three cards per line. A wide window of 1400 pixels leaves 1140 beside the
  // navigation, which is 3.35 cards and so 3 columns; a narrow one of 300 gives 0, raised to 1.
  const columns = Math.max(1, Math.min(3, Math.floor((isWide ? width - RAIL : width) / CARD)));
  const rows = buildTruckWorkspaceRows({ view, tab: shownTab, found, folds, columns, seesSalaries });

  const viewport = useRef<RowListHandle>(null);
  // Scroll to the top when the truck or the tab changes.
  // biome-ignore lint/correctness/useExhaustiveDependencies: these two are what it follows
  useEffect(() => viewport.current?.scrollToTop(), [truckId, shownTab]);
  return (
    <TruckWorkspaceContext value={{ view, viewModel, references }}>
      <View style={styles.screen}>
        <RowList
          ref={viewport}
          items={rows}
          keyOf={({ key }) => key}
          renderItem={(row) => (
            <WorkspaceRowView row={row} onFold={(list, isOpen) => setFolds({ ...folds, [list]: isOpen })} />
          )}
          header={
            <WorkspaceCards
              tab={shownTab}
              onTab={setShownTab}
              period={period}
              onPeriod={setPeriod}
              search={search}
              onSearch={setSearch}
              found={found}
            />
          }
          footer={<WorkspaceFooter tab={shownTab} />}
          bottomSpace={bottom + PREMIUM_SPACE.xl}
          refreshing={file.refreshing}
          onRefresh={() => void viewModel.trucks.load(truckId, 'pull')}
        />
        <OpenWindow />
      </View>
    </TruckWorkspaceContext>
  );
}

/** Widths in pixels: the navigation beside the workspace on wide screens, and the narrowest card. */
const RAIL = 260;
const CARD = 340;

/**
 * Shows the window only for a form whose place is 'window'. The effect above opens its form with
 * 'card', which leaves this closed.
 */
function OpenWindow() {
  const isOpen = useTruckWorkspaceState(({ truckForm }) => truckForm?.place === 'window');
  return isOpen && <TruckEditWindow />;
}
