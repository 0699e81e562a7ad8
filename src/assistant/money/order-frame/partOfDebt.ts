import { namesCostOfTruck } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { verbForms } from '../../reading/verbStems';

const PAYS = new RegExp(`(?<!\\p{L})${verbForms('lip-, pay')}`, 'iu');
const BOOKS = new RegExp(
  `(?<!\\p{L})${verbForms('lip-, wek-, ingiz-, ongez-, andik-, rekodi, pay, add, book, record')}`,
  'iu',
);
const SOURCE = /(?<!\p{L})(?:ku?toka|from|kwenye|out of)(?!\p{L}).*$/isu;

/** "Bima ya T 810 DVD ya 450k. Lipa laki mbili tu": the first only tells what is owed, and the second how much is paid. */
export function paysPartOf(debt: string, payment: string): boolean {
  const isDebt = platesIn(debt).length > 0 && namesCostOfTruck(debt) && !BOOKS.test(debt);
  const paid = payment.replace(SOURCE, '');
  return isDebt && PAYS.test(payment) && platesIn(payment).length === 0 && !namesCostOfTruck(paid);
}
