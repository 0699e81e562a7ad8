import type { JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';

import { createPhraseRegex } from '../../language/phrases';
import { canMeanCost } from '../../reading/fixedCosts';
import { platesIn } from '../../reading/readReplyPlate';
import { type FoundExpense, hydrateMonthlyExpenseFromRow } from './monthlySearch';
import { readAllMonthNumbers } from './months';

export type UnpaidMonthlyCost = FoundExpense & { readonly company: string };

const SEVERAL = createPhraseRegex(
  'zote, yote, all, both, mbili, tatu, nne, two, three, zilipwe, zilipe, expenses, contracts, gharama za, magari, malori, trucks',
);

/**
 * The unpaid costs in an order such as "lipa bima zote za oktoba" (pay all insurances of October). Empty if it's about
 * a single cost.
 */
export function findUnpaidMonthlyCosts(words: string, rows: readonly JsonRecord[]): readonly UnpaidMonthlyCost[] {
  const plates = platesIn(words).map(normTruckPlate);
  const months = readAllMonthNumbers(words);
  if (!SEVERAL.test(words) && plates.length < 2 && months.length < 2) return [];
  const said = normalizeAssistantText(words);
  const owed = rows
    .map((row) => ({ cost: hydrateMonthlyExpenseFromRow(row), company: readTruckRegistrationName(row) }))
    .filter(({ cost }) => cost.unpaid > 0 && cost.supplierId !== '');
  const isNamed = (company: string) => company !== '' && said.includes(normalizeAssistantText(company));
  const ofCompany = owed.some(({ company }) => isNamed(company));
  // Without a truck or a company, the whole fleet would be paid.
  if (plates.length === 0 && !ofCompany) return [];
  return owed
    .filter(
      ({ cost, company }) =>
        (plates.length === 0 ? isNamed(company) : plates.includes(normTruckPlate(cost.plate))) &&
        (months.length === 0 || months.includes(cost.month)) &&
        canMeanCost(cost.name, words),
    )
    .map(({ cost, company }) => ({ ...cost, company }));
}
