import { Text, View } from 'react-native';

import { isAdminRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { buildPaymentStyles } from '../paymentStyles';
import { openingReclassMessage, type SelcomStatement } from './disbursementStatement';

interface StatementDetailsProps {
  readonly token: string | null;
  readonly statement: SelcomStatement | undefined;
}

const Diagnostics = createLazyComponent(async () => (await import('./SelcomPayoutPanel')).SelcomPayoutPanel);

/** Notes, lines with a description, and look-ups for administrators. Few users need these. */
export function StatementDetails({ token, statement }: StatementDetailsProps) {
  const styles = useStyles(buildPaymentStyles);
  const { currentRole, currentRoles } = useAuth();
  const number = selcomDisbursementAccountNumber();
  const described = statement?.rows.filter(({ description }) => description !== '') ?? [];
  return (
    <ExpandableDetails>
      <View style={styles.rows}>
        <Text style={styles.text}>
          {`${number && `Account ${number}. `}Live unrestricted send stays off. This page does not change payroll.`}
        </Text>
        <Text style={styles.text}>{openingReclassMessage(statement)}</Text>
        <Text style={styles.hint}>You can filter by these types: opening reclass, deposit, payout, fee, reversal.</Text>
        {described.map(({ id, date, reference, description }) => (
          <View key={id}>
            <Text style={styles.text}>{`${date} · ${reference || id}`}</Text>
            <Text style={styles.hint}>{description}</Text>
          </View>
        ))}
        {isAdminRole(currentRoles.length > 0 ? currentRoles : currentRole) && (
          <>
            <Text style={styles.hint}>
              Below you can look up accounts and save them as favourites. Salaries are not paid from there.
            </Text>
            <ExpandableDetails
              label="Show Admin diagnostics / test history"
              openLabel="Hide Admin diagnostics / test history"
            >
              <Diagnostics token={token} />
            </ExpandableDetails>
          </>
        )}
      </View>
    </ExpandableDetails>
  );
}
