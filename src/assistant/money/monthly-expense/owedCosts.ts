import { monthsIn } from '@/assistant/reading/amounts-days/months';
import { isCostCalled } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';
import { anywhere } from '../../language/phrases';
import { type FoundExpense, hydrateMonthlyExpenseFromRow } from './monthlySearch';

export type OwedCost = FoundExpense & { readonly company: string };

const SEVERAL = anywhere(
  'zote, yote, all, both, mbili, tatu, nne, two, three, zilipwe, zilipe, expenses, contracts, gharama za, magari, malori, trucks',
);

/** What is still owed of all costs, and whoever is owed is known. */
export function owedCosts(rows: readonly JsonRecord[]): readonly OwedCost[] {
  return rows
    .map((row) => ({ ...hydrateMonthlyExpenseFromRow(row), company: readTruckRegistrationName(row) }))
    .filter(({ unpaid, supplierId }) => unpaid > 0 && supplierId !== '');
}

/**
 * "Lipa bima zote za oktoba za HARBO LOGISTICS", "… za T 402 DAB na T 506 DAK": what is still owed of all that is
 * named. Empty where a text speaks of one cost.
 */
export function owedCostsIn(words: string, rows: readonly JsonRecord[]): readonly OwedCost[] {
  const plates = platesIn(words).map(normTruckPlate);
  const months = monthsIn(words);
  if (!SEVERAL.test(words) && plates.length < 2 && months.length < 2) return [];
  const said = normalizeAssistantText(words);
  const owed = owedCosts(rows);
  const isNamed = (company: string) => company !== '' && said.includes(normalizeAssistantText(company));
  const ofCompany = owed.some(({ company }) => isNamed(company));
  // Without a truck or a company it would be the whole fleet.
  if (plates.length === 0 && !ofCompany) return [];
  return owed.filter(
    ({ company, plate, month, name }) =>
      (plates.length === 0 ? isNamed(company) : plates.includes(normTruckPlate(plate))) &&
      (months.length === 0 || months.includes(month)) &&
      isCostCalled(name, words),
  );
}
