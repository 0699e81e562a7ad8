import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { levenshtein } from '../matching/editDistance';
import { normTruckPlate, truckPlateLabel } from './plates';

export interface PlateSuggestion {
  readonly truckId: string;
  readonly plate: string;
  readonly score: number;
  readonly reason: string;
}

export interface TruckPlateMatch<Truck extends JsonRecord = JsonRecord> {
  readonly truck: Truck | null;
  readonly exact: boolean;
  /** At most five, the most likely first. */
  readonly suggestions: readonly PlateSuggestion[];
}

const EXACT = 100;
const WORTH_SUGGESTING = 65;
const LIKELY = 70;
const MOST_SUGGESTIONS = 5;

/** From 0 to 100. */
export function plateSimilarityScore(a: unknown, b: unknown): number {
  return similarity(normTruckPlate(a), normTruckPlate(b));
}

function similarity(a: string, b: string): number {
  if (!a || !b) return 0;
  if (a === b) return EXACT;
  const edits = levenshtein(a, b);
  if (startAlike(a, b) && edits <= 2) return 92 - 4 * edits;
  if (a.includes(b) || b.includes(a)) return 75 + Math.min(a.length, b.length) / 2;
  return edits <= 3 ? Math.round((1 - edits / Math.max(a.length, b.length)) * 100) : 0;
}

function startAlike(a: string, b: string): boolean {
  return a.length >= 4 && b.length >= 4 && a.slice(0, 4) === b.slice(0, 4);
}

function typoReason(typed: string, plate: string, score: number): string {
  const edits = levenshtein(typed, plate);
  if (edits === 1) return 'herufi 1 inaweza kuwa makosa';
  if (edits === 2) return 'herufi 2 zinaweza kuwa makosa';
  if (startAlike(typed, plate)) return 'namba inafanana, herufi za mwisho tofauti';
  return score >= 95 ? 'mechi karibu sana' : 'mechi ya karibu';
}

export function truckRowPlate(row: JsonRecord): string {
  return truckPlateLabel(row) || normTruckPlate(row.id);
}

/** Finds the truck for a typed plate. If it isn't `exact`, ask the user first. */
export function matchTruckByPlate<Truck extends JsonRecord>(
  rows: readonly Truck[],
  typed: string,
): TruckPlateMatch<Truck> {
  const wanted = normTruckPlate(typed);
  const near: PlateSuggestion[] = [];
  let best: Truck | null = null;
  let bestScore = 0;

  for (const row of rows) {
    const plate = truckRowPlate(row);
    const normalPlate = normTruckPlate(plate);
    const score = similarity(wanted, normalPlate);
    const truckId = fieldText(row.id);
    if (score === EXACT) {
      const others = topSuggestions(near).filter((suggestion) => suggestion.truckId !== truckId);
      return { truck: row, exact: true, suggestions: others };
    }
    if (score >= WORTH_SUGGESTING) {
      near.push({ truckId, plate, score, reason: typoReason(wanted, normalPlate, score) });
    }
    if (score > bestScore) {
      best = row;
      bestScore = score;
    }
  }
  return { truck: bestScore >= LIKELY ? best : null, exact: false, suggestions: topSuggestions(near) };
}

function topSuggestions(near: readonly PlateSuggestion[]): readonly PlateSuggestion[] {
  return [...near].sort((a, b) => b.score - a.score).slice(0, MOST_SUGGESTIONS);
}

export function formatTypoAlert(typed: string, suggestions: readonly PlateSuggestion[]): string {
  const [first, ...others] = suggestions;
  if (!first) return '';
  const lines = [`⚠ Lori "${typed}" haipo — labda ulimaanisha:`, `• ${first.plate} (${first.reason})`];
  if (others.length > 0) {
    lines.push('', 'Chaguo nyingine:', ...others.slice(0, 3).map(({ plate, reason }) => `• ${plate} — ${reason}`));
  }
  lines.push('', `Jibu ndio kutumia ${first.plate}, au andika namba sahihi ya lori.`);
  return lines.join('\n');
}

export function truckMatchHints(rows: readonly JsonRecord[], limit = 8): string {
  return rows.slice(0, limit).map(truckRowPlate).filter(Boolean).join(', ');
}
