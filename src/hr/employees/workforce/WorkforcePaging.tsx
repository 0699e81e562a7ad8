/*
 * Turns the pages, switches between one page and all rows, and places the export. It doesn't cut
 * the list itself: the buttons write `page` and `showsAll` to the view store, the parent list
 * builds a new page from them, and the result comes back as `shown`.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { ScopeExport } from './ScopeExport';
import type { WorkforceTotals } from './workforceFilter';
import { WORKFORCE_PAGE_SIZE, type WorkforcePage } from './workforceRules';
import type { WorkforceViewStore } from './workforceView';

interface WorkforcePagingProps {
  /**
   * The page on screen. Its number can differ from the one in the view store while a record is
   * open beside the list.
   */
  readonly shown: WorkforcePage;
  /**
   * All filtered rows, not just this page; the export gets these.
   */
  readonly visible: readonly EmployeeWorkspaceRow[];
  readonly totals: WorkforceTotals;
  readonly view: WorkforceViewStore;
  readonly isBeside: boolean;
}

/** Page buttons, and the export of all filtered rows. */
export function WorkforcePaging({ shown, visible, totals, view, isBeside }: WorkforcePagingProps) {
  const styles = useStyles(buildCardPageStyles);
  const showsAll = useStore(view, (state) => state.showsAll);
  const { page, isLast, range } = shown;
  // Beside an open record the list is cut into pages even if `showsAll` is still set, so the
  // buttons are needed there too.
  const hasPages = !showsAll || isBeside;
  // Counts from the page on screen and switches `showsAll` off, or the list would stay on the open
  // employee's page. If that is page 3 while the store still says 0, Next stores 4.
  const turnTo = (next: number) => view.setState({ page: next, showsAll: false });
  return (
    <View style={styles.row}>
      {hasPages && (
        <ActionButton
          tone="plain"
          label="Previous"
          accessibilityLabel="Previous employees"
          disabled={page === 0}
          onPress={() => turnTo(page - 1)}
        />
      )}
      <Text role="status" style={styles.text}>
        {range}
      </Text>
      {hasPages && (
        <ActionButton
          tone="plain"
          label="Next"
          accessibilityLabel="Next employees"
          disabled={isLast}
          onPress={() => turnTo(page + 1)}
        />
      )}
      {!isBeside && visible.length > WORKFORCE_PAGE_SIZE && (
        <ActionButton
          tone="quiet"
          label={showsAll ? `Show ${WORKFORCE_PAGE_SIZE}` : 'Show all'}
          accessibilityLabel={showsAll ? `Show ${WORKFORCE_PAGE_SIZE} employees` : 'Show all employees'}
          onPress={() => view.setState({ showsAll: !showsAll })}
        />
      )}
      {!isBeside && <ScopeExport rows={visible} totals={totals} />}
    </View>
  );
}
