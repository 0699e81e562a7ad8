import { codeToWords } from '@/core/text/codeToWords';

export type TyreLayout = 'truck_10' | 'trailer_super_single_6' | 'trailer_dual_12';

export interface TyrePosition {
  /** Unique across all layouts. */
  readonly id: string;
  /** 0 is the steer axle of a truck. */
  readonly axle: number;
  readonly side: 'left' | 'right';
  readonly end: 'front' | 'rear';
  readonly slot: 'single' | 'outer' | 'inner';
  readonly label: string;
}

/** The four wheels of an axle, from left to right. */
function dualAxle(axle: number, id: string, label: string): readonly TyrePosition[] {
  return (
    [
      ['LO', 'left', 'outer'],
      ['LI', 'left', 'inner'],
      ['RI', 'right', 'inner'],
      ['RO', 'right', 'outer'],
    ] as const
  ).map(([end, side, slot]) => ({
    id: `${id}-${end}`,
    axle,
    side,
    end: 'rear',
    slot,
    label: `${label} ${side} ${slot}`,
  }));
}

function singleAxle(axle: number, id: string, label: string): readonly TyrePosition[] {
  return (['left', 'right'] as const).map((side) => ({
    id: `${id}-${side === 'left' ? 'L' : 'R'}`,
    axle,
    side,
    end: axle === 0 ? 'front' : 'rear',
    slot: 'single',
    label: `${label} ${side}`,
  }));
}

const LAYOUTS: Readonly<Record<TyreLayout, readonly TyrePosition[]>> = {
  truck_10: [...singleAxle(0, 'F', 'Front'), ...dualAxle(1, 'R1', 'Rear 1'), ...dualAxle(2, 'R2', 'Rear 2')],
  trailer_super_single_6: [1, 2, 3].flatMap((axle) => singleAxle(axle, `A${axle}`, `Axle ${axle}`)),
  trailer_dual_12: [1, 2, 3].flatMap((axle) => dualAxle(axle, `A${axle}`, `Axle ${axle}`)),
};

const ALL_POSITIONS = Object.values(LAYOUTS).flat();

/** Other spellings for the positions of the front wheels, without spaces. */
const ALIASES: Readonly<Record<string, string>> = {
  FL: 'F-L',
  FR: 'F-R',
  STEER_L: 'F-L',
  STEER_R: 'F-R',
  STEERL: 'F-L',
  STEERR: 'F-R',
  FRONTLEFT: 'F-L',
  FRONTRIGHT: 'F-R',
};

export function tyreLayout(layout: TyreLayout): readonly TyrePosition[] {
  return LAYOUTS[layout];
}

export function defaultTyreLayout(vehicleKind: string): TyreLayout {
  return vehicleKind === 'truck' ? 'truck_10' : 'trailer_super_single_6';
}

/** Returns the same id for all spellings of a position. An unknown position is returned in capitals. */
export function canonicalTyrePosition(text: string): string {
  const written = text.toUpperCase().replace(/\s+/g, '');
  return ALIASES[written] ?? ALIASES[written.replaceAll('-', '_')] ?? written;
}

export function positionsMatch(a: string, b: string): boolean {
  return canonicalTyrePosition(a) === canonicalTyrePosition(b);
}

/** For example "Front left (F-L)". */
export function positionDisplayLabel(text: string): string {
  const id = canonicalTyrePosition(text);
  const position = ALL_POSITIONS.find((known) => known.id === id);
  return position ? `${position.label} (${id})` : id || text;
}

/** Works out a vehicle's layout from the positions of its tyres; null if they don't tell. */
export function inferTyreLayout(positions: Iterable<string>): TyreLayout | null {
  const ids = [...positions].map(canonicalTyrePosition);
  if (ids.some((id) => /^(F|R1|R2)-/.test(id))) return 'truck_10';
  if (ids.some((id) => /^A\d-(LO|LI|RI|RO)$/.test(id))) return 'trailer_dual_12';
  return ids.some((id) => /^A\d-[LR]$/.test(id)) ? 'trailer_super_single_6' : null;
}

export function tyreLayoutLabel(layout: TyreLayout): string {
  return codeToWords(layout);
}
