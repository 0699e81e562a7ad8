import { Pressable, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { openCeoModule } from '@/navigation/opening/openModule';
import { getBuildSetting } from '@/platform/buildConfig';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';

import { buildPaymentStyles } from '../paymentStyles';
import { FundingDashboardCard } from './FundingDashboardCard';

interface SelcomFundingSummaryProps {
  readonly token: string | null | undefined;
  /** Amount of the payment that the user is preparing, in shillings. */
  readonly selectedPrincipal?: number;
  /** False if the screen already shows the balance elsewhere. */
  readonly showCard?: boolean;
}

/** The company's account at Selcom, with a link to its statement. */
export function SelcomFundingSummary({ token, selectedPrincipal = 0, showCard = true }: SelcomFundingSummaryProps) {
  const styles = useStyles(buildPaymentStyles);
  const note = getBuildSetting('selcomAccountNote');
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
