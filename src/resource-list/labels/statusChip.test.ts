import { premiumPalette } from '@/core/theme/palette';

import { statusStyle } from './statusChip';

const light = premiumPalette('light', '');
const dark = premiumPalette('dark', '');

it.each([
  ['Active', light.successSoft],
  ['Deactivated', light.dangerSoft],
  ['not_completed', light.successSoft],
  ['completed', light.accentSoft],
  ['cancelled', light.dangerSoft],
  ['planned', light.canvas],
  ['Purchase for Customer', light.canvas],
  ['approved', light.successSoft],
  ['posted_unpaid', '#fffbeb'],
  ['Partially paid', '#fffbeb'],
  ['not paid', '#fffbeb'],
])('colours the chip of "%s"', (status, background) => {
  expect(statusStyle(status, light).bg).toBe(background);
});

it('gives waiting states readable colours in the dark', () => {
  expect(statusStyle('pending', dark)).toEqual({ bg: dark.card, text: dark.warning, border: dark.line });
});
