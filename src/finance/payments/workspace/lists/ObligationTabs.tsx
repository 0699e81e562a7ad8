import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { formatWholeAmountTyping, parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { isPayAttemptPending } from '@/records/payouts/payAttempt';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { FieldError } from '@/ui/inputs/FieldError';

import { buildPaymentStyles } from '../../paymentStyles';
import { groupOrdersBySupplier, requestTypeLabel, type SupplierOrderGroup } from '../../queue/makePaymentTabs';
import { compactPayeeSummary, groupQueueByPerson, type PayeeGroup } from '../../queue/payeeGroups';
import { isCombinedPaySelectable, type PaymentQueueItem, paymentItemKey } from '../../queue/queueItem';
import { formatCurrencyTotals } from '../../queue/queueTotals';
import { usePaymentViewModel } from '../paymentViewModel';
import { buildPaymentWorkspaceStyles } from '../paymentWorkspaceStyles';
import { SupplierDestinations } from '../request/SupplierDestinations';
import { paymentEmptySelectionCopy } from '../review/reviewTexts';
import { ObligationRow } from './ObligationRow';

const NOT_SENT = 'Not sent — Review and confirm';

export function RequestsTab({ items }: { readonly items: readonly PaymentQueueItem[] }) {
  return groupQueueByPerson(items).map((group) => <PayeeRequests key={group.key} group={group} />);
}

function PayeeRequests({ group }: { readonly group: PayeeGroup }) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { viewModel, state } = usePaymentViewModel();
  const { name, role, items, eligibleCount, combineGroups } = group;
  const summary = compactPayeeSummary(group);
  const supplierId = items[0]?.supplierId ?? '';
  const isMarked = supplierId !== '' && supplierId === state.markedSupplierId;
  const hint = paymentEmptySelectionCopy({ selectableCount: eligibleCount, items });
  return (
    <View role="group" aria-label={name} style={styles.group}>
      <View style={styles.groupHead}>
        <View style={text.shrinks}>
          <Text style={text.strong}>{joinFilled([name, role], ' · ')}</Text>
          <Text style={text.hint}>
            {keepFactsTogether(`${summary.outstandingCount} outstanding · ${formatCurrencyTotals(summary.totals)}`)}
            {keepFactsTogether(
              `   Selcom-ready ${summary.selcomReadyCount} · ${formatCurrencyTotals(summary.selcomReadyTotals)}`,
            )}
          </Text>
          {summary.missingDetailsAction && <Text style={text.warning}>{summary.missingDetailsAction}</Text>}
          {combineGroups.some(({ canCombine }) => canCombine) && (
            <Text style={text.hint}>{combineGroups.find(({ canCombine }) => canCombine)?.reason}</Text>
          )}
          {hint !== '' && <Text style={text.hint}>{hint}</Text>}
        </View>
        <View style={styles.controls}>
          {summary.missingDetailsAction && supplierId !== '' && (
            <SmallButton
              label={isMarked ? 'Hide payment details' : 'Add payment details'}
              onPress={() => viewModel.markSupplier(isMarked ? '' : supplierId)}
            />
          )}
          {eligibleCount > 0 && (
            <SmallButton
              label="Select this person’s requests"
              onPress={() => viewModel.selectPerson(group.key, items)}
            />
          )}
        </View>
      </View>
      {isMarked && <SupplierDestinations supplierId={supplierId} />}
      {items.map((item) => (
        <Request key={paymentItemKey(item)} item={item} />
      ))}
    </View>
  );
}

function Request({ item }: { readonly item: PaymentQueueItem }) {
  const { viewModel, state } = usePaymentViewModel();
  const { payee, currency, outstanding, lastAttempt, reference, namedSelcom, ineligibleReason, description } = item;
  const isSelected = isCombinedPaySelectable(item) && state.selected.has(paymentItemKey(item));
  const isOpen = isPayAttemptPending(lastAttempt);
  const purpose = description === reference ? '' : description;
  const wasNotSent = lastAttempt?.result === 'not_sent';
  return (
    <ObligationRow
      item={item}
      title={`${requestTypeLabel(item)} · ${payee}`}
      facts={joinFilled([reference, namedSelcom && 'named Owner', ineligibleReason, purpose], ' · ')}
      amountName="remaining"
      amount={formatMoneyWhole(outstanding, currency)}
      attempt={lastAttempt}
    >
      {isSelected && <PayNowField item={item} />}
      {isOpen ? (
        <SmallButton
          label="Check status"
          disabled={state.running !== null}
          onPress={() => viewModel.checkStatus([item.id])}
        />
      ) : (
        <SmallButton
          label={wasNotSent ? NOT_SENT : 'Pay'}
          aria-label={`Pay ${payee}`}
          onPress={() => viewModel.openPay(item)}
        />
      )}
      <SmallButton label="Details" aria-label={`Details ${payee}`} onPress={() => viewModel.showDetails(item.id)} />
    </ObligationRow>
  );
}

/** The user can pay only a part. If the field is empty, the full balance is paid. */
function PayNowField({ item }: { readonly item: PaymentQueueItem }) {
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { viewModel, state } = usePaymentViewModel();
  const typed = state.typed[paymentItemKey(item)];
  const isNothing = typed !== undefined && typed !== '' && parseWholeAmountInput(typed) <= 0;
  return (
    <View style={styles.amountField}>
      <AmountFieldWithCalculator
        aria-label={`Pay now ${item.reference}`}
        placeholder="Pay now (partial allowed)"
        value={typed ?? formatWhole(item.outstanding)}
        onChangeText={(text) => viewModel.typeAmount(item, formatWholeAmountTyping(text))}
      />
      <FieldError message={isNothing ? 'Enter an amount above 0.' : null} />
    </View>
  );
}

export function OrdersTab({ items }: { readonly items: readonly PaymentQueueItem[] }) {
  return groupOrdersBySupplier(items).map((group) => <SupplierOrders key={group.supplierId} group={group} />);
}

function SupplierOrders({ group }: { readonly group: SupplierOrderGroup }) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const [isOpen, setOpen] = useState(false);
  const { name, count, totals, items } = group;
  return (
    <View style={styles.group}>
      <Pressable
        role="button"
        aria-label={`Supplier ${name}`}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.groupHead}
      >
        <View style={text.shrinks}>
          <Text style={text.strong}>{name}</Text>
          <Text style={text.hint}>{`${count} orders · ${formatCurrencyTotals(totals)}`}</Text>
        </View>
        <Text style={text.link}>{isOpen ? 'Hide orders' : 'Show orders'}</Text>
      </Pressable>
      {isOpen && items.map((item) => <Order key={paymentItemKey(item)} item={item} />)}
    </View>
  );
}

function Order({ item }: { readonly item: PaymentQueueItem }) {
  const { viewModel } = usePaymentViewModel();
  const { reference, orderDate, description, currency, original, paid, outstanding } = item;
  return (
    <ObligationRow
      item={item}
      title={joinFilled([reference, orderDate], ' · ')}
      facts={`Original ${formatMoneyWhole(original, currency)} · paid ${formatWhole(paid)} · ${description || requestTypeLabel(item)}`}
      amountName="outstanding"
      amount={formatMoneyWhole(outstanding, currency)}
      attempt={item.lastAttempt}
    >
      <SmallButton label="Pay" aria-label={`Pay ${reference}`} onPress={() => viewModel.openPay(item)} />
    </ObligationRow>
  );
}
