import { fireEvent, render, screen } from '@testing-library/react';
import { useRef } from 'react';
import { Text, UIManager, View, type ViewInstance } from 'react-native';

import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { DropDown } from './FormLayer';
import { FormScrollView } from './FormScrollView';

function Field({ isOpen }: { readonly isOpen: boolean }) {
  const field = useRef<ViewInstance>(null);
  return (
    <View ref={field}>
      {isOpen && (
        <DropDown anchor={field}>
          <Text>T 908 QRZ</Text>
        </DropDown>
      )}
    </View>
  );
}

beforeEach(() => {
  jest.spyOn(UIManager, 'measureLayout').mockImplementation((field: unknown, other: unknown, _fail, done) => {
    if (field instanceof Node && other instanceof Node && other.contains(field)) done(0, 40, 300, 44);
  });
});

it("shows a field's list on phones, which only measure a view's place in the views around it", async () => {
  const form = (isOpen: boolean) => (
    <FormScrollView>
      <Field isOpen={isOpen} />
    </FormScrollView>
  );
  const { rerender } = render(form(false));
  rerender(form(true));
  await screen.findByText('T 908 QRZ');
});

it("shows a picker's list in front of its hint", async () => {
  render(
    <FormScrollView>
      <TypeaheadSelect
        options={[{ id: 1, label: 'T 908 QRZ' }]}
        value=""
        hint="Trucks on the road"
        showInitialOnFocus
        onChangeText={() => {}}
        onSelect={() => {}}
      />
    </FormScrollView>,
  );
  fireEvent.focus(screen.getByPlaceholderText('Type to search…'));
  const list = await screen.findByText('T 908 QRZ');
  const hint = screen.getByText('Trucks on the road');
  let form = hint.parentElement;
  while (form && !form.contains(list)) form = form.parentElement;
  const [behind = 0, before = 0] = [hint, list].map((text) => {
    const part = Array.from(form?.children ?? []).find((child) => child.contains(text));
    return part && Number(getComputedStyle(part).zIndex);
  });
  expect(before).toBeGreaterThan(behind);
});
