import { anywhere } from '../language/phrases';

const CHARGE = anywhere(
  'charge, charges, fee, fees, commission, levy, tariff, service charge, bank charge, transaction fee, maintenance, ' +
    'sms alert, vat on charge, excise',
);

/** Does a line tell of what the bank took for itself? */
export function isBankChargeNarration(text: string | null | undefined): boolean {
  return CHARGE.test(text ?? '');
}
