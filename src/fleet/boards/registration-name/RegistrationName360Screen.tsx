import { useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useDesk } from '@/core/desks/useDesk';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { useModuleActions } from '@/navigation/workspace/useModuleActions';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';

import { createPositionDesk, type PositionDesk, type PositionTab } from './positionDesk';
import { type PartySide, partyMoneyLine, type RegistrationPartyLine } from './registrationPosition';

const TABS = (['overview', 'customers', 'suppliers', 'orders', 'statements', 'by party'] as const).map((value) => ({
  value,
  label: value,
}));

const HELP =
  'Totals follow the Registration Name stored on each order or invoice. They do not follow the name in the truck’s record.';
const MOST_NAMES = 30;
const MOST_ROWS = 40;
const MOST_PARTIES = 20;

interface DeskProps {
  readonly desk: PositionDesk;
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
  const [desk] = useState(() => createPositionDesk(token));
  const { names, search, notice, shown, busy } = useStore(desk.store);
  useDesk(desk);
  useModuleActions(onEmbeddedModuleActions, desk.load);
  const wanted = search.trim().toLowerCase();
  const found = (names.value ?? []).filter(({ name }) => name.toLowerCase().includes(wanted)).slice(0, MOST_NAMES);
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
        onChangeText={(text) => desk.store.setState({ search: text })}
      />
      <View style={styles.row}>
        {found.map((name) => (
          <ChoiceChip
            key={name.id}
            label={name.name}
            selected={name.id === shown.value?.name.id}
            onPress={() => void desk.openName(name)}
          />
        ))}
      </View>
      {(names.status === 'loading' || busy.size > 0) && <ActivityIndicator aria-label="Loading" />}
      {shown.value && <Position desk={desk} />}
    </FormScrollView>
  );
}

function Position({ desk }: DeskProps) {
  const styles = useStyles(buildCardPageStyles);
  const { shown, tab, statement } = useStore(desk.store);
  if (!shown.value) return null;
  const { position } = shown.value;
  return (
    <>
      <Text role="heading" style={styles.heading}>
        {position.registrationName}
      </Text>
      <FilterChips<PositionTab>
        label="Position"
        choices={TABS}
        chosen={tab}
        onChoose={(next) => desk.store.setState({ tab: next })}
      />
      {tab === 'overview' && <Overview desk={desk} />}
      {tab === 'customers' && <Parties desk={desk} side="customer" lines={position.customers} />}
      {tab === 'suppliers' && <Parties desk={desk} side="supplier" lines={position.suppliers} />}
      {tab === 'orders' && <LoadOrders desk={desk} />}
      {tab === 'by party' && <ByParty desk={desk} />}
      {(tab === 'statements' || statement) && <StatementCard desk={desk} />}
    </>
  );
}

function Overview({ desk }: DeskProps) {
  const styles = useStyles(buildCardPageStyles);
  const position = useStore(desk.store, ({ shown }) => shown.value?.position);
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

interface PartiesProps extends DeskProps {
  readonly side: PartySide;
  readonly lines: readonly RegistrationPartyLine[];
}

function Parties({ desk, side, lines }: PartiesProps) {
  const styles = useStyles(buildCardPageStyles);
  const isBusy = useStore(desk.store, ({ busy }) => busy.size > 0);
  return (
    <View style={styles.halves}>
      {lines.map((party, index) => (
        <View key={party.partyId || index} style={[styles.card, styles.half, { gap: 4 }]}>
          <Text style={styles.strong}>{party.partyName}</Text>
          <Text style={styles.text}>{partyMoneyLine(party, side)}</Text>
          <View style={styles.row}>
            <ActionButton label="Statement" tone="quiet" onPress={() => void desk.loadStatement(side, party.partyId)} />
            <ActionButton
              label={side === 'customer' ? 'Remind me to collect' : 'Remind me to pay'}
              tone="quiet"
              disabled={isBusy}
              onPress={() => void desk.remind(side, party)}
            />
          </View>
        </View>
      ))}
    </View>
  );
}

function LoadOrders({ desk }: DeskProps) {
  const side = useStore(desk.store, (state) => state.side);
  return (
    <ActionButton
      label={`Load ${side} orders and invoices`}
      tone="plain"
      onPress={() => void desk.loadStatement(side)}
      style={{ alignSelf: 'flex-start' }}
    />
  );
}

function StatementCard({ desk }: DeskProps) {
  const styles = useStyles(buildCardPageStyles);
  const { side, statement } = useStore(desk.store);
  const sideChip = (label: string, value: PartySide) => (
    <ChoiceChip label={label} selected={side === value} onPress={() => desk.store.setState({ side: value })} />
  );
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        {sideChip('Customer statement', 'customer')}
        {sideChip('Supplier statement', 'supplier')}
        <ActionButton isPressedByEnter label="Generate" onPress={() => void desk.loadStatement(side)} />
        <ActionButton label="PDF" tone="plain" onPress={() => void desk.exportSheet('pdf')} />
        <ActionButton label="Excel CSV" tone="plain" onPress={() => void desk.exportSheet('csv')} />
      </View>
      {statement?.side === side && (
        <>
          <Text style={styles.strong}>{statement.registrationName}</Text>
          <Text style={styles.text}>{statement.totals}</Text>
          {statement.openingNote !== '' && <Text style={styles.hint}>{statement.openingNote}</Text>}
          {statement.rows.slice(0, MOST_ROWS).map((row, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two lines may say the same
            <Text key={index} style={styles.text}>
              {row}
            </Text>
          ))}
        </>
      )}
    </View>
  );
}

function ByParty({ desk }: DeskProps) {
  const styles = useStyles(buildCardPageStyles);
  const { partySide, parties, partyId, groups } = useStore(desk.store);
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <ChoiceChip
          label="Customers"
          selected={partySide === 'customer'}
          onPress={() => void desk.loadParties('customer')}
        />
        <ChoiceChip
          label="Suppliers"
          selected={partySide === 'supplier'}
          onPress={() => void desk.loadParties('supplier')}
        />
      </View>
      <View style={styles.row}>
        {parties.slice(0, MOST_PARTIES).map(({ id, name }) => (
          <ChoiceChip key={id} label={name} selected={id === partyId} onPress={() => void desk.openParty(id)} />
        ))}
      </View>
      {groups.map((group) => (
        <Text key={group} style={styles.text}>
          {group}
        </Text>
      ))}
    </View>
  );
}
