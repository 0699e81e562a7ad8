import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { ready } from '@/core/actions/loaded';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { useToolbarReload } from '@/navigation/workspace/useToolbarReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { HiddenMatches } from '@/ui/lists/HiddenMatches';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { RecordPick } from '@/ui/typeahead/RecordPick';

import {
  createRegistrationName360ViewModel,
  type RegistrationName360Tab,
  type RegistrationName360ViewModel,
} from './registrationName360ViewModel';
import { formatPartyTotals, type PartySide, type RegistrationPartyLine } from './registrationNamePosition';

const TABS = (['overview', 'customers', 'suppliers', 'orders', 'statements', 'by party'] as const).map((value) => ({
  value,
  label: value,
}));

const HELP =
  'Totals follow the Registration Name stored on each order or invoice. They do not follow the name in the truck’s record.';
const MOST_NAMES = 30;

interface ViewModelProps {
  readonly viewModel: RegistrationName360ViewModel;
}

/** Shows what customers still owe under a registration name, and what its suppliers are still owed. */
export function RegistrationName360Screen(props: AppScreenProps['RegistrationName360Screen']) {
  const { token } = useAuth();
  return token ? <Positions key={token} token={token} {...props} /> : null;
}

function Positions({
  token,
  onEmbeddedModuleActions,
}: AppScreenProps['RegistrationName360Screen'] & { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createRegistrationName360ViewModel(token));
  const { names, search, notice, shown, busy } = useStore(viewModel.store);
  useAutoReload(viewModel);
  useToolbarReload(onEmbeddedModuleActions, viewModel.load);
  const wanted = search.trim().toLowerCase();
  const found = (names.value ?? []).filter(({ name }) => name.toLowerCase().includes(wanted));
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <PageHead title="Registration Name 360°" help={HELP} />
      {notice !== '' && (
        <Text role="status" style={styles.message}>
          {notice}
        </Text>
      )}
      <SearchTextField
        placeholder="Search Registration Name"
        value={search}
        onChangeText={(text) => viewModel.store.setState({ search: text })}
      />
      <View style={styles.row}>
        {found.slice(0, MOST_NAMES).map((name) => (
          <ChoiceChip
            key={name.id}
            label={name.name}
            selected={name.id === shown.value?.name.id}
            onPress={() => void viewModel.openName(name)}
          />
        ))}
      </View>
      <HiddenMatches shown={MOST_NAMES} total={found.length} search={search} />
      {(names.status === 'loading' || busy.size > 0) && <Spinner />}
      {shown.value && <Position viewModel={viewModel} />}
    </FormScrollView>
  );
}

function Position({ viewModel }: ViewModelProps) {
  const styles = useStyles(buildCardPageStyles);
  const { shown, tab, statement } = useStore(viewModel.store);
  if (!shown.value) return null;
  const { position } = shown.value;
  return (
    <>
      <Text role="heading" style={styles.heading}>
        {position.registrationName}
      </Text>
      <FilterChips<RegistrationName360Tab>
        withoutMargin
        label="Position"
        choices={TABS}
        chosen={tab}
        onChoose={(next) => viewModel.store.setState({ tab: next })}
      />
      {tab === 'overview' && <Overview viewModel={viewModel} />}
      {tab === 'customers' && <Parties viewModel={viewModel} side="customer" lines={position.customers} />}
      {tab === 'suppliers' && <Parties viewModel={viewModel} side="supplier" lines={position.suppliers} />}
      {tab === 'orders' && <LoadOrders viewModel={viewModel} />}
      {tab === 'by party' && <ByParty viewModel={viewModel} />}
      {(tab === 'statements' || statement) && <StatementCard viewModel={viewModel} />}
    </>
  );
}

function Overview({ viewModel }: ViewModelProps) {
  const styles = useStyles(buildCardPageStyles);
  const position = useStore(viewModel.store, ({ shown }) => shown.value?.position);
  if (!position) return null;
  const facts = [
    `Customers owing ${position.customersOwing}`,
    `Customer receivables ${formatMoneyWhole(position.customerReceivable)}`,
    `Suppliers owed ${position.suppliersOwed}`,
    `Supplier payables ${formatMoneyWhole(position.supplierPayable)}`,
  ];
  return (
    <View style={styles.card}>
      {facts.map((fact) => (
        <Text key={fact} style={styles.text}>
          {fact}
        </Text>
      ))}
      <Text style={styles.strong}>{`Net receivable / payable position ${formatMoneyWhole(position.net)}`}</Text>
      <Text style={styles.hint}>This is not profit.</Text>
      {position.warnings.map((warning) => (
        <Text key={warning} style={styles.message}>
          {warning}
        </Text>
      ))}
      {position.notes.map((note) => (
        <Text key={note} style={styles.hint}>
          {note}
        </Text>
      ))}
    </View>
  );
}

interface PartiesProps extends ViewModelProps {
  readonly side: PartySide;
  readonly lines: readonly RegistrationPartyLine[];
}

function Parties({ viewModel, side, lines }: PartiesProps) {
  const styles = useStyles(buildCardPageStyles);
  const isBusy = useStore(viewModel.store, ({ busy }) => busy.size > 0);
  return (
    <View style={styles.halves}>
      {lines.map((party, index) => (
        <View key={party.partyId || index} style={[styles.card, styles.half, { gap: 4 }]}>
          <Text style={styles.strong}>{party.partyName}</Text>
          <Text style={styles.text}>{formatPartyTotals(party, side)}</Text>
          <View style={styles.row}>
            <ActionButton
              label="Statement"
              tone="quiet"
              onPress={() => void viewModel.loadStatement(side, party.partyId)}
            />
            <ActionButton
              label={side === 'customer' ? 'Remind me to collect' : 'Remind me to pay'}
              tone="quiet"
              disabled={isBusy}
              onPress={() => void viewModel.remind(side, party)}
            />
          </View>
        </View>
      ))}
    </View>
  );
}

function LoadOrders({ viewModel }: ViewModelProps) {
  const side = useStore(viewModel.store, (state) => state.side);
  return (
    <ActionButton
      label={`Load ${side} orders and invoices`}
      tone="plain"
      onPress={() => void viewModel.loadStatement(side)}
      style={{ alignSelf: 'flex-start' }}
    />
  );
}

function StatementCard({ viewModel }: ViewModelProps) {
  const styles = useStyles(buildCardPageStyles);
  const { side, statement } = useStore(viewModel.store);
  const sideChip = (label: string, value: PartySide) => (
    <ChoiceChip label={label} selected={side === value} onPress={() => viewModel.store.setState({ side: value })} />
  );
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        {sideChip('Customer statement', 'customer')}
        {sideChip('Supplier statement', 'supplier')}
        <ActionButton isPressedByEnter label="Generate" onPress={() => void viewModel.loadStatement(side)} />
        <ExportButton label="PDF" onPress={() => viewModel.exportSheet('pdf')} />
        <ExportButton label="Excel CSV" onPress={() => viewModel.exportSheet('csv')} />
      </View>
      {statement?.side === side && (
        <>
          <Text style={styles.strong}>{statement.registrationName}</Text>
          <Text style={styles.text}>{statement.totals}</Text>
          {statement.openingNote !== '' && <Text style={styles.hint}>{statement.openingNote}</Text>}
          <ShownInParts
            items={statement.rows}
            renderItem={(row, index) => (
              <Text key={index} style={styles.text}>
                {row}
              </Text>
            )}
          />
        </>
      )}
    </View>
  );
}

function ByParty({ viewModel }: ViewModelProps) {
  const styles = useStyles(buildCardPageStyles);
  const { partySide, parties, partyId, groups } = useStore(viewModel.store);
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <ChoiceChip
          label="Customers"
          selected={partySide === 'customer'}
          onPress={() => void viewModel.loadParties('customer')}
        />
        <ChoiceChip
          label="Suppliers"
          selected={partySide === 'supplier'}
          onPress={() => void viewModel.loadParties('supplier')}
        />
      </View>
      {parties.length > 0 && (
        <RecordPick
          key={partySide}
          label={partySide === 'customer' ? 'Customer' : 'Supplier'}
          id={partyId}
          options={ready(parties.map(({ id, name }) => ({ id, label: name })))}
          onChange={(id) => void viewModel.openParty(id)}
        />
      )}
      {groups.map((group) => (
        <Text key={group} style={styles.text}>
          {group}
        </Text>
      ))}
    </View>
  );
}
