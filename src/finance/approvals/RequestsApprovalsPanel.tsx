import { useContext, useEffect, useEffectEvent, useRef, useState } from 'react';
import { type ScrollViewInstance, Text, View } from 'react-native';
import { amountOrZero } from '@/core/money/amounts';
import { NewVisitContext } from '@/core/navigation/newVisit';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { DAILY_MONEY_LABELS } from '@/navigation/modules/dailyMoneyActions';
import { hasFullFinanceRole } from '@/navigation/roles/staffTaskRights';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { Notice } from '@/ui/pages/Notice';

import { ExpenseQuickActions } from '../expenses/ExpenseQuickActions';
import { DailyMoneyWorkBar } from '../payments/daily-work/DailyMoneyWorkBar';
import { buildPaymentStyles } from '../payments/paymentStyles';
import { buildApprovalStyles } from './approvalStyles';
import { selectedApprovalItems, visibleApprovalItems } from './approvalsState';
import { createApprovalsViewModel } from './approvalsViewModel';
import { InboxView } from './InboxView';
import { ApprovalsViewModelContext, useApprovalsWithState } from './useApprovalsContext';

const SettlementBatchPanel = createLazyComponent(
  async () => (await import('../payments/workspace/SettlementBatchPanel')).SettlementBatchPanel,
);
const SelcomFundingSummary = createLazyComponent(
  async () => (await import('../payments/selcom-balance/SelcomFundingSummary')).SelcomFundingSummary,
);

/** The screen where requests are approved and passed on for payment. Approving a request moves no money. */
export function RequestsApprovalsPanel(props: AppScreenProps['RequestsApprovalsPanel']) {
  return props.token ? <Approvals key={props.token} {...props} /> : null;
}

function Approvals({ token, onOpenModule, opening, ...start }: AppScreenProps['RequestsApprovalsPanel']) {
  const styles = useStyles(buildApprovalStyles);
  const page = useRef<ScrollViewInstance>(null);
  const openModule = useEffectEvent(onOpenModule);
  const [viewModel] = useState(() => createApprovalsViewModel(token, (id, options) => openModule(id, options)));
  useAutoReload(viewModel);
  const { focusId, initialCategory, initialWork } = start;
  const newVisit = useContext(NewVisitContext);
  // Users who come back by a menu find the screen as they left it.
  const asked = focusId || initialCategory || initialWork || newVisit ? opening : '';
  // biome-ignore lint/correctness/useExhaustiveDependencies: `asked` changes when the same request is opened again from another screen
  useEffect(
    () => viewModel.open({ ...start, isNewVisit: newVisit !== undefined }),
    [viewModel, focusId, initialCategory, initialWork, asked],
  );
  return (
    <ApprovalsViewModelContext value={viewModel}>
      <FormScrollView ref={page} nestedScrollEnabled contentContainerStyle={styles.page}>
        <Page token={token} showTop={() => page.current?.scrollTo({ y: 0, animated: false })} />
      </FormScrollView>
    </ApprovalsViewModelContext>
  );
}

interface PageProps {
  readonly token: string;
  showTop(): void;
}

function Page({ token, showTop }: PageProps) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildApprovalStyles);
  const { currentRoles } = useAuth();
  const { viewModel, state } = useApprovalsWithState();
  const { view, includeQa, message, messageRequestKey, paying, queueFilter, focusId } = state;
  const isInbox = view === 'request_payment';
  const isToldBelow = isInbox && visibleApprovalItems(state).some(({ key }) => key === messageRequestKey);
  return (
    <>
      {!isInbox && (
        <View style={text.head}>
          <Text role="heading" style={text.title}>
            {DAILY_MONEY_LABELS[view]}
          </Text>
          <ActionButton tone="quiet" label="Diesel requests" onPress={() => viewModel.choose('diesel_fuel')} />
        </View>
      )}
      <DailyMoneyWorkBar compact active={view} onOpen={viewModel.openWork} />
      {!isToldBelow && <Notice message={message} />}
      {isInbox && <InboxView token={token} />}
      {view === 'post_expense' && (
        <ExpenseQuickActions
          compactChooser
          roles={currentRoles}
          onOpen={(moduleId, workflow) =>
            viewModel.openWork({ id: 'post_expense', label: '', help: '', moduleId, workflow })
          }
        />
      )}
      {view === 'make_payment' && (
        <>
          <View style={styles.wholeWidth}>
            <SettlementBatchPanel
              token={token}
              queueFilter={queueFilter}
              focusId={paying?.id || focusId}
              approvalNote={paying?.note}
              showTop={showTop}
            />
          </View>
          <ExpandableDetails label="Selcom statement">
            <SelcomFundingSummary token={token} selectedPrincipal={selectedShillings(state)} />
          </ExpandableDetails>
        </>
      )}
      <WhoMay />
      {isInbox && hasFullFinanceRole(currentRoles) && (
        <DailyMoneyWorkBar mode="finance" active={view} onOpen={viewModel.openWork} qaIncluded={includeQa} />
      )}
    </>
  );
}

function selectedShillings(state: Parameters<typeof selectedApprovalItems>[0]): number {
  const shillings = selectedApprovalItems(state).filter(({ currency }) => currency === 'TZS');
  return shillings.reduce((sum, { requested }) => sum + amountOrZero(requested), 0);
}

function WhoMay() {
  const text = useStyles(buildPaymentStyles);
  const { state } = useApprovalsWithState();
  const { requester, adminHr, authorisedPayment } = state.inbox.value?.navigation ?? {};
  const lines = [
    requester && `Requester: ${requester}`,
    adminHr && `Admin/HR: ${adminHr}`,
    authorisedPayment && `Authorised payment: ${authorisedPayment}`,
  ].filter(Boolean);
  if (lines.length === 0) return null;
  return (
    <ExpandableDetails label="Who can request, approve and pay">
      <Text style={text.text}>{lines.join('\n')}</Text>
    </ExpandableDetails>
  );
}
