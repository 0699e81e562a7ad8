import { formatMoneyWhole } from '@/core/money/moneyText';
import { isNonChargeableTruck, type RegSplitTruckRow } from '@/records/expenses/monthly/registrationTrucks';
import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';
import { matchTruckByPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';

import { collapseWhitespace, createPhraseRegex } from '../../language/phrases';
import { platesIn } from '../../reading/readReplyPlate';

/** A truck that may share a cost of its company. */
export type RegistrationSplitTruck = {
  readonly id: string;
  readonly plate: string;
};

const ALL_TRUCKS = createPhraseRegex('rudisha, reset, magari yote, all trucks, weka magari yote');
const ADDS = createPhraseRegex('ongeza, add, weka, include, weka tena');
const REMOVES = createPhraseRegex('iondoe, ondoa, toa, remove, exclude');
const VERB_AND_TRUCK =
  /\b(?:ongeza|add|weka|include|iondoe|ondoa|toa|remove|exclude|ruhusu)\b.*\b(?:truck|lori|gari|plate|namba)\b/i;
const NAMED_TRUCK = /\b(?:truck|lori|gari|plate|namba)\s*[:-]?\s*([a-z\d][a-z\d\s-]{2,20})/i;
const AFTER_PLATE = createPhraseRegex('kwenye, split, mgawanyo, registration, jina');

/** Leaves out inactive trucks and test records, as the form does. */
export function registrationSplitTrucksFromRows(rows: readonly RegSplitTruckRow[]): readonly RegistrationSplitTruck[] {
  return rows
    .filter((truck) => truck.isSelectedByDefault && !isNonChargeableTruck(truck))
    .map(({ id, plate }) => ({ id, plate }));
}

/** An empty selection means all trucks. */
export function selectedRegistrationSplitTrucks(
  available: readonly RegistrationSplitTruck[],
  selectedIds: readonly string[] = [],
): readonly RegistrationSplitTruck[] {
  const selected = new Set(selectedIds.map((id) => id.trim().toLowerCase()).filter(Boolean));
  return selected.size === 0 ? available : available.filter(({ id }) => selected.has(id.toLowerCase()));
}

export function isSplitTruckAdjustCommand(text: string): boolean {
  return ALL_TRUCKS.test(text) || VERB_AND_TRUCK.test(text);
}

interface SplitCommand {
  readonly text: string;
  readonly available: readonly RegistrationSplitTruck[];
  readonly selectedIds: readonly string[];
}

interface AdjustedSplit {
  readonly selectedIds: readonly string[];
  /** What has changed. `error` says why nothing has. */
  readonly message?: string;
  readonly error?: string;
}

export function applyRegistrationSplitTruckCommand({ text, available, selectedIds }: SplitCommand): AdjustedSplit {
  const all = available.map(({ id }) => id);
  const selected = selectedRegistrationSplitTrucks(available, selectedIds).map(({ id }) => id);
  if (ALL_TRUCKS.test(text)) {
    return { selectedIds: all, message: `Magari yote ${all.length} yamerudishwa kwenye mgawanyo.` };
  }
  const isAdded = ADDS.test(text);
  if (!isAdded && !REMOVES.test(text)) {
    return { selectedIds: selected, error: 'Eleza "ongeza truck T 125 DEF" au "iondoe truck T 999 AAA".' };
  }
  const typed = collapseWhitespace(platesIn(text)[0] ?? NAMED_TRUCK.exec(text)?.[1]?.split(AFTER_PLATE)[0] ?? '');
  if (typed.length < 3) {
    return { selectedIds: selected, error: 'Andika namba ya lori — mfano "iondoe truck T 125 DEF".' };
  }
  const rows = available.map(({ id, plate }) => ({ id, registration_number: plate }));
  const found = matchTruckByPlate(rows, typed).truck;
  const truck = available.find(({ id, plate }) => id === found?.id || normTruckPlate(plate) === normTruckPlate(typed));
  if (!truck) {
    const only = isAdded ? ' Unaweza kuongeza tu magari yaliyopo.' : '';
    return { selectedIds: selected, error: `Sikupata lori "${typed}" chini ya registration hii.${only}` };
  }
  const { id, plate } = truck;
  const isIn = selected.includes(id);
  if (isAdded) {
    return isIn
      ? { selectedIds: selected, message: `${plate} tayari iko kwenye mgawanyo.` }
      : {
          selectedIds: [...selected, id],
          message: `✓ ${plate} imeongezwa kwenye mgawanyo (${selected.length + 1} trucks).`,
        };
  }
  if (!isIn) return { selectedIds: selected, message: `${plate} haiko kwenye mgawanyo tayari.` };
  if (selected.length === 1) {
    return { selectedIds: all, error: 'Lazima angalau lori moja ibaki kwenye mgawanyo.' };
  }
  return {
    selectedIds: selected.filter((other) => other !== id),
    message: `✓ ${plate} imeondolewa kwenye mgawanyo (${selected.length - 1} trucks).`,
  };
}

export function formatRegistrationSplitLines(trucks: readonly RegistrationSplitTruck[], total = 0): readonly string[] {
  if (trucks.length === 0) return ['Hakuna magari kwenye mgawanyo.'];
  const shares = total > 0 ? splitAmountAcrossCount(total, trucks.length) : [];
  return trucks.map(({ plate }, at) => {
    const share = shares[at];
    return share === undefined ? `• ${plate}` : `• ${plate} — ${formatMoneyWhole(share)}`;
  });
}

interface SplitBlock {
  readonly registrationLabel: string;
  readonly trucks: readonly RegistrationSplitTruck[];
  readonly totalAmount?: number;
  readonly asOfDate?: string;
}

export function formatRegistrationSplitBlock(split: SplitBlock): string {
  const { registrationLabel, trucks, totalAmount = 0, asOfDate } = split;
  return [
    `Mgawanyo — ${registrationLabel} (${trucks.length} truck${trucks.length === 1 ? '' : 's'})`,
    ...(asOfDate ? [`Magari kufikia ${asOfDate}:`] : []),
    ...formatRegistrationSplitLines(trucks, totalAmount),
    totalAmount > 0 ? `Jumla: ${formatMoneyWhole(totalAmount)}` : 'Andika kiasi kuona mgawanyo wa kila lori.',
    '',
    'Rekebisha: "ongeza truck T 125 DEF" · "iondoe truck T 999 AAA" · "magari yote".',
  ].join('\n');
}
