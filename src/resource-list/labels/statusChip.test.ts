import { premiumPalette } from '@/core/theme/palette';

import { statusStyle } from './statusChip';

const light = premiumPalette('light', '');

it.each([
  ['Active', light.successSoft],
  ['Deactivated', light.canvas],
  ['not_completed', light.successSoft],
  ['completed', light.accentSoft],
  ['cancelled', light.dangerSoft],
  ['planned', light.canvas],
  ['Purchase for Customer', light.canvas],
  ['approved', light.successSoft],
  ['posted_unpaid', light.warningSoft],
  ['Partially paid', light.warningSoft],
  ['not paid', light.warningSoft],
])('colours the chip of "%s"', (status, background) => {
  expect(statusStyle(status, light).bg).toBe(background);
});
