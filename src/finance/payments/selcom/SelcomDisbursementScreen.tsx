import { StyleSheet, Text, View } from 'react-native';

import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { RowList } from '@/ui/lists/RowList';

import { buildPaymentStyles } from '../paymentStyles';
import { FundingDashboardCard } from '../selcom-balance/FundingDashboardCard';
import { SelcomFundDisbursementPanel } from './SelcomFundDisbursementPanel';
import { StatementHead, StatementLine } from './StatementCard';
import { StatementDetails } from './StatementDetails';
import { useDisbursementStatement } from './useDisbursementStatement';

/** The company's account at Selcom, with its balance, deposits and payouts. */
export function SelcomDisbursementScreen() {
  const { token } = useAuth();
  return <Disbursement key={token} token={token} />;
}

function Disbursement({ token }: { readonly token: string | null }) {
  const styles = useStyles(buildStyles);
  const texts = useStyles(buildPaymentStyles);
  const { isWide } = useLayoutBreakpoint();
  const state = useDisbursementStatement(token);
  const { statement, isReading } = state;
  const account = (
    <View style={styles.part}>
      <View style={styles.balance}>
        <FundingDashboardCard token={token} />
      </View>
      <SelcomFundDisbursementPanel token={token} />
    </View>
  );
  const details = (
    <View style={styles.part}>
      <StatementDetails token={token} statement={statement} />
    </View>
  );
  return (
    <View style={styles.screen}>
      {isWide && (
        <View style={styles.side}>
          <FormScrollView>
            {account}
            {details}
          </FormScrollView>
        </View>
      )}
      <View style={styles.main}>
        <RowList
          items={statement?.rows ?? []}
          keyOf={({ id }, index) => id || String(index)}
          renderItem={(row) => <StatementLine row={row} />}
          header={
            <>
              {!isWide && account}
              <View style={styles.part}>
                <StatementHead state={state} />
              </View>
            </>
          }
          empty={
            statement && !isReading ? (
              <Text style={[texts.hint, styles.part]}>No transactions in this period match the filters.</Text>
            ) : undefined
          }
          footer={isWide ? null : details}
          bottomSpace={PREMIUM_SPACE.xl}
        />
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, flexDirection: 'row', backgroundColor: palette.canvas },
    side: { width: 424, borderRightWidth: 1, borderColor: palette.line },
    main: { flex: 1 },
    balance: { borderWidth: 1, borderColor: palette.line, borderRadius: PREMIUM_RADIUS.card, overflow: 'hidden' },
    part: { padding: PREMIUM_SPACE.md, gap: PREMIUM_SPACE.md },
  });
