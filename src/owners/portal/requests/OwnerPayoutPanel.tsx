import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { ready } from '@/core/actions/loaded';
import { fieldText } from '@/core/json/jsonRecord';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { useBackToClose } from '@/ui/dialogs/useBackToClose';
import { Spinner } from '@/ui/icons/Spinner';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { AccountFigures } from '../AccountFigures';
import { buildPayoutAvailabilityLines } from '../ownerHome';
import { formatTimestampOrText, type OwnerTruck } from '../ownerPortalRecords';
import { NewRequestForm } from './NewRequestForm';
import { OwnerRequestList } from './OwnerRequestList';
import { getPayoutAvailability } from './ownerPayoutState';
import { createOwnerPayoutViewModel, type OwnerPayoutViewModel } from './ownerPayoutViewModel';
import { PanelLine } from './PanelLine';
import { SavedFavourites } from './SavedFavourites';

const OwnerFinanceLinesPanel = createLazyComponent(
  async () => (await import('@/ui/owners/OwnerFinanceLinesPanel')).OwnerFinanceLinesPanel,
);

interface OwnerPayoutPanelProps {
  readonly token: string;
  /** The trucks that a new request can refer to. */
  readonly trucks?: readonly OwnerTruck[];
  /** Period of the figures. Without it, they cover all days. */
  readonly from?: string;
  readonly to?: string;
  /** "form" opens the form for a new request. */
  readonly startOn?: 'summary' | 'form' | 'list';
  /** Returns to the owner's home screen. */
  onLeave(): void;
}

const HELP =
  'Available cash is the reconciled owner ledger in TZS. Unpaid customer invoices are not spendable cash. Pending and approved amounts are reserved once — they are not subtracted twice.';

/** A truck owner's money with the company, and the requests to pay it out. */
export function OwnerPayoutPanel(props: OwnerPayoutPanelProps) {
  const { token, from, to } = props;
  return <Panel key={`${token} ${from} ${to}`} {...props} />;
}

function Panel({ token, trucks = [], from, to, startOn = 'summary', onLeave }: OwnerPayoutPanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const { user } = useAuth();
  const [viewModel] = useState(() =>
    createOwnerPayoutViewModel({ token, owner: fieldText(user?.id), from, to, startsWithForm: startOn === 'form' }),
  );
  const isFormOpen = useStore(viewModel.store, ({ formStep }) => formStep !== 'closed');
  useAutoReload(viewModel);
  const leave = async () => {
    if (viewModel.store.getState().busy.get('panel') === 'submit') return void refuseCloseWhileSending();
    if (await viewModel.mayDiscard()) onLeave();
  };
  useBackToClose(() => void leave());
  return (
    <View style={styles.section}>
      <View style={styles.links}>
        <ActionButton tone="quiet" label="← Home" accessibilityLabel="Back to Home" onPress={() => void leave()} />
      </View>
      <PageHead title="Owner financial summary" help={HELP} />
      <Summary viewModel={viewModel} />
      <View style={styles.halves}>
        {isFormOpen && (
          <View style={styles.half}>
            <NewRequestForm viewModel={viewModel} trucks={trucks} />
          </View>
        )}
        <View style={styles.half}>
          {!isFormOpen && <PanelLine viewModel={viewModel} />}
          <OwnerRequestList viewModel={viewModel} token={token} />
        </View>
        {!isFormOpen && (
          <View style={styles.half}>
            <SavedFavourites viewModel={viewModel} />
          </View>
        )}
      </View>
    </View>
  );
}

function Summary({ viewModel }: { readonly viewModel: OwnerPayoutViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { requests, availability, formStep } = useStore(viewModel.store);
  const [showsStatement, setShowsStatement] = useState(false);
  const known = getPayoutAvailability({ requests, availability });
  return (
    <View role="group" aria-label="Owner financial summary" style={styles.card}>
      <ReadFailure message={availability.message} onRetry={viewModel.load} />
      {known ? (
        <>
          <AccountFigures lines={buildPayoutAvailabilityLines(ready(known))} />
          <Text style={styles.hint}>
            {`Unpaid invoices are not cash · ${known.currency} · ${formatTimestampOrText(known.refreshedAt) || 'just now'}`}
          </Text>
        </>
      ) : (
        availability.status !== 'failed' && <Spinner />
      )}
      <View style={styles.row}>
        {formStep === 'closed' && <ActionButton label="New request" onPress={viewModel.openForm} />}
        <ActionButton
          tone="quiet"
          label={showsStatement ? 'Hide statement' : 'View statement'}
          onPress={() => setShowsStatement(!showsStatement)}
        />
      </View>
      {showsStatement && <OwnerFinanceLinesPanel />}
    </View>
  );
}
