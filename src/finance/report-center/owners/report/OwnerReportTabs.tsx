/*
 * Splits a loaded owner report into tabs and adds the matching list of records below the tabs that
 * have one. The report itself supplies the summary figures, while posted activity and trucks come
 * from two loaders made here and passed down. Because the loaders live above the tabs, switching
 * tabs doesn't replace them. The loaders keep the days they were made with, so a new period needs
 * a new mount, which the parent forces through its key.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { apiPath } from '@/core/http/apiPath';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { asOfDateYmd } from '@/records/owners/ownerReportDates';
import { parseTruckOwnerReportForPrint } from '@/records/owners/ownerReportFigures';
import { fetchOwnerTrucksForReport } from '@/records/owners/ownerReportRequests';
import { fetchTruckOwnerPostedActivity } from '@/records/owners/postedActivity';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { SideScroll } from '@/ui/lists/SideScroll';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { OwnerStatusBlock } from './OwnerStatusBlock';
import { OwnerSummaryCard } from './OwnerSummaryCard';
import { OwnerTrucksTab } from './OwnerTrucksTab';
import type { OwnerReportWithPeriod, ReportedOwner } from './ownerReportViewModel';
import { PostedActivityTab } from './PostedActivityTab';
import { createTabDataLoader } from './tabDataLoader';

const TABS = ['Summary', 'Unpaid', 'Posted', 'Personal Revenue', 'Personal Expenses', 'Trucks'] as const;
/**
 * Derived from the list above, so a new tab name is at once a valid value here. It still needs its
 * own branch in the markup or in recordList to show any content.
 */
type Tab = (typeof TABS)[number];

interface OwnerReportTabsProps {
  readonly token: string;
  readonly owner: ReportedOwner;
  readonly report: OwnerReportWithPeriod;
}

/** For another owner or period, the tabs start again with "Summary". */
export function OwnerReportTabs({ token, owner, report }: OwnerReportTabsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { root, days, lacksInvoices } = report;
  const [tab, setTab] = useState<Tab>('Summary');
  // Kept in state so that both loaders survive re-renders. Their callbacks capture token, owner
  // and days from the first render and don't see later props.
  const [reads] = useState(() => ({
    posted: createTabDataLoader(
      ['/invoices/trucks', '/expenses/trucks', '/personal-expenses/person'],
      (signal) => fetchTruckOwnerPostedActivity(token, owner.id, days, signal),
      'Could not load posted activity.',
    ),
    trucks: createTabDataLoader(
      ['/trucks/owner/all', '/invoices/trucks'],
      () => fetchOwnerTrucksForReport(owner.id, token),
      'Could not load the trucks of this owner.',
    ),
  }));
  // Each follow call returns the function that ends it. The cleanup runs both, so neither loader
  // goes on following after the tabs are gone.
  useEffect(() => {
    const stops = [reads.posted.follow(), reads.trucks.follow()];
    return () => {
      for (const stop of stops) stop();
    };
  }, [reads]);
  const figures = parseTruckOwnerReportForPrint(root, owner.name, days.from, days.to);
  const today = useCurrentDay(() => asOfDateYmd(''));
  // One end is enough to count as a chosen period. The Posted tab needs this; without it, the tab
  // asks for dates instead of showing activity.
  const isBound = days.from !== '' || days.to !== '';
  // A missing end is put into words: from 2026-08-01 with no last day gives "2026-08-01 → end",
  // and only a last day gives "start → ..." with that day. With neither, the text names today as
  // the end.
  const range = isBound ? `${days.from || 'start'} → ${days.to || 'end'}` : `All time — through ${today}`;
  return (
    <View style={styles.section}>
      <SideScroll role="tablist" label="Owner report" contentStyle={layout.tabs}>
        {TABS.map((each) => (
          <FilterChip key={each} role="tab" label={each} selected={each === tab} onPress={() => setTab(each)} />
        ))}
      </SideScroll>
      {tab === 'Summary' && (
        <>
          <OwnerSummaryCard root={root} figures={figures} lacksInvoices={lacksInvoices} onOpen={setTab} />
          <OwnerStatusBlock token={token} ownerId={owner.id} root={root} />
        </>
      )}
      {tab === 'Posted' && isBound && <PostedActivityTab posted={reads.posted} ownerName={owner.name} range={range} />}
      {tab === 'Posted' && !isBound && (
        <Text style={styles.text}>Choose From and To dates above to see what was recorded in that period.</Text>
      )}
      {tab === 'Trucks' && (
        <OwnerTrucksTab token={token} trucks={reads.trucks} report={report} figures={figures} range={range} />
      )}
      <OwnerRecords key={tab} tab={tab} owner={owner} />
    </View>
  );
}

interface OwnerRecordsProps {
  readonly tab: Tab;
  readonly owner: ReportedOwner;
}

/** The lists of the owner's invoices and personal records, where the user can also add some. */
function OwnerRecords({ tab, owner }: OwnerRecordsProps) {
  const { height, isWide } = useLayoutBreakpoint();
  // Null for tabs without a list of records. The hooks below still have to run in that case,
  // because React needs the same hooks in the same order on every render, so the early return
  // comes after them.
  const list = recordList(tab, owner);
  // Starts as done if there is no list, so nothing is scrolled for those tabs. The parent keys
  // this component by tab, so opening another list starts again with false.
  const [isShown, setShown] = useState(list === null);
  // Asks for scrolling until the callback marks the box as shown. Later renders of the same tab
  // then leave the user's scroll position alone.
  const box = useScrollIntoView(!isShown, () => setShown(true));
  if (!list) return null;
  // Takes a share of the window height, kept between 300 and 520. On a narrow layout, a height of
  // 700 gives 434, and 900 gives 558, which is cut to 520. On a wide one, 500 gives 240, which is
  // raised to 300.
  const boxHeight = Math.min(520, Math.max(300, Math.round(height * (isWide ? 0.48 : 0.62))));
  return (
    <View ref={box} style={[layout.list, { height: boxHeight }]}>
      <AppScreen name="ResourceListScreen" props={{ ...list, embedInModuleChrome: true, toolbarCompact: true }} />
    </View>
  );
}

function recordList(tab: Tab, { id, name }: ReportedOwner): ResourceListScreenProps | null {
  // The two personal lists read endpoints shared by owners, so the owner is set as a starting
  // filter. The unpaid list needs no such filter, since its path already contains the owner's id.
  const owner = { initialPersonalOwnerFilterId: id, initialPersonalOwnerFilterLabel: name };
  switch (tab) {
    case 'Unpaid':
      return {
        title: `Unpaid — ${name}`,
        endpoint: apiPath`/invoices/owners/unpaid/${id}`,
        primaryKey: 'invoice_number',
        secondaryKey: 'invoice_date',
        initialInvoiceStatusFilter: 'unpaid',
      };
    case 'Personal Revenue':
      return {
        title: 'Personal revenue',
        endpoint: '/personal-revenues',
        primaryKey: 'description',
        secondaryKey: 'revenue_date',
        ...owner,
      };
    case 'Personal Expenses':
      return {
        title: 'Personal expenses',
        endpoint: '/personal-expenses',
        primaryKey: 'description',
        secondaryKey: 'expense_date',
        ...owner,
      };
    default:
      return null;
  }
}

const layout = StyleSheet.create({
  tabs: { gap: 8 },
  list: { overflow: 'hidden' },
});
