/*
 * Checks which addresses stay in the app, go to another app, or open nowhere.
 */
import { operationsLinkTarget } from './operationsSite';

// `notharbo.example` is foreign because the match needs a dot before the domain. Port 8443 makes
// no difference, as only host names are compared.
it.each([
  ['https://operations.harbo.example/reports', 'web'],
  ['https://harbo.example', 'web'],
  ['https://login.harbo.example:8443/', 'web'],
  ['https://notharbo.example/', 'external'],
  ['https://harbo.example.evil.example/', 'external'],
  ['tel:+255700000000', 'external'],
  ['whatsapp://send?phone=255700000000', 'external'],
  ['https://user@harbo.example/', 'blocked'],
  ['http://harbo.example/', 'blocked'],
  ['intent://scan/#Intent;scheme=zxing;end', 'blocked'],
  ['javascript:alert(1)', 'blocked'],
  ['data:text/html,hello', 'blocked'],
  ['/reports', 'blocked'],
])('sends %s to: %s', (address, target) => {
  expect(operationsLinkTarget(address)).toBe(target);
});
