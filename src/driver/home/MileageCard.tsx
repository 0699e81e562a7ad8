import { Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';

import { buildDriverStyles } from '../driverStyles';
import type { MileageRequestSummary } from '../requests/mileageCounts';

interface MileageCardProps {
  /** Null until the requests are loaded. */
  readonly counts: MileageRequestSummary | null;
}

export function MileageCard({ counts }: MileageCardProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const lines = [
    `${t('Inasubiri idhini', 'Awaiting approval')}: ${counts?.pending ?? '—'}`,
    `${t('Imeidhinishwa', 'Approved')}: ${counts?.approved ?? '—'}`,
    `${t('Imelipwa', 'Paid')}: ${counts?.paid ?? '—'}`,
    ...(counts?.rejected ? [`${t('Imekataliwa', 'Rejected')}: ${counts.rejected}`] : []),
  ];
  return (
    <View role="group" aria-label="Mileage" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Mileage
      </Text>
      <View>
        {lines.map((line) => (
          <Text key={line} style={styles.text}>
            {line}
          </Text>
        ))}
      </View>
    </View>
  );
}
