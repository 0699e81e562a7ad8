import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';

import { buildDriverStyles } from '../driverStyles';
import type { createMileageViewModel } from './mileageCounts';

export function MileageCard({ viewModel }: { readonly viewModel: ReturnType<typeof createMileageViewModel> }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { value } = useStore(viewModel.store).counts;
  const lines = [
    `${t('Inasubiri idhini', 'Awaiting approval')}: ${value?.pending ?? '—'}`,
    `${t('Imeidhinishwa', 'Approved')}: ${value?.approved ?? '—'}`,
    `${t('Imelipwa', 'Paid')}: ${value?.paid ?? '—'}`,
    ...(value?.rejected ? [`${t('Imekataliwa', 'Rejected')}: ${value.rejected}`] : []),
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
