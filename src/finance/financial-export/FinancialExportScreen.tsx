import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';

import { useAuth } from '@/core/session/useAuth';
import type { PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { Spinner } from '@/ui/icons/Spinner';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { CentredPage } from '@/ui/pages/CentredPage';
import { ExportPanel } from './ExportPanel';
import { createExportViewModel } from './exportViewModel';
import { FinancialExportContext } from './FinancialExportContext';
import { createLedgerSettingsStore } from './ledgerSettingsStore';

type FinancialExportProps = AppScreenProps['FinancialExportScreen'];

// Created only once, because the list redraws its whole header for each new element.
const PANEL = <ExportPanel />;

/** Loads the costs of chosen registration names and exports them for the accountant. */
export function FinancialExportScreen(props: FinancialExportProps) {
  const { token } = useAuth();
  // The key gives each user an empty screen, without a colleague's costs.
  return <FinancialExport key={token} {...props} token={token} />;
}

function FinancialExport({
  module,
  embedInModuleChrome,
  onEmbeddedModuleActions,
  token,
}: FinancialExportProps & { readonly token: string | null }) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const [viewModel] = useState(() => createExportViewModel(token));
  const [ledger] = useState(createLedgerSettingsStore);
  const { isRestored, resolve } = useStore(ledger.store);
  const managed = useStore(viewModel.store, (state) => state.managed);
  const names = useStore(viewModel.store, (state) => state.choice.names);

  useEffect(() => {
    viewModel.loadReferences();
    void ledger.restore();
  }, [viewModel, ledger]);

  if (!isRestored) {
    return (
      <CentredPage>
        <Spinner size="large" />
      </CentredPage>
    );
  }
  return (
    <FinancialExportContext value={{ viewModel, ledger, moduleTitle: module.title, isFramed: embedInModuleChrome }}>
      <View style={styles.screen}>
        {isWide && (
          <View style={styles.side}>
            <FormScrollView>{PANEL}</FormScrollView>
          </View>
        )}
        <View style={styles.list}>
          <AppScreen
            name="ResourceListScreen"
            props={{
              title: module.title,
              endpoint: '/reports/expenses?mode=expense_type_export',
              primaryKey: 'registration_name',
              secondaryKey: 'expense_type',
              // Always true, because this screen is the frame of the list.
              embedInModuleChrome: true,
              onEmbeddedModuleActions,
              // On a phone, there is no room for two scrolling areas.
              listPreface: isWide ? null : PANEL,
              deferListLoad: true,
              financialExportManagedLoad: managed,
              financialExportLedgerResolver: resolve,
              financialExportRegistrationNames: names,
            }}
          />
        </View>
      </View>
    </FinancialExportContext>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, flexDirection: 'row', backgroundColor: palette.canvas },
    side: { width: 400, borderRightWidth: 1, borderColor: palette.line },
    list: { flex: 1 },
  });
