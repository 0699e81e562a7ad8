import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { failed, LOADING } from '@/core/actions/loaded';
import { PanelOnView } from '@/core/navigation/useOnView';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DialogHost } from '@/ui/dialogs/DialogHost';
import { OverlayWindow } from '@/ui/dialogs/OverlayWindow';

import { ChoicePick } from './ChoicePick';
import { TypeaheadSelect } from './TypeaheadSelect';
import type { TypeaheadOption, TypeaheadProps } from './types';

const KILI = { id: 1, label: 'T 908 QRZ', subtitle: 'Kilimanjaro' };
const UHURU = { id: 2, label: 'T 100 AAA', subtitle: 'Uhuru' };
const TRAILER = { id: 3, label: 'T 777 TRL', selectable: false };
const OPTIONS: readonly TypeaheadOption[] = [KILI, UHURU, TRAILER];

interface FormValues {
  readonly truck: TypeaheadOption | null;
  readonly text: string;
}

const calls: string[] = [];
const sent: FormValues[] = [];

/** Like most forms, it builds each change from the values of the last render. */
function Form({ truck, ...props }: Partial<TypeaheadProps> & { readonly truck: TypeaheadOption | null }) {
  const [form, setForm] = useState<FormValues>({ truck, text: truck?.label ?? '' });
  return (
    <>
      <TypeaheadSelect
        label="Truck"
        options={OPTIONS}
        value={form.text}
        chosen={form.truck}
        onChangeText={(text) => {
          calls.push(`text ${text}`);
          setForm({ ...form, text, truck: null });
        }}
        onSelect={(option) => {
          calls.push(`select ${option.label}`);
          setForm({ ...form, truck: option });
        }}
        onClear={() => calls.push('clear')}
        onPressBlocked={(option) => calls.push(`blocked ${option.label}`)}
        {...props}
      />
      <ActionButton label="Save" onPress={() => sent.push(form)} />
      <ActionButton label="Cancel" tone="plain" onPress={() => calls.push('cancel')} />
    </>
  );
}

const field = () => screen.getByLabelText('Truck. Type to search…');
const row = ({ label, subtitle }: TypeaheadOption) =>
  screen.queryByRole('button', { name: subtitle ? `${label}. ${subtitle}` : label });

function shown(option: TypeaheadOption) {
  const pressable = row(option);
  if (!pressable) throw new Error(`${option.label} isn't in the list.`);
  return pressable;
}

async function type(text: string) {
  fireEvent(field(), 'focus');
  fireEvent.changeText(field(), text);
  calls.length = 0;
}

const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  jest.useFakeTimers();
  calls.length = 0;
  sent.length = 0;
});
afterEach(() => jest.useRealTimers());

it('hands over the label before the option, and a double tap only once', async () => {
  render(<Form truck={null} />);
  await type('908');
  const pressed = shown(KILI);
  act(() => {
    fireEvent.press(pressed);
    // The list is still on screen.
    fireEvent(pressed, 'pressIn');
    fireEvent.press(pressed);
  });
  expect(row(KILI)).toBeNull();
  // Don't run timers here, because the user may press the next key before any timer ends.
  await act(async () => {});
  expect(calls).toEqual(['text T 908 QRZ', 'select T 908 QRZ']);
  fireEvent.press(screen.getByRole('button', { name: 'Save' }));
  expect(sent).toEqual([{ truck: KILI, text: KILI.label }]);
});

const UNKNOWN = `"Uhru" isn't in the list. Choose one that is.`;
const notChosen = (text: string) => `"${text}" was typed, but not chosen from the list.`;

it.each<[string, TypeaheadOption | null, string, TypeaheadOption | null, string | null, Partial<TypeaheadProps>]>([
  ['a misspelt name gives way to the choice', KILI, 'Uhru', KILI, UNKNOWN, {}],
  ['so does part of a name', UHURU, '908', UHURU, notChosen('908'), {}],
  ['without a choice, the text goes', null, 'Uhru', null, UNKNOWN, {}],
  ['a list that is still loading may have the name', KILI, 'Uhru', KILI, notChosen('Uhru'), { options: [] }],
  ['what can not be chosen is not taken', UHURU, TRAILER.label, UHURU, notChosen(TRAILER.label), {}],
  ['a retyped label is chosen again', UHURU, UHURU.label, UHURU, null, {}],
  ['an emptied field clears the choice', UHURU, ' ', null, null, {}],
  ['the full name of one option is taken', UHURU, 't908 qrz', KILI, null, {}],
])('leaving the field: %s', async (_name, truck, typed, left, message, props) => {
  render(<Form truck={truck} {...props} />);
  await type(typed);
  fireEvent(field(), 'blur');
  await wait(0);
  const save = screen.getByRole('button', { name: 'Save' });
  if (message) {
    fireEvent.press(save);
    expect(sent).toEqual([]);
    screen.getByText(message);
  }
  fireEvent.press(save);
  expect(sent).toEqual([{ truck: left, text: left?.label ?? '' }]);
  expect([row(KILI), message && screen.queryByText(message)]).toEqual([null, null]);
});

it('sends the earlier choice only with the second press, however long the message has been there', async () => {
  render(<Form truck={KILI} />);
  await type('Uhru');
  fireEvent(field(), 'blur');
  await wait(60_000);
  screen.getByText(UNKNOWN);
  const save = screen.getByRole('button', { name: 'Save' });
  fireEvent.press(save);
  expect(sent).toEqual([]);
  fireEvent.press(save);
  expect(sent).toEqual([{ truck: KILI, text: KILI.label }]);
});

it('tells of dropped text after the press on "Cancel", which the message would move away', async () => {
  render(<Form truck={KILI} error="Choose another truck." />);
  await type('Uhru');
  const cancel = screen.getByRole('button', { name: 'Cancel' });
  fireEvent(cancel, 'pressIn');
  await wait(1500);
  expect(screen.queryByText(/isn't in the list/)).toBeNull();
  fireEvent.press(cancel);
  expect(calls).toContain('cancel');
  screen.getByText(`${UNKNOWN}\nChoose another truck.`);
  fireEvent.changeText(field(), 'Uhu');
  screen.getByText('Choose another truck.');
});

it.each([
  ['the form has chosen another option since', 'blur', { chosen: UHURU }],
  ['another panel hides the picker', 'blur', { isHidden: true }],
  ['another panel hides the picker, which still has the focus', 'focus', { isHidden: true }],
  ['a window covers the picker', 'blur', { isCovered: true }],
  ['a window covers the picker, which still has the focus', 'focus', { isCovered: true }],
])('ignores no press for a message that nobody sees: %s', async (_name, event, later) => {
  const page = ({ isHidden = false, isCovered = false, ...props }) => {
    const button = <ActionButton label="Pay" onPress={() => calls.push('pay')} />;
    return (
      <>
        <PanelOnView value={!isHidden}>
          <Form truck={null} {...props} />
        </PanelOnView>
        {isCovered ? <OverlayWindow>{button}</OverlayWindow> : button}
      </>
    );
  };
  const { rerender } = render(page({}));
  await type('908');
  fireEvent(field(), event);
  rerender(page(later));
  const pay = screen.getByRole('button', { name: 'Pay' });
  fireEvent(pay, 'pressIn');
  fireEvent.press(pay);
  expect(calls).toContain('pay');
});

describe('the return key and Tab', () => {
  const NAMESAKE = { id: 4, label: KILI.label, subtitle: 'Uhuru' };
  const keys = {
    Tab: () => fireEvent(field(), 'keyPress', { nativeEvent: { key: 'Tab' } }),
    Enter: () => fireEvent(field(), 'submitEditing'),
  };

  it.each<[string, string, Partial<TypeaheadProps>, TypeaheadOption | null]>([
    ['the only row that is left', '908', {}, KILI],
    [
      'the full name of one among others',
      'T 1',
      { options: [{ id: 5, label: 'T 1' }, UHURU] },
      { id: 5, label: 'T 1' },
    ],
    ['nothing of several', 'T', {}, null],
    ['nothing that is blocked', '777', {}, null],
    ['nothing of a list that is still coming', KILI.label, { options: [KILI], filtered: true }, null],
    ['neither of two with one name', KILI.label, { options: [KILI, NAMESAKE] }, null],
    ['nothing in a search', '908', { chosen: undefined }, null],
  ])('take %s', async (_name, typed, props, taken) => {
    for (const press of Object.values(keys)) {
      const { unmount } = render(<Form truck={null} {...props} />);
      await type(typed);
      press();
      await wait(0);
      expect(calls).toEqual(taken ? [`text ${taken.label}`, `select ${taken.label}`] : []);
      unmount();
    }
  });

  it('leave the choice alone when nothing was typed', async () => {
    render(<Form truck={UHURU} />);
    fireEvent(field(), 'focus');
    keys.Tab();
    await wait(0);
    expect(calls).toEqual([]);
  });
});

it('lets a dialog about a blocked option be answered at the first press', async () => {
  const ask = () => showAlert('Move the trailer?').then(() => calls.push('answered'));
  render(
    <>
      <Form truck={KILI} onPressBlocked={ask} />
      <DialogHost />
    </>,
  );
  await type('777');
  fireEvent.press(shown({ ...TRAILER, label: 'T 777 TRL. Tap to move trailer' }));
  await wait(600);
  const answer = screen.getByRole('button', { name: 'OK' });
  fireEvent(answer, 'pressIn');
  fireEvent.press(answer);
  await wait(0);
  expect(calls).toContain('answered');
});

it('settles the text before a press on a button that leaves the focus in the field', async () => {
  render(<Form truck={UHURU} />);
  await type('908');
  fireEvent(screen.getByRole('button', { name: 'Save' }), 'pressIn');
  await wait(0);
  expect(calls).toEqual(['text T 100 AAA', 'select T 100 AAA']);
});

it('forgets the choice of a form that was emptied after saving', async () => {
  const props = { options: OPTIONS, onChangeText: (text: string) => calls.push(text), onSelect: jest.fn() };
  const { rerender } = render(<TypeaheadSelect {...props} label="Truck" value="T 100 AAA" chosen={UHURU} />);
  await type('9');
  rerender(<TypeaheadSelect {...props} label="Truck" value="9" chosen={null} />);
  rerender(<TypeaheadSelect {...props} label="Truck" value="" chosen={null} />);
  await type('7');
  rerender(<TypeaheadSelect {...props} label="Truck" value="7" chosen={null} />);
  fireEvent(field(), 'blur');
  await wait(0);
  expect([calls, props.onSelect.mock.calls]).toEqual([[''], []]);
});

it('keeps the text of a search, and its list for a tap that is on its way', async () => {
  render(<Form truck={null} chosen={undefined} searchOnly />);
  await type('908');
  fireEvent(field(), 'blur');
  await wait(500);
  const late = shown(KILI);
  fireEvent(late, 'pressIn');
  await wait(1000);
  fireEvent.press(late);
  await wait(0);
  expect(calls).toEqual(['select T 908 QRZ']);

  await type('1');
  fireEvent(field(), 'blur');
  await wait(900);
  expect([calls, row(UHURU)]).toEqual([[], null]);
});

it('picks the row that was touched, though the answer to the typed text arrives during the press', async () => {
  const { rerender } = render(<Form truck={null} filtered options={[KILI, UHURU]} />);
  await type('100');
  fireEvent(shown(UHURU), 'pressIn');
  rerender(<Form truck={null} filtered options={[{ ...UHURU, label: 'T 100 AAA · Uhuru' }]} />);
  fireEvent(shown(UHURU), 'pressOut');
  fireEvent.press(shown(UHURU));
  await wait(0);
  expect(calls).toEqual(['text T 100 AAA', 'select T 100 AAA']);
});

it('leaves a blocked option to the caller, and clears on "×"', async () => {
  render(<Form truck={null} />);
  await type('777');
  fireEvent.press(screen.getByRole('button', { name: 'T 777 TRL. Tap to move trailer' }));
  fireEvent.press(screen.getByRole('button', { name: 'Clear' }));
  expect(calls).toEqual(['blocked T 777 TRL', 'clear', 'text ']);
});

it('opens the list when enough is typed, and says when the options never came', async () => {
  render(<Form truck={null} minQueryLength={2} options={[]} emptyOptionsHint="" />);
  await type('9');
  expect([screen.queryByText('Loading records…'), screen.queryByRole('button', { name: 'Clear' })]).toEqual([
    null,
    null,
  ]);
  await type('90');
  screen.getByText('Loading records…');
  await wait(12_000);
  screen.getByText('Could not load records. Close the field and open it again.');
});

it.each([
  [LOADING, /^Loading list/],
  [failed(LOADING, 'No network.'), "Couldn't load the list. No network."],
])('tells what became of reading its list: %j', (options, words) => {
  render(<ChoicePick label="Truck" value={{ id: '', label: '' }} options={options} onChange={jest.fn()} />);
  fireEvent(field(), 'focus');
  screen.getByText(words);
});

it('shows the modal list over the form, with the field in it', async () => {
  render(<Form truck={null} nativePresentation="modal" />);
  await type('908');
  fireEvent.press(shown(KILI));
  await wait(0);
  expect(calls).toEqual(['text T 908 QRZ', 'select T 908 QRZ']);
  expect(screen.queryByRole('button', { name: 'Dismiss suggestions' })).toBeNull();
});
