import { Text, useWindowDimensions, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { findModule } from '@/navigation/modules/registry';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

const MODULE = findModule('reports-expense-type-export');

/** The screen of the financial export, as tall as a list needs inside a page that scrolls. */
export function FinancialExportBox() {
  const styles = useStyles(buildCardPageStyles);
  const { height } = useWindowDimensions();
  if (!MODULE) return <Text style={styles.error}>Financial Export module definition missing in app catalog.</Text>;
  return (
    <View style={{ height: Math.max(480, Math.round(height * 0.78)) }}>
      {/* The page has its title already. */}
      <AppScreen name="FinancialExportScreen" props={{ module: MODULE, embedInModuleChrome: true }} />
    </View>
  );
}
