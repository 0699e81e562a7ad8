/*
 * Shows text fields, a choice row and expandable details, followed by two small cases with
 * behaviour of their own. The first nests a button in a pressable card and counts the presses of
 * each. The second opens a screen that throws inside an error boundary until a flag outside React
 * is changed.
 */
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { ScreenErrorBoundary } from '@/navigation/screens/ScreenErrorBoundary';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { pressWithBubbleStop, webPressBubbleStopViewProps } from '@/ui/inputs/pressBubble';
import { SearchTextField } from '@/ui/inputs/SearchTextField';

export default function Inputs() {
  // Starts with text, so the search field can be seen filled without typing.
  const [search, setSearch] = useState('Baraka');
  const [name, setName] = useState('');
  // Holds the id of the chosen option, not its label. It must be one of the ids in the options
  // below.
  const [status, setStatus] = useState('all');
  return (
    <View style={{ gap: 16 }}>
      <SearchTextField placeholder="Search suppliers" value={search} onChangeText={setSearch} />
      <FormTextField placeholder="Driver's name *" value={name} onChangeText={setName} />
      <FormTextField label="Note" placeholder="What the driver should know" multiline numberOfLines={3} />
      <FormTextField label="Truck" value="T 123 ABC" editable={false} />
      <CompactChoiceRow
        label="Status"
        value={status}
        onChange={setStatus}
        options={[
          { id: 'all', label: 'All' },
          { id: 'unpaid', label: 'Unpaid' },
          { id: 'paid', label: 'Paid in part or in full' },
        ]}
      />
      <ExpandableDetails label="More about the trip">
        <FormTextField label="Border agent" />
      </ExpandableDetails>
      <Card />
      <Payroll />
    </View>
  );
}

/** A card that opens when pressed. Pressing its button must not open it. */
function Card() {
  // Two separate counts make a leaked press visible. One press on Pay should give card 0, button
  // 1; if the press also reached the card, both would be 1. The updates build on the last state,
  // so neither handler can overwrite the other's count.
  const [presses, setPresses] = useState({ card: 0, button: 0 });
  return (
    <Pressable
      aria-label="Trip card"
      onPress={() => setPresses((last) => ({ ...last, card: last.card + 1 }))}
      style={{ gap: 8, padding: 12, borderWidth: 1, borderColor: '#88888888', borderRadius: 12 }}
    >
      <Text style={{ color: '#888888' }}>{`Card pressed ${presses.card}, button pressed ${presses.button}`}</Text>
      <View {...webPressBubbleStopViewProps()}>
        <ActionButton
          tone="plain"
          label="Pay"
          onPress={pressWithBubbleStop(() => setPresses((last) => ({ ...last, button: last.button + 1 })))}
        />
      </View>
    </Pressable>
  );
}

/**
 * Lives outside React, so it keeps its value when the failed screen is unmounted and mounted
 * again. Changing it renders nothing by itself.
 */
const payroll = { works: false };

/** A screen that fails until "Repair the payroll" is pressed. */
function Payroll() {
  // The failing screen is not rendered until the button is pressed, so the rest of the page can be
  // used without the error.
  const [opened, setOpened] = useState(false);
  if (!opened) return <ActionButton tone="plain" label="Open the payroll" onPress={() => setOpened(true)} />;
  return (
    <View style={{ height: 320 }}>
      <ScreenErrorBoundary label="Payroll">
        <PayrollScreen />
      </ScreenErrorBoundary>
      <ActionButton
        tone="plain"
        label="Repair the payroll"
        onPress={() => {
          // Only sets the flag. The boundary still has to render its child again before the
          // repaired screen appears.
          payroll.works = true;
        }}
      />
    </View>
  );
}

function PayrollScreen() {
  // Throws during render, because an error boundary catches render errors but not those from event
  // handlers.
  if (!payroll.works) throw new Error('The payroll has no month.');
  return <Text style={{ color: '#888888' }}>Payroll is open.</Text>;
}
