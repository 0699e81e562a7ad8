import { compareTexts } from '@/core/text/compareTexts';

import {
  buildGpsTarget,
  buildTripTarget,
  type OperationsOpenTarget,
  operationsOpenTarget,
} from '@/navigation/opening/openTargets';
import type { CommandCenterPayload, SmartAlert } from '@/records/command-center/payload';

export type AttentionCategory = 'critical' | 'action' | 'information';

/** An alert that a manager should look at. */
export interface AttentionItem {
  readonly id: string;
  readonly category: AttentionCategory;
  readonly kind: string;
  readonly plate: string;
  readonly title: string;
  readonly detail: string;
  readonly tripId: string | null;
  readonly documentId: string | null;
  readonly assetKind: 'truck' | 'trailer' | null;
}

const RANK: Readonly<Record<AttentionCategory, number>> = { critical: 0, action: 1, information: 2 };
const ACTION_KINDS = ['night_driving', 'gps_offline', 'overdue_trip', 'long_stop'];
const KINDS_AT_GPS = ['overspeed', 'night_driving', 'gps_offline', 'long_stop'];

/** Speeding, night driving and the server's alerts in one list, the most serious first. */
export function attentionRows(document: CommandCenterPayload | null): readonly AttentionItem[] {
  const { activeOverspeed = [], activeNight = [] } = document?.speedMonitor ?? {};
  const speedText = (speed: number | null | undefined, missing: string) =>
    typeof speed === 'number' ? `${speed} km/h` : missing;
  return buildAttention([
    ...activeOverspeed.map(({ plate = '', startedAt = '', speedKmh }) => ({
      id: `overspeed|${plate}|${startedAt}`,
      kind: 'overspeed',
      severity: 'critical',
      plate,
      title: `${plate} overspeed`.trim(),
      detail: speedText(speedKmh, 'Speed was not stored'),
    })),
    ...activeNight.map(({ plate = '', startedAt = '', speedKmh }) => ({
      id: `night|${plate}|${startedAt}`,
      kind: 'night_driving',
      severity: 'warning',
      plate,
      title: `${plate} night driving`.trim(),
      detail: speedText(speedKmh, 'Night driving'),
    })),
    ...(document?.smartAlerts ?? []),
  ]);
}

/** Of several alerts about the same thing, only the first stays. */
export function buildAttention(rows: readonly SmartAlert[]): readonly AttentionItem[] {
  const items = new Map<string, AttentionItem>();
  for (const row of rows) {
    const { plate = '', tripId = '', documentId = '', assetKind } = row;
    const kind = row.kind || 'alert';
    const key = [kind, plate.toUpperCase(), tripId, documentId].join('|');
    if (items.has(key)) continue;
    items.set(key, {
      id: row.id || key,
      category: attentionCategory(row),
      kind,
      plate,
      title: row.title || plate || 'Attention item',
      detail: row.detail || 'Details were not stored',
      tripId: tripId || null,
      documentId: documentId || null,
      assetKind: assetKind === 'truck' || assetKind === 'trailer' ? assetKind : null,
    });
  }
  return [...items.values()].sort((a, b) => RANK[a.category] - RANK[b.category] || compareTexts(a.title, b.title));
}

export function attentionCategory(row: Pick<SmartAlert, 'kind' | 'severity'>): AttentionCategory {
  const kind = row.kind?.toLowerCase() ?? '';
  const severity = row.severity?.toLowerCase();
  if (kind === 'overspeed' || kind === 'expired' || severity === 'critical') return 'critical';
  return ACTION_KINDS.includes(kind) || severity === 'warning' ? 'action' : 'information';
}

export function attentionTarget(item: AttentionItem): OperationsOpenTarget {
  const { kind, plate, tripId, documentId } = item;
  if (documentId !== null || kind === 'document') {
    return operationsOpenTarget({ ...item, kind: 'smartAlert', alertKind: 'document' });
  }
  return tripId === null || KINDS_AT_GPS.includes(kind) ? buildGpsTarget(plate) : buildTripTarget(plate, tripId);
}

export function briefingValue(value: unknown): string {
  return typeof value === 'number' && Number.isFinite(value) ? String(value) : 'Not available';
}
