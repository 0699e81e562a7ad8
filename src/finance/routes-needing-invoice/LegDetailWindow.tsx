import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';

import { useInvoicingViewModel } from './invoicingViewModel';
import { formatLegMoney, getLegExpenses } from './legMoney';

interface LegDetailWindowProps {
  readonly leg: UnbilledLeg;
  onClose(): void;
}

export function LegDetailWindow({ leg, onClose }: LegDetailWindowProps) {
  const styles = useStyles(buildStyles);
  const { token } = useAuth();
  const { legs, single } = useInvoicingViewModel();
  const expenses = useStore(legs.store, (state) => getLegExpenses(leg, state));
  const isLoading = useStore(legs.store, (state) => state.isLoadingExpenses);
  const money = formatLegMoney(expenses, isLoading);
  return (
    <SheetWindow title="Route — full detail" onClose={onClose}>
      <View>
        <Text style={styles.name}>{leg.name}</Text>
        <Text style={styles.text}>{`${leg.type || '-'} · ${leg.status || '-'}`}</Text>
      </View>
      <View style={styles.beside}>
        <Metric
          label="Total expenses"
          value={money.expenses}
          note={expenses ? `${expenses.count} expense records` : ''}
        />
        <Metric label="Truck" value={leg.truck || '-'} note={leg.trip || 'No trip name'} />
      </View>
      <View style={styles.beside}>
        <Facts
          title="Route details"
          facts={{ 'Route number': leg.number, Customer: leg.customer, From: leg.from, To: leg.to }}
        />
        <Facts title="Dates" facts={{ 'Start date': leg.start, 'End date': leg.end }} />
      </View>
      {leg.narration !== '' && <Facts title="Narration" facts={{ '': leg.narration }} />}
      {leg.canBeBilled && (
        <SheetFooter>
          <ActionButton
            label="Create invoice"
            onPress={() => {
              onClose();
              if (token) void single.toggle(token, leg);
            }}
          />
        </SheetFooter>
      )}
    </SheetWindow>
  );
}

function Metric({ label, value, note }: { readonly label: string; readonly value: string; readonly note: string }) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.box}>
      <Text style={styles.text}>{label}</Text>
      <Text style={styles.name}>{value}</Text>
      <Text style={styles.text}>{note}</Text>
    </View>
  );
}

function Facts({ title, facts }: { readonly title: string; readonly facts: Readonly<Record<string, string>> }) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.box}>
      <Text style={styles.section}>{title}</Text>
      {Object.entries(facts).map(([label, value]) => (
        <View key={label} style={styles.fact}>
          {label !== '' && <Text style={[styles.text, styles.label]}>{label}</Text>}
          <Text selectable style={styles.value}>
            {value || '-'}
          </Text>
        </View>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    beside: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
    box: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 260,
      gap: 2,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
    },
    name: { fontSize: PREMIUM_TYPE.section, lineHeight: 22, fontWeight: '800', color: palette.ink },
    section: { marginBottom: 2, fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    fact: { flexDirection: 'row', justifyContent: 'space-between', columnGap: PREMIUM_SPACE.md },
    label: { flexShrink: 0 },
    value: { flexShrink: 1, fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '600', color: palette.ink },
  });
