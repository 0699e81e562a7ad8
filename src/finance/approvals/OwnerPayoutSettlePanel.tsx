import { useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FieldError } from '@/ui/inputs/FieldError';
import { ChoicePick } from '@/ui/typeahead/ChoicePick';

import { buildPaymentStyles } from '../payments/paymentStyles';
import { payoutFundingOptions, settlementButtonLabel } from './payoutSettlement';
import { createPayoutSettleViewModel, getCurrentPayoutPreview, type OwnerPayoutRequest } from './payoutSettleViewModel';

/** Settles one truck owner's approved payout in the books. It never sends money through Selcom. */
export function OwnerPayoutSettlePanel(props: OwnerPayoutRequest) {
  const { token, requestId, requiresExternalPayout } = props;
  return <Settlement key={`${token} ${requestId} ${requiresExternalPayout}`} {...props} />;
}

function Settlement(request: OwnerPayoutRequest) {
  const { detailsRequired, requiresExternalPayout } = request;
  const styles = useStyles(buildPaymentStyles);
  const onDone = useEffectEvent(request.onDone);
  const standing = useEffectEvent(request.loadRequestStatus);
  const tell = useEffectEvent(request.tell);
  const [viewModel] = useState(() =>
    createPayoutSettleViewModel({
      ...request,
      onDone: () => onDone(),
      loadRequestStatus: () => standing(),
      tell: (told) => tell(told),
    }),
  );
  useAutoReload(viewModel);
  const state = useStore(viewModel.store);
  const { funding, supplier, account, suppliers, accounts, isLedgerConfirmed, isSettled, busy } = state;
  const preview = getCurrentPayoutPreview(state);
  const working = busy.get('payout');
  return (
    <View role="group" aria-label="Pay this owner request" style={[styles.innerBox, styles.innerForm]}>
      <Text style={styles.hint}>
        Approval is not payment. Destination is not the funding source. The login phone is not the recipient. Ledger
        recording and money delivery stay separate.
      </Text>
      {detailsRequired && (
        <Text
          style={styles.warning}
        >{`Payout details required. You can record ledger / supplier / cash payment, but Selcom disbursement ${selcomDisbursementAccountNumber()} stays blocked until the owner confirms a Bank or Mobile Money destination.`}</Text>
      )}
      {requiresExternalPayout && (
        <Text style={styles.warning}>
          This request has a verified Bank/Mobile Money destination. Owner ledger record is not paying that destination.
        </Text>
      )}
      <View role="group" aria-label="Pay from" style={styles.row}>
        {payoutFundingOptions().map(([kind, label]) => (
          <ChoiceChip
            key={kind}
            label={label}
            selected={kind === funding}
            onPress={() => viewModel.change({ funding: kind })}
          />
        ))}
      </View>
      {funding === 'supplier_available_funds' && (
        <ChoicePick
          label="Supplier"
          value={supplier}
          options={suppliers}
          onChange={(next) => viewModel.change({ supplier: next })}
        />
      )}
      {funding === 'cash_bank' && (
        <ChoicePick
          label="Bank / Cash account"
          value={account}
          options={accounts}
          onChange={(next) => viewModel.change({ account: next })}
        />
      )}
      {funding === 'owner_ledger' && requiresExternalPayout && (
        <CheckPressable
          checked={isLedgerConfirmed}
          aria-label="Confirm ledger-only (do not send money to the destination)"
          onPress={() => viewModel.change({ isLedgerConfirmed: !isLedgerConfirmed })}
        >
          <Text
            style={styles.link}
          >{`${isLedgerConfirmed ? '☑' : '☐'} Confirm ledger-only (do not send money to the destination)`}</Text>
        </CheckPressable>
      )}
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Preview payment"
          busy={working === 'preview'}
          disabled={working !== undefined}
          onPress={() => void viewModel.preview()}
        />
        <ActionButton
          label={settlementButtonLabel(funding)}
          busy={working === 'settle'}
          disabled={working !== undefined || isSettled}
          onPress={() => void viewModel.settle()}
        />
      </View>
      {preview && (
        <View role="group" aria-label="Payment preview">
          {preview.lines.map((text) => (
            <Text key={text} style={styles.text}>
              {text}
            </Text>
          ))}
          <FieldError message={preview.blocked} />
        </View>
      )}
    </View>
  );
}
