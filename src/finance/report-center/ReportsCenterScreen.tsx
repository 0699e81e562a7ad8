import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type ScrollViewInstance, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { isReportCenterReportVisible } from '@/navigation/roles/moduleVisibility';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { FinancialExportBox } from './FinancialExportBox';
import { ReportCatalogueList } from './ReportCatalogueList';
import { ReportData } from './ReportData';
import { ReportPeriodFields } from './ReportPeriodFields';
import { FINANCIAL_EXPORT_ID, OWNERS_REPORT_ID, REPORT_CENTER_CATALOG } from './reportCatalogue';
import { createReportViewModel, isTableReport } from './reportViewModel';

const OwnerSection = createLazyComponent(async () => (await import('./owners/OwnerSection')).OwnerSection);

type CenterProps = AppScreenProps['ReportsCenterScreen'];

/** Lets the user choose, view and export one of the company's reports. */
export function ReportsCenterScreen(props: CenterProps) {
  const { token } = useAuth();
  return token ? <ReportsCenter key={token} token={token} {...props} /> : null;
}

function ReportsCenter({ token, initialReportId, showAllModules }: CenterProps & { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const { user } = useAuth();
  const [viewModel] = useState(() => createReportViewModel(token));
  const { entry, isListOpen, ownerPeriod } = useStore(viewModel.store);
  const visible = REPORT_CENTER_CATALOG.filter(({ id }) =>
    isReportCenterReportVisible(id, user?.role_names ?? [], showAllModules),
  );
  // If the user's role changes, a report that is no longer allowed disappears.
  const chosen = visible.find((each) => each === entry);

  const page = useRef<ScrollViewInstance>(null);

  const open = useEffectEvent(() => void viewModel.open(visible, initialReportId));
  useEffect(() => open(), []);
  const isHidden = entry !== null && !chosen;
  useEffect(() => {
    if (isHidden) viewModel.drop();
  }, [viewModel, isHidden]);

  return (
    <FormScrollView ref={page} style={styles.screen} contentContainerStyle={styles.content}>
      {chosen?.id === FINANCIAL_EXPORT_ID ? (
        <Text style={styles.hint}>
          For Financial Export, use From / To and registration in the panel below (not the Report Center date pickers
          above).
        </Text>
      ) : (
        <ReportPeriodFields viewModel={viewModel} />
      )}
      {chosen ? (
        <View style={styles.row}>
          <Text role="heading" style={styles.heading}>
            {chosen.title}
          </Text>
          <ActionButton
            label={isListOpen ? 'Hide List' : 'Change Report'}
            tone="quiet"
            onPress={() => viewModel.store.setState({ isListOpen: !isListOpen })}
          />
        </View>
      ) : (
        <Text style={styles.hint}>Tap any report below to load data.</Text>
      )}
      {(isListOpen || !chosen) && (
        <ReportCatalogueList
          reports={visible}
          chosen={chosen}
          hidesSome={visible.length < REPORT_CENTER_CATALOG.length && !showAllModules}
          onChoose={(each) => {
            // The list of reports closes, so scroll up to the start of the chosen one.
            page.current?.scrollTo({ y: 0, animated: false });
            void viewModel.choose(each);
          }}
        />
      )}
      {chosen?.id === OWNERS_REPORT_ID && <OwnerSection period={ownerPeriod} />}
      {chosen?.id === FINANCIAL_EXPORT_ID && <FinancialExportBox />}
      {chosen && isTableReport(chosen) && <ReportData viewModel={viewModel} token={token} />}
    </FormScrollView>
  );
}
