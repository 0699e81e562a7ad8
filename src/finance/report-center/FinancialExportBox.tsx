import { Text, useWindowDimensions, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { findModule } from '@/navigation/modules/registry';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

const MODULE = findModule('reports-expense-type-export');

/** The list inside this screen needs a fixed height, because the page around it scrolls. */
export function FinancialExportBox() {
  const styles = useStyles(buildCardPageStyles);
  const { height } = useWindowDimensions();
  if (!MODULE) return <Text style={styles.error}>Financial Export module definition missing in app catalog.</Text>;
  return (
    <View style={{ height: Math.max(480, Math.round(height * 0.78)) }}>
      {/* Hides the title, which the page already shows. */}
      <AppScreen name="FinancialExportScreen" props={{ module: MODULE, embedInModuleChrome: true }} />
    </View>
  );
}
