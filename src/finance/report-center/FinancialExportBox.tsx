import { useWindowDimensions, View } from 'react-native';

import { findModule } from '@/navigation/modules/registry';
import { AppScreen } from '@/navigation/screens/AppScreen';

const MODULE = findModule('reports-expense-type-export');

/** The list inside this screen needs a fixed height, because the page around it scrolls. */
export function FinancialExportBox() {
  const { height } = useWindowDimensions();
  return (
    <View style={{ height: Math.max(480, Math.round(height * 0.78)) }}>
      {/* Hides the title, which the page already shows. */}
      <AppScreen name="FinancialExportScreen" props={{ module: MODULE, embedInModuleChrome: true }} />
    </View>
  );
}
