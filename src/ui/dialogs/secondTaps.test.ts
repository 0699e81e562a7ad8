import { presses } from '@/platform/presses';

import { buttonGone, buttonPressed, shielded } from './secondTaps';

it.each([
  ['ignores a second tap there', [], 100],
  ['ignores no press if the user has pressed something else meanwhile', [300], undefined],
])('where a pressed button disappears, it %s', (_result, later, expected) => {
  presses.tell({ x: 100, y: 80, by: 'finger' });
  buttonPressed('save');
  for (const x of later) presses.tell({ x, y: 80, by: 'finger' });
  buttonGone('save');
  expect(shielded.getState().place?.x).toBe(expected);
  shielded.setState({ place: null });
});
