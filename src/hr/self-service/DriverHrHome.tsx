import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { fieldText } from '@/core/json/jsonRecord';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { showAlert } from '@/platform/dialogs';
import { requestSummaryExportError } from '@/reports/requests/requestSummaryExportError';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { reportWriters } from '@/ui/lazy/reportWriters';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { OwnReadFailure } from '@/ui/pages/OwnReadFailure';
import { DriverPaymentDetailsPanel } from '@/ui/payouts/DriverPaymentDetailsPanel';
import { DriverReceiveDestination } from '@/ui/payouts/DriverReceiveDestination';
import { DriverRequestSummaryActions } from '@/ui/requests/DriverRequestSummaryActions';

import { formatMyLoanSummary } from './loanStatement';
import { HrCard, Lines, MySalary } from './MyHrPanels';
import { hrDocumentLines, leaveLines } from './myHr';
import { createMyHrViewModel, type MyHrViewModel } from './myHrViewModel';
import { PayRequestForm } from './PayRequestForm';
import { type HrPayRequest, hrShareCategory, hrShareRow, payRequestLine } from './payRequest';

const LoanStatementPanel = createLazyComponent(
  async () => (await import('./LoanStatementPanel')).LoanStatementPanel,
  <Spinner />,
);

/** The signed-in employee's own pay, requests, loans, leave and documents. The surrounding screen shows the title. */
export function DriverHrHome() {
  const { token } = useAuth();
  return token ? <HrHome key={token} token={token} /> : null;
}

function HrHome({ token }: { readonly token: string }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createMyHrViewModel(token, true));
  const { workspace, requests } = useStore(viewModel.store);
  const destination = useStore(viewModel.request.store, ({ draft }) => draft.destination);
  useAutoReload(viewModel);
  const isLoading = workspace.status === 'loading' || requests.status === 'loading';
  const requester = workspace.value?.employee?.name ?? '';
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <View style={styles.links}>
        <ActionButton
          tone="quiet"
          icon="refresh"
          label={isLoading ? t('Inafungua…', 'Loading…') : t('Onyesha upya', 'Refresh')}
          busy={isLoading}
          onPress={viewModel.load}
        />
      </View>
      <OwnReadFailure
        message={workspace.message}
        sw="Hatukuweza kufungua taarifa zako za HR."
        onRetry={viewModel.load}
      />
      <View style={styles.halves}>
        <View style={styles.half}>
          <MySalary workspace={workspace} missing="are 0" />
          <HrCard title={t('Advance ya mshahara', 'Salary advance')}>
            <Text style={styles.hint}>
              {t(
                'Chagua utapokea pesa wapi, kisha tuma ombi. HR italikagua kwanza. Pesa hazitumwi hapa.',
                'Choose a receiving destination, then submit. This asks HR to review. It does not pay money.',
              )}
            </Text>
            <PayRequestForm viewModel={viewModel}>
              <DriverReceiveDestination
                token={token}
                value={destination}
                onChange={(choice) => viewModel.request.updateDraft({ destination: choice })}
              />
            </PayRequestForm>
            <OwnReadFailure message={requests.message} sw="Hatukuweza kufungua maombi yako." onRetry={viewModel.load} />
            {requests.value?.length === 0 && <Text style={styles.hint}>{t('Bado hujaomba.', 'No requests yet.')}</Text>}
            {requests.value?.map((request) => (
              <OwnRequest key={request.id} request={request} requester={requester} />
            ))}
          </HrCard>
        </View>
        <View style={styles.half}>
          <DriverPaymentDetailsPanel token={token} />
          <OwnLoans viewModel={viewModel} token={token} />
          <HrCard title={t('Likizo yangu', 'My leave')}>
            <Lines of={workspace} lines={leaveLines} none={t('Hakuna likizo uliyoomba.', 'No leave requests.')} />
          </HrCard>
          <HrCard title={t('Nyaraka zangu', 'My documents')}>
            <Lines of={workspace} lines={hrDocumentLines} none={t('Hakuna nyaraka.', 'No documents.')} />
          </HrCard>
        </View>
      </View>
    </FormScrollView>
  );
}

function OwnRequest({ request, requester }: { readonly request: HrPayRequest; readonly requester: string }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const row = hrShareRow(request, requester);
  const category = hrShareCategory(request);
  async function copyLink() {
    try {
      const writers = await reportWriters.load();
      await writers.copyRequestSummaryLink(row, category);
    } catch (error) {
      void showAlert(
        t('Haikunakiliwa', 'Not copied'),
        requestSummaryExportError(error, t('Hatukuweza kunakili kiungo.', "Couldn't copy the link.")),
      );
    }
  }
  return (
    <View style={styles.card}>
      <Text style={styles.strong}>{payRequestLine(request, t)}</Text>
      <DriverRequestSummaryActions row={row} category={category} />
      <View style={styles.row}>
        <ExportButton label={t('Nakili kiungo', 'Copy request link')} onPress={copyLink} />
      </View>
    </View>
  );
}

/** Shows one loan statement at a time. */
function OwnLoans({ viewModel, token }: { readonly viewModel: MyHrViewModel; readonly token: string }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { workspace } = useStore(viewModel.store);
  const [openId, setOpenId] = useState<string | null>(null);
  const loans = workspace.value?.loans ?? [];
  return (
    <HrCard title={t('Mikopo yangu', 'My loans')}>
      {loans.length === 0 && <Lines of={workspace} lines={() => []} none={t('Hakuna mkopo.', 'No loans.')} />}
      {loans.map((loan) => {
        const id = fieldText(loan.id);
        return (
          <View key={id} style={styles.section}>
            <Text style={styles.text}>{formatMyLoanSummary(loan, t)}</Text>
            {id === openId ? (
              <LoanStatementPanel token={token} loanId={id} />
            ) : (
              <View style={styles.row}>
                <ActionButton
                  tone="plain"
                  label={t('Fungua taarifa', 'Open statement')}
                  onPress={() => setOpenId(id)}
                />
              </View>
            )}
          </View>
        );
      })}
    </HrCard>
  );
}
