import { Pressable, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { openCeoModule } from '@/navigation/opening/openModule';
import { buildSetting } from '@/platform/buildConfig';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';

import { buildPaymentStyles } from '../paymentStyles';
import { FundingDashboardCard } from './FundingDashboardCard';

interface SelcomFundingSummaryProps {
  readonly token: string | null | undefined;
  /** The payment that is being prepared, in shillings. */
  readonly selectedPrincipal?: number;
  /** False where the balance stands beside it already. */
  readonly showCard?: boolean;
}

/** The company's account at Selcom, with the way to its statement. */
export function SelcomFundingSummary({ token, selectedPrincipal = 0, showCard = true }: SelcomFundingSummaryProps) {
  const styles = useStyles(buildPaymentStyles);
  const note = buildSetting('selcomAccountNote');
  return (
    <View style={[styles.box, styles.compact]}>
      <Text style={styles.section}>{joinFilled(['Selcom disbursement', selcomDisbursementAccountNumber()], ' ')}</Text>
      {note !== '' && <Text style={styles.hint}>{note}</Text>}
      <Pressable
        role="link"
        aria-label="View disbursement statement"
        hitSlop={12}
        onPress={() => openCeoModule('selcom-disbursement')}
      >
        <Text style={styles.link}>View disbursement statement</Text>
      </Pressable>
      {showCard && <FundingDashboardCard view="compact" token={token} selectedPrincipal={selectedPrincipal} />}
    </View>
  );
}
