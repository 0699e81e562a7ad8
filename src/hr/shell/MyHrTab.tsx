import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { LoanStatementPanel } from '@/hr/self-service/LoanStatementPanel';
import { formatMyLoanSummary } from '@/hr/self-service/loanStatement';
import { HrCard, Lines, MySalary } from '@/hr/self-service/MyHrPanels';
import { hrDocumentLines, leaveLines, type MyHrWorkspace } from '@/hr/self-service/myHr';
import { createMyHrViewModel, type MyHrViewModel } from '@/hr/self-service/myHrViewModel';
import { PayRequestForm } from '@/hr/self-service/PayRequestForm';
import { type HrPayRequest, hrShareCategory, hrShareRow, payRequestLine } from '@/hr/self-service/payRequest';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';
import { requestSummaryExportError } from '@/reports/requests/requestSummaryExportError';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { reportWriters } from '@/ui/lazy/reportWriters';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { type HrCounter, readHrCounters } from './hrCounters';
import { HR_REQUEST_FAILED } from './hrShell';
import { useHrLists, useHrShell } from './hrShellContext';

const HELP =
  'This asks HR to review. It does not pay money or change salary. You can only request for your linked employee record.';

/** The user's own pay, requests, loans, leave and documents. HR staff also see how many tasks are waiting. */
export function MyHrTab() {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { token, rights, showInlineMessage, openTab } = useHrShell();
  const [viewModel] = useState(() => createMyHrViewModel(token, false, showInlineMessage));
  const { workspace, requests } = useStore(viewModel.store);
  useAutoReload(viewModel);
  const [counters] = useState(() => (rights.viewsSalaries ? createCountersViewModel(token) : null));
  const [isReading, setReading] = useState(false);

  async function refresh() {
    setReading(true);
    await Promise.all([viewModel.load(), counters?.load()]);
    setReading(false);
  }

  return (
    <>
      <View style={styles.links}>
        <ActionButton tone="quiet" icon="refresh" label="Refresh" busy={isReading} onPress={() => void refresh()} />
        {rights.requestsMileage && <ActionButton tone="quiet" label="My mileage" onPress={() => openTab('mileage')} />}
      </View>
      {counters && <Counters viewModel={counters} />}
      <ReadFailure message={workspace.message} onRetry={viewModel.load} />
      <View style={styles.halves}>
        <View style={styles.half}>
          <MySalary workspace={workspace} missing="follow" />
          <HrCard title="Salary or advance request">
            <Text style={styles.hint}>{HELP}</Text>
            <PayRequestForm viewModel={viewModel} />
          </HrCard>
          <ReadFailure message={requests.message} onRetry={viewModel.load} />
          {requests.value?.length === 0 && <Text style={styles.hint}>No requests yet.</Text>}
          {rights.viewsSalaries && requests.value && <Decision viewModel={viewModel} />}
          <ShownInParts
            items={requests.value ?? []}
            renderItem={(request) => <RequestCard key={request.id} request={request} workspace={workspace} />}
          />
        </View>
        <View style={styles.half}>
          <HrCard title="My loans">
            {!workspace.value?.loans.length && <Lines of={workspace} lines={() => []} none="No loans." />}
            {workspace.value?.loans.map((loan) => (
              <View key={fieldText(loan.id)} style={styles.section}>
                <Text style={styles.text}>{formatMyLoanSummary(loan, t)}</Text>
                <LoanStatementPanel token={token} loanId={fieldText(loan.id)} />
              </View>
            ))}
          </HrCard>
          <HrCard title="My leave">
            <Lines
              of={workspace}
              lines={leaveLines}
              none="No leave requests. Balance appears after an entitlement is configured."
            />
          </HrCard>
          <HrCard title="My documents">
            <Lines of={workspace} lines={hrDocumentLines} none="No documents." />
          </HrCard>
          <HrCard title="My attendance">
            <Lines of={workspace} lines={({ attendance }) => attendance} none="No attendance recorded." />
          </HrCard>
        </View>
      </View>
    </>
  );
}

interface CountersState {
  readonly counters: Loaded<readonly HrCounter[]>;
}

function createCountersViewModel(token: string): ViewModel<CountersState> {
  const viewModel = createViewModel<CountersState>({ counters: LOADING });
  autoLoadField(viewModel, 'counters', {
    dependsOn: ['/hr/dashboard'],
    load: async () => readHrCounters(await fetchAuthedResource('/hr/dashboard', token)),
    failure: "Couldn't load the HR figures.",
  });
  return viewModel;
}

/** Figures such as open leave requests. Pressing one opens the tab where HR handles them. */
function Counters({ viewModel }: { readonly viewModel: ViewModel<CountersState> }) {
  const styles = useStyles(buildStyles);
  const { openTab } = useHrShell();
  const { counters } = useStore(viewModel.store);
  useAutoReload(viewModel);
  return (
    <>
      <ReadFailure message={counters.message} onRetry={viewModel.load} />
      <View style={styles.counters}>
        {counters.value?.map(({ label, text, tab }) => (
          <Pressable
            key={label}
            role="button"
            aria-label={`${label}: ${text}`}
            onPress={() => openTab(tab)}
            style={({ pressed }) => [styles.counter, pressed && styles.pressed]}
          >
            <Text style={styles.count}>{text}</Text>
            <Text style={styles.label}>{label}</Text>
          </Pressable>
        ))}
      </View>
    </>
  );
}

/** Approves the first pending request of another user, after showing HR whose it is. */
function Decision({ viewModel }: { readonly viewModel: MyHrViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { token, userId } = useHrShell();
  const nameOf = useRequesterNames();
  const { requests, busy } = useStore(viewModel.store);

  async function decide() {
    const isPending = ({ status, requestedBy }: HrPayRequest) => status === 'requested' && requestedBy !== userId;
    const request = requests.value?.find(isPending);
    const isSure =
      !request ||
      (await confirmAction(
        'Approve this request?',
        joinFilled(
          [
            nameOf(request),
            `${request.kind === 'advance' ? 'Salary advance' : 'Salary'} of ${formatWholeShillings(request.amount)}: ${request.reason || 'no reason given'}. Approving pays nothing.`,
          ],
          '. ',
        ),
        { confirmText: 'Approve' },
      ));
    if (!isSure) return;
    await viewModel.runAction(
      'decision',
      async () => {
        if (!request) throw new Error('No pending request to decide.');
        const end = await sendStepOnce(
          token,
          {
            record: `request:${request.id}`,
            path: apiPath`/hr/pay-requests/${request.id}/decide`,
            body: { decision: 'approved' },
            title: 'The approval',
          },
          () => fetchAuthedResource('/hr/pay-requests', token),
        );
        if (end.status === 'unclear')
          throw new Error(formatUnconfirmedStep(end, 'The list below shows the current status of the request.'));
        return 'Request approved. Nothing was paid.';
      },
      HR_REQUEST_FAILED,
    );
  }

  return (
    <ActionButton
      tone="plain"
      label="Approve selected pending (not own)"
      busy={busy.has('decision')}
      onPress={() => void decide()}
      style={styles.send}
    />
  );
}

/** Returns a function that names the employee who made a request. Empty if the employee isn't known. */
function useRequesterNames(): (request: HrPayRequest) => string {
  const { employees } = useHrLists();
  return ({ requestedBy }) => {
    const employee = requestedBy && employees.find(({ user_id: user }) => fieldText(user) === requestedBy);
    return employee ? fieldText(employee.full_name) : '';
  };
}

const SUMMARY_ACTIONS = [
  ['Download PDF', 'downloadRequestSummaryPdf'],
  ['Save as image', 'saveRequestSummaryImage'],
  ['Share PDF', 'shareRequestSummaryPdf'],
  ['Share image', 'shareRequestSummaryImage'],
  ['Copy request link', 'copyRequestSummaryLink'],
] as const;

interface RequestCardProps {
  readonly request: HrPayRequest;
  readonly workspace: Loaded<MyHrWorkspace>;
}

function RequestCard({ request, workspace }: RequestCardProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { run, userId } = useHrShell();
  const nameOf = useRequesterNames();
  const isOwn = [userId, ''].includes(request.requestedBy);
  const requester = isOwn ? (workspace.value?.employee?.name ?? '') : nameOf(request);
  const take = (action: (typeof SUMMARY_ACTIONS)[number][1]) =>
    run(`summary of ${request.id}`, async () => {
      try {
        const writers = await reportWriters.load();
        await writers[action](hrShareRow(request, requester), hrShareCategory(request));
        return action === 'copyRequestSummaryLink' ? 'The link was copied.' : undefined;
      } catch (error) {
        const sentence = requestSummaryExportError(error, "Couldn't create the summary. Nothing was paid.");
        if (sentence) throw new Error(sentence);
        return undefined;
      }
    });
  return (
    <View style={styles.card}>
      <Text style={styles.strong}>{joinFilled([payRequestLine(request, t), !isOwn && requester], ' · ')}</Text>
      <Text selectable style={styles.hint}>
        {request.id}
      </Text>
      <View style={styles.row}>
        {SUMMARY_ACTIONS.map(([label, action]) => (
          <ExportButton key={action} label={label} onPress={() => void take(action)} />
        ))}
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    counters: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    counter: {
      flexGrow: 1,
      flexBasis: 130,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    pressed: { opacity: 0.8 },
    count: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    label: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
