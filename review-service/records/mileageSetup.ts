/*
 * Builds the places and the driver allowances from the corridors. Places come first, because the
 * templates refer to them by id. Each template splits its total into stages with fixed amounts.
 * Rates, overstay and loading wait start as empty lists that can be filled later.
 */
import { CORRIDORS } from './corridors';
import type { Seed } from './seed';
import type { Supplier } from './suppliers';

export interface MileagePlace {
  readonly id: string;
  readonly name: string;
}

interface TemplateStage {
  readonly name: string;
  readonly mode: 'fixed' | 'percent';
  /**
   * With the mode "fixed", this is an amount in the same currency as `total_amount`, not a share
   * of it.
   */
  readonly value: number;
  readonly requires_approval: boolean;
  readonly geofence_label: string | null;
}

/** The allowance for drivers on certain routes, with its stages. */
export interface MileageTemplate {
  readonly id: string;
  name: string;
  active: boolean;
  origin_ids: readonly string[];
  destination_ids: readonly string[];
  excluded_pair_keys: readonly string[];
  total_amount: number;
  supplier_id: string;
  effective_from: string;
  stages: readonly TemplateStage[];
  /** How many trips use this template. */
  snapshots: number;
}

export interface MileageSetup {
  readonly places: MileagePlace[];
  readonly templates: MileageTemplate[];
  readonly rates: {
    readonly id: string;
    readonly templateId: string;
    readonly employeeId: string;
    readonly stage: number;
    readonly amount: number;
    readonly from: string;
  }[];
  readonly overstay: {
    readonly id: string;
    readonly name: string;
    active: boolean;
    readonly rate: number | null;
    readonly basis: string;
  }[];
  readonly loadingWait: { readonly id: string; readonly name: string; readonly rate: number | null }[];
}

/**
 * The shares have to add up to 1, or the stages wouldn't add up to the template's total.
 */
const STAGES = [
  ['Departure', 0.5],
  ['Border', 0.3],
  ['Return', 0.2],
] as const;

export function seedMileageSetup(seed: Seed, suppliers: readonly Supplier[]): MileageSetup {
  // Corridors can have places in common, so the set keeps each name once, in the order of its
  // first appearance. The ids depend on that order. A corridor without a border adds only its two
  // ends.
  const names = [...new Set(CORRIDORS.flatMap(({ from, to, border }) => [from, to, ...(border ? [border] : [])]))];
  const places = names.map((name, at) => ({ id: seed.id('mileage place', at), name }));
  // Gives a list because templates hold lists of ids. Names are unique here, so a known name gives
  // one id and an unknown one an empty list.
  const idOf = (name: string) => places.filter((place) => place.name === name).map(({ id }) => id);
  return {
    places,
    templates: CORRIDORS.slice(0, 4).map(({ from, to, litres }, at): MileageTemplate => {
      // A corridor with 1,000 litres gives 500,000, split into stages of 250,000, 150,000 and
      // 100,000.
      const total = litres * 500;
      // The first three templates are used by 12, 9 and 6 trips, and the fourth by none.
      return {
        id: seed.id('mileage template', at),
        name: `${from} → ${to}`,
        active: true,
        origin_ids: idOf(from),
        destination_ids: idOf(to),
        excluded_pair_keys: [],
        total_amount: total,
        supplier_id: suppliers[0]?.id ?? '',
        effective_from: seed.daysAgo(200),
        stages: STAGES.map(([name, share]) => ({
          name,
          mode: 'fixed',
          value: total * share,
          requires_approval: false,
          geofence_label: null,
        })),
        snapshots: at < 3 ? 12 - at * 3 : 0,
      };
    }),
    rates: [],
    overstay: [],
    loadingWait: [],
  };
}
