import { pressListeners } from '@/platform/pressListeners';

import { rememberPressedButton, shieldRemovedButton, tapShieldStore } from './ignoreSecondTap';

it.each([
  ['ignores a second tap there', [], 100],
  ['ignores no press if the user has pressed something else meanwhile', [300], undefined],
])('where a pressed button disappears, it %s', (_result, later, expected) => {
  pressListeners.tell({ x: 100, y: 80, by: 'finger' });
  rememberPressedButton('save');
  for (const x of later) pressListeners.tell({ x, y: 80, by: 'finger' });
  shieldRemovedButton('save');
  expect(tapShieldStore.getState().place?.x).toBe(expected);
  tapShieldStore.setState({ place: null });
});
