import { labelFromPlaceholder, resolveFieldLabel, resolveInputPlaceholder } from './fieldLabels';
import { splitQueryHighlight } from './highlight';
import { hiddenMatchesMessage, noMatchMessage } from './listTexts';

it.each([
  ['Supplier *', 'Supplier *'],
  ['Customer (optional)…', 'Customer'],
  ['Customer — tafuta jina', 'Customer'],
  ['Dereva (si lazima)', 'Dereva'],
])('reads the placeholder "%s" as the caption "%s"', (placeholder, caption) => {
  expect(labelFromPlaceholder(placeholder)).toBe(caption);
});

it.each(['Search supplier', 'e.g. Dodoma', 'YYYY-MM-DD', 'Cash / Bank', '0712 345 678', 'name@example.com', ''])(
  'reads no caption from "%s"',
  (placeholder) => expect(labelFromPlaceholder(placeholder)).toBeUndefined(),
);

it("doesn't repeat a caption in the field", () => {
  expect(resolveInputPlaceholder(undefined, 'Supplier *', 'Type to search…')).toBe('Type to search…');
  expect(resolveInputPlaceholder(undefined, 'e.g. Dodoma')).toBe('e.g. Dodoma');
  expect([resolveFieldLabel(' Town ', 'Supplier'), resolveInputPlaceholder('Town', 'Supplier')]).toEqual([
    'Town',
    'Supplier',
  ]);
});

it('marks every typed word', () => {
  expect(splitQueryHighlight('Kilimanjaro Trucks', ' tr KI')).toEqual([
    { text: 'Ki', match: true },
    { text: 'limanjaro ', match: false },
    { text: 'Tr', match: true },
    { text: 'ucks', match: false },
  ]);
  expect([splitQueryHighlight('', 'a'), splitQueryHighlight('ab', '')]).toEqual([[], [{ text: 'ab', match: false }]]);
});

it.each([
  [{ optionCount: 3, emptyOptionsHint: 'Wait' }, 'No matches — try another name.'],
  [{ optionCount: 3, takesNew: true }, "This isn't in the list yet. It will be saved as you typed it."],
  [{ emptyOptionsHint: 'Wait' }, 'Wait'],
  [{}, 'No records are available.'],
  [{ showLoadingWhenEmpty: true }, 'Loading records…'],
  [{ showLoadingWhenEmpty: true, stalled: true }, 'Could not load records. Close the field and open it again.'],
])('says why a list is empty: %j', (state, message) => {
  const waiting = { optionCount: 0, emptyOptionsHint: '', showLoadingWhenEmpty: false, stalled: false };
  expect(noMatchMessage({ ...waiting, ...state })).toBe(message);
});

it('says how many matches are not drawn', () => {
  expect([
    hiddenMatchesMessage(50, 80, true),
    hiddenMatchesMessage(50, 312, false),
    hiddenMatchesMessage(4, 4, true),
  ]).toEqual(['30 more — keep typing to narrow.', 'Showing 50 of 312 — type to search.', '']);
});
