import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { joinFilled } from '@/core/json/recordFields';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';
import { formatTripRouteDurationLabel } from '@/records/trips/tripDuration';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { recordCardStyle } from '@/ui/lists/recordCardStyle';

import { useInvoicingViewModel } from './invoicingViewModel';
import { LegInvoiceForm } from './LegInvoiceForm';
import { formatLegMoney, getLegExpenses } from './legMoney';

interface LegCardProps {
  readonly leg: UnbilledLeg;
  readonly isOpen: boolean;
  onToggle(leg: UnbilledLeg): void;
  onShow(leg: UnbilledLeg): void;
}

/** One line on wide screens, and a card on phones. */
export const LegCard = memo(function LegCard({ leg, isOpen, onToggle, onShow }: LegCardProps) {
  const styles = useStyles(buildStyles);
  const { token } = useAuth();
  const { single } = useInvoicingViewModel();
  const { isWide } = useLayoutBreakpoint();
  const isBilling = useStore(single.store, (state) => state.leg?.id === leg.id);
  return (
    <View style={[styles.card, isBilling && styles.billing]}>
      <View style={isWide && styles.line}>
        <Pressable
          role="button"
          aria-label={`${titleOf(leg)}. ${leg.truck}. ${leg.customer}`}
          aria-expanded={isOpen}
          onPress={() => onToggle(leg)}
          style={[styles.facts, isWide && styles.columns]}
        >
          {isWide ? <WideFacts leg={leg} /> : <PhoneFacts leg={leg} />}
        </Pressable>
        <View style={styles.actions}>
          <ActionButton
            label="Show"
            accessibilityLabel="Show full route detail"
            tone="quiet"
            onPress={() => onShow(leg)}
            style={styles.action}
          />
          {leg.canBeBilled && (
            <ActionButton
              label={isBilling ? 'Cancel invoice' : 'Add invoice'}
              accessibilityLabel={isBilling ? undefined : 'Create invoice for this route'}
              tone="plain"
              onPress={() => token && void single.toggle(token, leg)}
              style={[styles.action, styles.bill]}
            />
          )}
        </View>
      </View>
      {isBilling && <LegInvoiceForm leg={leg} />}
      {isOpen && <LegDetails leg={leg} />}
    </View>
  );
});

function titleOf({ number, name }: UnbilledLeg): string {
  return number || name;
}

function useLegMoney(leg: UnbilledLeg) {
  const { legs } = useInvoicingViewModel();
  const expenses = useStore(legs.store, (state) => getLegExpenses(leg, state));
  const isLoading = useStore(legs.store, (state) => state.isLoadingExpenses);
  return formatLegMoney(expenses, isLoading);
}

function WideFacts({ leg }: { readonly leg: UnbilledLeg }) {
  const styles = useStyles(buildStyles);
  const money = useLegMoney(leg);
  return (
    <>
      <View style={styles.first}>
        <Text style={styles.title}>{titleOf(leg)}</Text>
        <Text style={styles.text}>{`${leg.type || '-'} · ${leg.status || '-'}`}</Text>
      </View>
      <View style={styles.column}>
        <Text style={styles.strong}>{leg.truck || '-'}</Text>
        <Text style={styles.text}>{leg.customer || '-'}</Text>
      </View>
      <View style={[styles.column, styles.way]}>
        <Text style={styles.strong}>{`${leg.from || '-'} → ${leg.to || '-'}`}</Text>
        <Text style={styles.text}>{joinFilled([`${leg.start} → ${leg.end}`, durationOf(leg)], ' · ')}</Text>
      </View>
      <View style={styles.figures}>
        <Text style={[styles.strong, styles.right]}>{`Total expenses: ${money.expenses}`}</Text>
        <Text style={[styles.text, styles.right, money.isLoss && styles.loss]}>{`Profit: ${money.profit}`}</Text>
      </View>
    </>
  );
}

function PhoneFacts({ leg }: { readonly leg: UnbilledLeg }) {
  const styles = useStyles(buildStyles);
  const days = durationOf(leg);
  const money = useLegMoney(leg);
  return (
    <>
      <Text style={styles.title}>{titleOf(leg)}</Text>
      <Text style={styles.text}>{`${leg.type || '-'} · status: ${leg.status || '-'}`}</Text>
      <Text style={styles.strong}>{`Lori: ${leg.truck || '-'}`}</Text>
      <Text style={styles.strong}>{`Mteja / Customer: ${leg.customer || '-'}`}</Text>
      <Text style={styles.text}>{`Route: ${leg.from || '-'} → ${leg.to || '-'}`}</Text>
      <Text style={styles.text}>
        {joinFilled([`Start: ${leg.start}`, `End: ${leg.end}`, days && `Days: ${days}`], ' · ')}
      </Text>
      <Text style={styles.text}>{`Total expenses: ${money.expenses}`}</Text>
      <Text style={[styles.text, money.isLoss && styles.loss]}>{`Profit: ${money.profit}`}</Text>
    </>
  );
}

function durationOf({ row }: UnbilledLeg): string {
  return formatTripRouteDurationLabel(row, 'route');
}

/** The facts that are hidden while the card is closed. */
function LegDetails({ leg }: { readonly leg: UnbilledLeg }) {
  const styles = useStyles(buildStyles);
  const lines = [
    `Route name: ${leg.name}`,
    leg.trip && `Trip: ${leg.trip}`,
    'Invoice #: - (bado haina invoice)',
    'Total income: TZS 0',
    leg.narration && `Maelezo: ${leg.narration}`,
  ];
  return (
    <View style={styles.details}>
      {lines.filter(Boolean).map((line) => (
        <Text key={line} selectable style={styles.text}>
          {line}
        </Text>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: recordCardStyle(palette),
    billing: { borderColor: palette.accent },
    line: { flexDirection: 'row', alignItems: 'center' },
    facts: { flexGrow: 1, flexShrink: 1, gap: 2, paddingHorizontal: PREMIUM_SPACE.md, paddingVertical: 10 },
    columns: { flexDirection: 'row', alignItems: 'flex-start', columnGap: PREMIUM_SPACE.md },
    first: { width: 104 },
    column: { flex: 1, minWidth: 0 },
    way: { flexGrow: 1.4 },
    figures: { width: 216 },
    actions: {
      flexDirection: 'row',
      justifyContent: 'flex-end',
      gap: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingBottom: PREMIUM_SPACE.xs,
    },
    action: { minHeight: 44, paddingVertical: PREMIUM_SPACE.sm },
    bill: { minWidth: 124 },
    title: { fontSize: PREMIUM_TYPE.body, lineHeight: 21, fontWeight: '700', color: palette.ink },
    strong: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '600', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    right: { textAlign: 'right', fontVariant: ['tabular-nums'] },
    loss: { color: palette.danger },
    details: {
      gap: 2,
      marginHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
  });
