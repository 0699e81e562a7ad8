/*
 * Draws the Selcom balance in a home, compact or full layout. FundingDashboardCard calls
 * useFundingDashboard once and hands the result to the chosen view, so the views load nothing
 * themselves and differ only in what they show and which refresh they offer. Card gives them the
 * same frame, with the title, the error and an optional refresh button. Amounts from the server
 * become text through moneyKnown and queueText, which write words instead of 0 for an unknown
 * value. The available balance also goes back to the surrounding screen through an effect.
 */
import { type PropsWithChildren, useEffect, useEffectEvent } from 'react';
import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';
import { darDateTime } from '@/records/rowDates';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';

import { buildPaymentStyles } from '../paymentStyles';
import { type FundingDashboard, type KnownMoney, moneyKnown, queueText } from './fundingDashboard';
import { type SelectedPaymentAmounts, useFundingDashboard } from './useFundingDashboard';

/** The available balance according to Selcom, and when it was checked. Null if unknown. */
export interface KnownAvailable {
  readonly amount: number | null;
  readonly asOf: string | null;
}

/**
 * The inherited amounts become part of the hook's query, so changing them makes the hook load the
 * figures again.
 */
interface DashboardCardProps extends SelectedPaymentAmounts {
  readonly token: string | null | undefined;
  /** Called at the beginning and whenever the available balance changes. */
  onKnownAvailable?(available: KnownAvailable): void;
}

interface HomeActions {
  onViewStatement(): void;
  onFundAccount(): void;
}

/**
 * Only "home" requires the two handlers, since only that layout has their buttons. Without a view,
 * the full layout is drawn.
 */
type FundingDashboardCardProps = DashboardCardProps &
  ({ readonly view?: 'full' | 'compact' } | ({ readonly view: 'home' } & HomeActions));

type Dashboard = ReturnType<typeof useFundingDashboard>;

/** Balance of the company's account at Selcom, and the payments that will be made from it. */
export function FundingDashboardCard(props: FundingDashboardCardProps) {
  const { token, selectedPrincipal = 0, selectedFeesKnown = false, onKnownAvailable } = props;
  const dashboard = useFundingDashboard(token, props);
  const available = dashboard.dashboard?.available;
  // Always calls the latest onKnownAvailable without being a dependency, so a parent that passes a
  // new function at each render doesn't set off another report.
  const report = useEffectEvent((amount: number | null, asOf: string | null) => onKnownAvailable?.({ amount, asOf }));
  // Split into plain values because each load builds a new object, which would count as a change
  // even with equal contents. The ?? keeps a balance of 0 as 0, while || turns an empty time into
  // null.
  const [amount, asOf] = [available?.amount ?? null, available?.asOf || null];
  // The first run usually reports null for both, before an answer has arrived. Later a new check
  // time is reported even if the amount stayed the same.
  useEffect(() => report(amount, asOf), [amount, asOf]);

  // Tests props.view itself, not a copy, so that TypeScript knows that props holds the two
  // handlers when it is passed on as actions.
  if (props.view === 'home') {
    // Known fees aren't enough: right after the selection changes, the hook sets depositRequired
    // to null until the new figures arrive, and the fallback text appears.
    const deposit = selectedFeesKnown
      ? `Deposit required for selected payments ${moneyKnown(dashboard.dashboard?.depositRequired ?? null, 'Unknown until fees are quoted.')}`
      : 'Deposit required for selected payments is unknown until funding and fees are quoted.';
    return <HomeView {...dashboard} deposit={selectedPrincipal > 0 ? deposit : ''} actions={props} />;
  }
  const DetailedView = props.view === 'compact' ? CompactView : FullView;
  return <DetailedView {...dashboard} selectedPrincipal={selectedPrincipal} />;
}

/**
 * Passes no refresh to Card, so this layout has no refresh button and relies on the loads that the
 * hook starts. An empty deposit hides its line.
 */
function HomeView({
  deposit,
  actions,
  ...state
}: Dashboard & { readonly deposit: string; readonly actions: HomeActions }) {
  const styles = useStyles(buildPaymentStyles);
  return (
    <Card title="Selcom balance" error={state.error}>
      <Text style={styles.strong}>{`Provider ${availableText(state, state.dashboard?.available ?? null)}`}</Text>
      {deposit !== '' && <Text style={styles.hint}>{deposit}</Text>}
      <View style={styles.row}>
        <ActionButton tone="plain" label="View statement" onPress={actions.onViewStatement} />
        <ActionButton tone="plain" label="Fund account" onPress={actions.onFundAccount} />
      </View>
    </Card>
  );
}

interface DetailedViewProps extends Dashboard {
  readonly selectedPrincipal: number;
}

/**
 * Refreshes with checkBalance, which replaces only the available balance and keeps the other
 * figures. FullView uses reload instead, which fetches the whole dashboard again.
 */
function CompactView({ selectedPrincipal, ...state }: DetailedViewProps) {
  const styles = useStyles(buildPaymentStyles);
  const { dashboard, error, loading, checkBalance } = state;
  return (
    <Card title="Available balance" refresh={{ loading, onPress: checkBalance }} error={error}>
      <Text style={styles.strong}>{availableText(state, withoutTime(dashboard?.available))}</Text>
      <LastCheck available={dashboard?.available} staleText="Outdated · Retry" />
      {selectedPrincipal > 0 && <Warning text={dashboard?.selected.message} />}
      <ExpandableDetails>
        <Lines
          lines={[
            `HARBO book balance ${moneyKnown(dashboard?.books ?? null)}`,
            `Difference ${moneyKnown(dashboard?.difference ?? null)}`,
            `Approved unpaid ${queueText(dashboard?.approvedUnpaid ?? null)}`,
          ]}
        />
      </ExpandableDetails>
    </Card>
  );
}

/**
 * Before the first answer only the frame appears. If a later reload fails, the hook keeps the last
 * dashboard, so the figures stay below the error.
 */
function FullView({ selectedPrincipal, dashboard, error, loading, reload }: DetailedViewProps) {
  return (
    <Card
      title="Selcom disbursement"
      payFrom={`Pay from ${selcomDisbursementAccountNumber() || 'the company’s account'}`}
      refresh={{ loading, onPress: reload }}
      error={error}
    >
      {dashboard && <Figures dashboard={dashboard} selectedPrincipal={selectedPrincipal} />}
    </Card>
  );
}

interface FiguresProps {
  readonly dashboard: FundingDashboard;
  readonly selectedPrincipal: number;
}

function Figures({ dashboard, selectedPrincipal }: FiguresProps) {
  const styles = useStyles(buildPaymentStyles);
  // While figures for a new selection are loading, selected.principal is null and the amount from
  // the screen takes its place. Fees and total debit have no such substitute and read "Not quoted
  // yet".
  const { available, selected } = dashboard;
  return (
    <>
      <Text style={styles.strong}>{`Available balance ${moneyKnown(withoutTime(available))}`}</Text>
      <LastCheck available={available} staleText="This balance may be out of date." />
      {selectedPrincipal > 0 && (
        <>
          <Lines
            lines={[
              `Amount ${formatMoneyWhole(selected.principal ?? selectedPrincipal)}`,
              `Fees ${moneyKnown(selected.fees, 'Not quoted yet')}`,
              `Total debit ${moneyKnown(selected.totalDebit, 'Not quoted yet')}`,
            ]}
          />
          <Warning text={selected.message} />
        </>
      )}
      <ExpandableDetails>
        <Lines
          lines={[
            `HARBO book balance ${moneyKnown(dashboard.books)}`,
            `Difference ${moneyKnown(dashboard.difference)}`,
            `Approved unpaid ${queueText(dashboard.approvedUnpaid)}`,
            `Awaiting approval (forecast) ${queueText(dashboard.awaitingApproval)}`,
            `Processing ${queueText(dashboard.inProcess)}`,
            `Operating bank books ${moneyKnown(dashboard.operatingBankBooks)}`,
          ]}
        />
      </ExpandableDetails>
    </>
  );
}

function availableText({ dashboard, loading }: Pick<Dashboard, 'dashboard' | 'loading'>, money: KnownMoney | null) {
  // "Loading…" appears only before the first answer. During a later refresh the old balance stays
  // visible.
  return loading && !dashboard ? 'Loading…' : moneyKnown(money);
}

/** For amounts with a separate line that says when they were checked. */
function withoutTime(money: KnownMoney | null | undefined): KnownMoney | null {
  // Makes a copy because the original belongs to the hook's state. The stale flag and the label
  // are kept, so moneyKnown can still write "· stale".
  return money ? { ...money, asOf: '' } : null;
}

interface CardProps extends PropsWithChildren {
  readonly title: string;
  readonly payFrom?: string;
  readonly refresh?: { readonly loading: boolean; onPress(): void };
  readonly error: string;
}

/**
 * An empty error stays empty. Otherwise a final full stop is cut before the sentence is added, so
 * "Unavailable." doesn't end up with two.
 */
function Card({ title, payFrom, refresh, error, children }: CardProps) {
  const styles = useStyles(buildPaymentStyles);
  return (
    <View role="group" aria-label={title} style={styles.innerBox}>
      <View style={styles.head}>
        <Text style={[styles.strong, styles.headText]}>{title}</Text>
        {refresh && (
          <ActionButton tone="quiet" label="Refresh balance" busy={refresh.loading} onPress={refresh.onPress} />
        )}
      </View>
      {payFrom && <Text style={styles.text}>{payFrom}</Text>}
      <FieldError message={error && `${error.replace(/\.$/, '')}. Last known balance is kept.`} />
      {children}
    </View>
  );
}

/**
 * The time and the warning are independent: an outdated balance without a check time still gets
 * its warning.
 */
function LastCheck({ available, staleText }: { readonly available?: KnownMoney | null; readonly staleText: string }) {
  const styles = useStyles(buildPaymentStyles);
  return (
    <>
      {available?.asOf ? <Text style={styles.hint}>{`Last balance check ${darDateTime(available.asOf)}`}</Text> : null}
      <Warning text={available?.stale && staleText} />
    </>
  );
}

/**
 * Accepts false and undefined so that callers can write a condition directly before the text. An
 * empty message also draws nothing.
 */
function Warning({ text }: { readonly text: string | false | undefined }) {
  const styles = useStyles(buildPaymentStyles);
  return text ? <Text style={styles.warning}>{text}</Text> : null;
}

/**
 * Each line is its own React key, so the lines of one list must differ. The labels at their
 * beginning ensure this even when the amounts are equal.
 */
function Lines({ lines }: { readonly lines: readonly string[] }) {
  const styles = useStyles(buildPaymentStyles);
  return lines.map((line) => (
    <Text key={line} style={styles.text}>
      {line}
    </Text>
  ));
}
