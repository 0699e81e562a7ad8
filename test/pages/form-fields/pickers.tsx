/*
 * Tries the typeahead select in forms, with long, empty and partly unselectable lists, and inside
 * a modal. Most cases go through one small wrapper that holds the typed text and the chosen
 * option, and lets its caller override any prop. The expense form keeps its own state instead, so
 * that what it sends can be compared with what the field shows. The option lists are built once,
 * when the module loads, and keep the same identity across renders.
 */
import { useState } from 'react';
import { Modal, Text, View } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { KeyboardTextInput } from '@/ui/keyboard/KeyboardTextInput';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS, type TypeaheadOption, type TypeaheadProps } from '@/ui/typeahead/types';

const OWNERS = ['Kilimanjaro Transport', 'A B Traders', 'Baraka Logistics', 'Uhuru Road Hauliers'];
/**
 * Wraps around after Z: 0 gives A, 25 gives Z and 26 gives A again.
 */
const letter = (number: number) => String.fromCharCode(65 + (number % 26));

/**
 * Builds the same options on every run. Index 1 gives id truck-1, label "T 101 HDB" (letters 7, 3
 * and 1) and the second owner. The number repeats after 900 and the letters after 26, so a label
 * first repeats at index 11,700, and all labels in a list of 5,000 differ.
 */
function trucks(count: number): readonly TypeaheadOption[] {
  return Array.from({ length: count }, (_, index) => ({
    id: `truck-${index}`,
    label: `T ${100 + (index % 900)} ${letter(index * 7)}${letter(index * 3)}${letter(index)}`,
    subtitle: OWNERS[index % OWNERS.length],
  }));
}

const TRUCKS = trucks(300);
const MANY_TRUCKS = trucks(5000);
/**
 * Covers the option variants: one that can be chosen, one that can't and has no subtitle, and one
 * that can't but explains why. "T 100 AAA" is the label of the first generated truck.
 */
const TRAILERS: readonly TypeaheadOption[] = [
  { id: 1, label: 'Trailer 11', subtitle: 'Free' },
  { id: 2, label: 'Trailer 12', selectable: false },
  { id: 3, label: 'Trailer 13', subtitle: 'On T 100 AAA', detail: 'Since Monday', selectable: false },
];

export default function Pickers() {
  return (
    <View style={{ gap: 16 }}>
      <ExpenseForm />
      <PaymentForm />
      <Picker label="One of 5,000 trucks" options={MANY_TRUCKS} />
      <Picker label="Listed at once" options={TRUCKS} showInitialOnFocus />
      <Picker placeholder="Trailer (optional)…" options={TRAILERS} hint="Trailers on the road can't be chosen." />
      <Picker label="Still loading" options={[]} showLoadingWhenEmpty emptyOptionsHint="" />
      <Picker label="Search only" options={TRUCKS} searchOnly chosen={undefined} />
      <InDialog />
    </View>
  );
}

/** A picker in a dialog. Its list must be in front of the dialog's other content. */
function InDialog() {
  // The dialog closes through its button or through the system's close request, and both must
  // reset this flag because the modal's visibility depends on it alone.
  const [open, setOpen] = useState(false);
  const { palette } = usePremiumTheme();
  return (
    <>
      <ActionButton tone="plain" label="Open a dialog" onPress={() => setOpen(true)} />
      <Modal visible={open} transparent onRequestClose={() => setOpen(false)}>
        <View style={{ margin: 24, padding: 16, gap: 16, backgroundColor: palette.canvas }}>
          <Picker label="Truck in the dialog" options={TRUCKS} />
          <ActionButton label="Close the dialog" onPress={() => setOpen(false)} />
        </View>
      </Modal>
    </>
  );
}

/**
 * The typed text is kept apart from the chosen truck, because the text can stop matching a truck
 * while the user edits it.
 */
interface Form {
  readonly truck: TypeaheadOption | null;
  readonly text: string;
  readonly note: string;
}

/** Shows what the form would send, so that a test can compare it with the fields. */
function ExpenseForm() {
  // Starts with the first truck both chosen and written in the field, so the two agree. Any edit
  // of the text sets the truck to null, so a save after typing reports "no truck" and never the
  // truck chosen before.
  const [form, setForm] = useState<Form>({ truck: TRUCKS[0] ?? null, text: TRUCKS[0]?.label ?? '', note: '' });
  // A snapshot taken when Save is pressed. Later edits don't change it until the next save.
  const [sent, setSent] = useState('nothing yet');
  const { palette } = usePremiumTheme();
  return (
    <View style={{ gap: 16 }}>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        label="Truck"
        options={TRUCKS}
        value={form.text}
        chosen={form.truck}
        onChangeText={(text) => setForm({ ...form, text, truck: null })}
        onSelect={(truck) => setForm({ ...form, truck })}
      />
      <KeyboardTextInput
        aria-label="Note"
        placeholder="Note"
        value={form.note}
        onChangeText={(note) => setForm({ ...form, note })}
        style={{ padding: 12, borderWidth: 1, borderColor: palette.line, color: palette.ink }}
      />
      <ActionButton
        isPressedByEnter
        label="Save"
        onPress={() => setSent(`${form.truck?.label ?? 'no truck'}, field: ${form.text}`)}
      />
      <Text style={{ color: palette.muted }}>{`Sent: ${sent}`}</Text>
    </View>
  );
}

/**
 * A second form on the same page, whose button is not marked as pressed by Enter. "Paid" appears
 * only if this form's own button fires, so an Enter that reached the wrong form would be noticed.
 */
function PaymentForm() {
  const [isPaid, setIsPaid] = useState(false);
  return (
    <View style={{ gap: 16 }}>
      <KeyboardTextInput aria-label="Amount to pay" value="" />
      <ActionButton label="Pay" onPress={() => setIsPaid(true)} />
      {isPaid && <Text>Paid</Text>}
    </View>
  );
}

/**
 * The caller's props are spread last and so win over the wrapper's own. Passing chosen={undefined}
 * therefore replaces the stored choice, because a key that is present overrides even when its
 * value is undefined.
 */
function Picker(props: Partial<TypeaheadProps> & Pick<TypeaheadProps, 'options'>) {
  const [text, setText] = useState('');
  const [chosen, setChosen] = useState<TypeaheadOption | null>(null);
  return (
    <TypeaheadSelect
      {...FORM_TYPEAHEAD_PROPS}
      value={text}
      chosen={chosen}
      onChangeText={(next) => {
        setText(next);
        // New text no longer describes the option chosen before, so the choice is dropped with
        // each edit.
        setChosen(null);
      }}
      onSelect={setChosen}
      {...props}
    />
  );
}
