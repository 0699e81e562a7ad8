/*
 * Shows the money tasks that the user's roles allow and passes the chosen one to `onOpen`. The
 * compact full mode is a plain row of chips that loads nothing. The other modes go to `WorkBar`,
 * which loads the daily work once and hands it to the status text, the refresh button and the
 * reports. The mode then decides whether tiles, reports or both appear.
 */
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { ChromeIconButton } from '@/navigation/chrome/ChromeIconButton';
import {
  type DailyMoneyAction,
  type DailyMoneyActionId,
  dailyMoneyActionsForRole,
} from '@/navigation/modules/dailyMoneyActions';
import type { DailyMoneyWorkBarProps } from '@/navigation/screens/appScreens';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { Icon, type IconName } from '@/ui/icons/Icon';
import { FieldError } from '@/ui/inputs/FieldError';

import { buildPaymentStyles } from '../paymentStyles';
import { DailyWorkReports } from './DailyWorkReports';
import { type DailyWork, useDailyWork } from './useDailyWork';

/**
 * The Record type demands an icon for each action id, so adding an id without one fails to
 * compile.
 */
const ICONS: Readonly<Record<DailyMoneyActionId, IconName>> = {
  post_expense: 'receipt-outline',
  request_payment: 'create-outline',
  make_payment: 'card-outline',
  payroll_payment: 'people-outline',
};
/**
 * Shaped like a role's action so that the button can pass it to the same `onOpen` as the tiles.
 * The type allows only known action ids, so it borrows one.
 */
const NOTIFICATIONS: DailyMoneyAction = {
  id: 'request_payment',
  label: 'Notifications',
  help: '',
  moduleId: 'document-inbox',
};
/**
 * Further actions get no tile. They still count elsewhere, such as in the check for salary
 * payments.
 */
const MOST_TILES = 4;
/** In windows of at least this width, all tiles fit into one row. */
const ONE_ROW_WIDTH = 720;

/** Opens payments and approvals, and shows how many are waiting. Hidden from roles without such work. */
export function DailyMoneyWorkBar(props: DailyMoneyWorkBarProps) {
  const { active, onOpen, compact = false, mode = 'full' } = props;
  const styles = useStyles(buildPaymentStyles);
  const { token, currentRole, currentRoles } = useAuth();
  // The list of roles wins, and the single role is used only if the list is empty.
  const actions = dailyMoneyActionsForRole(currentRoles.length > 0 ? currentRoles : currentRole);
  // Stands after the hooks, which must run in the same order on each render, even when nothing is
  // shown.
  if (actions.length === 0) return null;
  // The token as key remounts the bar when the session changes, so component state from the old
  // session is thrown away. `mode` is repeated after the spread so that an omitted mode arrives as
  // 'full'.
  if (!compact || mode !== 'full') return <WorkBar key={token} {...props} mode={mode} actions={actions} />;
  return (
    <View role="group" aria-label="Daily money work" style={styles.row}>
      {actions.map((action) => (
        <ChoiceChip
          key={action.id}
          label={action.label}
          selected={action.id === active}
          onPress={() => onOpen(action)}
        />
      ))}
    </View>
  );
}

interface WorkBarProps extends DailyMoneyWorkBarProps {
  /**
   * Required here, unlike in the outer props. 'full' shows tiles and reports, 'shell' only tiles,
   * and 'finance' a status line and reports.
   */
  readonly mode: 'full' | 'shell' | 'finance';
  readonly actions: readonly DailyMoneyAction[];
}

function WorkBar({ mode, actions, active, onOpen, qaIncluded = false }: WorkBarProps) {
  const styles = useStyles(buildPaymentStyles);
  const { token } = useAuth();
  // The only place that loads the work. The children get the result as props, so the status and
  // the reports describe the same load.
  const work = useDailyWork(token);
  const isFinance = mode === 'finance';
  // A load can fail as a whole, with an error text, or return a summary that reports a failure
  // itself. Before the first summary arrives, the second test is false.
  const hasFailed = work.error !== '' || work.summary?.loadFailed === true;
  const spokenRefresh = isFinance ? 'Retry finance' : 'Retry daily work';
  // Both buttons call the same reload. After a failure the icon gives way to a visible "Retry".
  const refresh = hasFailed ? (
    <ActionButton tone="quiet" label="Retry" accessibilityLabel={spokenRefresh} onPress={work.reload} />
  ) : (
    <ChromeIconButton icon="refresh" label={spokenRefresh} onPress={work.reload} />
  );
  return (
    <View role="group" aria-label={isFinance ? 'Finance' : 'Daily work'} style={[styles.box, styles.compact]}>
      {isFinance ? (
        <View style={styles.head}>
          <Text style={[styles.hint, styles.headText]}>{financeStatus(work, hasFailed)}</Text>
          {refresh}
        </View>
      ) : (
        <>
          <View style={styles.head}>
            <Greeting status={workStatus(work)} />
            <View style={styles.row}>
              <ActionButton
                tone="quiet"
                icon="notifications-outline"
                label={NOTIFICATIONS.label}
                onPress={() => onOpen(NOTIFICATIONS)}
              />
              {refresh}
            </View>
          </View>
          <Tiles actions={actions} active={active} onOpen={onOpen} />
        </>
      )}
      <FieldError message={work.error} />
      {mode !== 'shell' && (
        <DailyWorkReports
          token={token}
          work={work}
          hasFailed={hasFailed}
          qaIncluded={qaIncluded}
          paysSalaries={actions.some(({ id }) => id === 'payroll_payment')}
          onOpen={onOpen}
        />
      )}
    </View>
  );
}

function workStatus({ isRefreshing, loadedAt }: DailyWork): string {
  // Tested first, so a running refresh hides the time of the previous load.
  if (isRefreshing) return 'Refreshing…';
  return loadedAt ? `Updated ${loadedAt}` : 'Not loaded';
}

function financeStatus({ summary, isRefreshing, loadedAt }: DailyWork, hasFailed: boolean): string {
  // Only a load without an earlier summary counts as loading. A refresh over existing data keeps
  // the old status, so with a summary and no failure the text stays "Updated" with its time.
  if (isRefreshing && !summary) return 'Loading finance…';
  if (hasFailed) return 'Finance load failed';
  return loadedAt ? `Updated ${loadedAt}` : 'Finance';
}

function Greeting({ status }: { readonly status: string }) {
  const styles = useStyles(buildPaymentStyles);
  const { user, currentRole, currentRoles } = useAuth();
  return (
    <View style={styles.headText}>
      <Text role="heading" style={styles.title}>
        {joinFilled([user?.first_name, currentRoles[0] ?? currentRole], ' · ') || 'HARBO'}
      </Text>
      <Text style={styles.hint}>{status}</Text>
    </View>
  );
}

function Tiles({ actions, active, onOpen }: Pick<WorkBarProps, 'actions' | 'active' | 'onOpen'>) {
  const own = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  // Narrow windows get two tiles per row, as 2 × 48 % leaves 4 % for the gap. In wide ones, four
  // actions give min(22, 25) = 22 %, so the tiles take 88 % and leave room for three gaps. Six
  // actions give about 16.7 %, though only four tiles are drawn. The length can't be 0, because
  // the bar returns null without actions.
  const share = useWindowDimensions().width < ONE_ROW_WIDTH ? 48 : Math.min(22, 100 / actions.length);
  return (
    <View style={own.tiles}>
      {actions.slice(0, MOST_TILES).map((action) => {
        // `active` decides both the look and the state announced to screen readers, so the two
        // can't disagree.
        const selected = action.id === active;
        return (
          <Pressable
            key={action.id}
            role="button"
            aria-label={action.label}
            {...selectedAriaProps(selected)}
            onPress={() => onOpen(action)}
            style={({ pressed }) => [
              own.tile,
              { flexBasis: `${share}%` },
              selected && own.selected,
              pressed && own.pressed,
            ]}
          >
            <Icon name={ICONS[action.id]} size={20} color={accentTextColour(palette)} />
            <Text style={own.label}>{action.label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * `flexGrow` lets the tiles share what their percentage leaves free, so a tile alone in the last
 * row fills it. The label may shrink, which makes a long one wrap inside its tile instead of
 * pushing past the border.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    tile: {
      flexGrow: 1,
      minHeight: 52,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    selected: selectedStyle(palette),
    pressed: { opacity: 0.8 },
    label: { flexShrink: 1, fontSize: 14, fontWeight: '700', color: palette.ink },
  });
