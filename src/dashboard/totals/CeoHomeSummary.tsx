import { Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { FigureBox } from '../FigureBox';
import { useCeoSummary } from '../load/useDashboardLists';
import type { OpenModuleFromHome } from '../openModuleFromHome';
import { buildCeoFigureGroups, type CeoCurrencyMode, formatCentsAsDollars, formatCeoBalances } from './ceoSummary';

interface CeoHomeSummaryProps {
  /** Null until it is loaded. */
  readonly summary: JsonRecord | null;
  readonly mode: CeoCurrencyMode;
  onMode(mode: CeoCurrencyMode): void;
  /** Shows one box per row. */
  readonly isCompact: boolean;
  readonly onOpen: OpenModuleFromHome;
}

const MODES = [
  { value: 'tzs', label: 'TSh' },
  { value: 'usd', label: 'USD' },
] as const;

/** The company's figures for today and this month. */
export function CeoHomeSummary({ summary, mode, onMode, isCompact, onOpen }: CeoHomeSummaryProps) {
  const styles = useStyles(buildCardPageStyles);
  const isReading = useCeoSummary();
  if (!summary) return isReading ? <Spinner /> : <Text style={styles.hint}>These figures haven't loaded yet.</Text>;
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Muhtasari wa CEO
      </Text>
      <Text style={styles.hint}>
        TZS and USD balances are shown separately. They are not added together. Fungua moduli kupitia viungo.
      </Text>
      <FilterChips withoutMargin label="Currency" wraps choices={MODES} chosen={mode} onChoose={onMode} />
      {mode === 'tzs' ? (
        <ShillingFigures summary={summary} isCompact={isCompact} onOpen={onOpen} />
      ) : (
        <DollarBalances summary={summary} onOpen={onOpen} />
      )}
    </View>
  );
}

interface FiguresProps extends Pick<CeoHomeSummaryProps, 'isCompact' | 'onOpen'> {
  readonly summary: JsonRecord;
}

function ShillingFigures({ summary, isCompact, onOpen }: FiguresProps) {
  const styles = useStyles(buildCardPageStyles);
  const { tzsCash, tzsBank, usdCash, usdBank } = formatCeoBalances(summary);
  const basis = isCompact ? '100%' : 0;
  const openBanks = () => onOpen({ openModuleId: 'banks' });
  return (
    <>
      {buildCeoFigureGroups(summary).map(({ heading, hint, figures }) => (
        <View key={heading} style={styles.card}>
          <Text style={styles.strong}>{heading}</Text>
          {hint && <Text style={styles.hint}>{hint}</Text>}
          <View style={[styles.row, STRETCHED]}>
            {figures.map(({ opens, isLoss, ...figure }) => (
              <FigureBox
                key={figure.label}
                {...figure}
                isNegative={isLoss}
                basis={basis}
                onPress={() => onOpen(opens)}
              />
            ))}
          </View>
        </View>
      ))}
      <View style={styles.card}>
        <Text style={styles.strong}>Salio la benki</Text>
        <View style={[styles.row, STRETCHED]}>
          <FigureBox label="Cash TZS" text={tzsCash} basis={basis} onPress={openBanks} />
          <FigureBox label="Bank TZS" text={tzsBank} basis={basis} onPress={openBanks} />
          <FigureBox label="Cash USD" text={usdCash} basis={basis} onPress={openBanks} />
          <FigureBox label="Bank USD" text={usdBank} basis={basis} onPress={openBanks} />
        </View>
        <Text style={styles.hint}>TZS and USD are not added into one balance.</Text>
        <View style={styles.links}>
          <ActionButton tone="quiet" label="Fungua akaunti za benki/cash →" onPress={openBanks} />
        </View>
      </View>
    </>
  );
}

function DollarBalances({ summary, onOpen }: Omit<FiguresProps, 'isCompact'>) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <>
      <Text style={styles.strong}>{`Cash USD: ${formatCentsAsDollars(summary.cash_balance_usd)}`}</Text>
      <Text style={styles.strong}>{`Bank USD: ${formatCentsAsDollars(summary.bank_balance_usd)}`}</Text>
      <View style={styles.links}>
        <ActionButton tone="quiet" label="Fungua bank accounts →" onPress={() => onOpen({ openModuleId: 'banks' })} />
      </View>
      <Text style={styles.hint}>Mapato/matumizi ya USD kwa kifupi hapa; TSh bonyeza juu.</Text>
    </>
  );
}

/** All boxes in a row have the same height. */
const STRETCHED = { alignItems: 'stretch' } as const;
