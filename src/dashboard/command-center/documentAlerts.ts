import { businessDay } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import { commandCenterOpenTarget, type OperationsOpenTarget } from '@/navigation/opening/openTargets';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import type { DocumentExpiryRow, UnreadableDocumentDate } from '@/records/command-center/payload';
import { shown } from './cardTexts';

const DAY_MS = 86_400_000;
const SOON_DAYS = 30;
/** From most to least urgent. */
const REASONS = ['expired', 'status_inconsistency', 'expiring', 'unreadable'];

/** Days until the document expires; negative if it has expired. Null if the date can't be read. */
export function documentDays({ daysRemaining, expiredDate }: DocumentExpiryRow): number | null {
  if (typeof daysRemaining === 'number') return daysRemaining;
  const days = Math.round((parseTime(readIsoDay(expiredDate)) - parseTime(businessDay())) / DAY_MS);
  return Number.isFinite(days) ? days : null;
}

export function documentReason(row: DocumentExpiryRow): string {
  switch (row.reason) {
    case 'expired':
      return 'Expired';
    case 'expiring':
      return 'Expiring soon';
    case 'unreadable':
      return 'Unreadable date';
    case 'status_inconsistency':
      return `Recorded status ${shown(row.status)} does not match the date`;
    default:
      return reasonFromDate(row);
  }
}

function reasonFromDate(row: DocumentExpiryRow): string {
  const days = documentDays(row);
  const status = row.status?.toLowerCase();
  const isOver = days !== null && days < 0;
  if (status === 'expired' && days !== null && days > 0) return 'Recorded status expired, date is still ahead';
  if (status && status !== 'expired' && isOver) return `Recorded status ${row.status}, date is overdue`;
  if (status === 'expired' || isOver) return 'Expired';
  if (days !== null) return days <= SOON_DAYS ? 'Expiring soon' : 'Not expiring soon';
  return row.expiredDate ? 'Date could not be read' : 'Expiry date was not returned';
}

/** Merges the two lists without duplicates, the most urgent documents first. */
export function documentCards(
  expiring: readonly DocumentExpiryRow[] = [],
  unreadable: readonly UnreadableDocumentDate[] = [],
): readonly DocumentExpiryRow[] {
  const rows = [
    ...expiring,
    ...unreadable.map(({ rawDate, ...row }) => {
      return { ...row, expiredDate: rawDate, daysRemaining: null, reason: 'unreadable' };
    }),
  ];
  const papers = new Map<string, DocumentExpiryRow>();
  for (const row of rows) {
    const key = row.documentId || [row.plate, row.expiredDate, row.documentName].join('|');
    if (!papers.has(key)) papers.set(key, row);
  }
  return [...papers.values()].sort((a, b) => rank(a) - rank(b));
}

function rank({ reason = '' }: DocumentExpiryRow): number {
  return REASONS.includes(reason) ? REASONS.indexOf(reason) : REASONS.length;
}

/** Opens the truck or trailer documents, with a filter that shows this document. */
export function documentTarget(row: DocumentExpiryRow): OperationsOpenTarget {
  const { assetKind, plate, documentId } = row;
  const kind = assetKind === 'trailer' ? 'trailerDocument' : 'truckDocument';
  return commandCenterOpenTarget({ kind, plate, documentId, documentFilter: listOf(row) });
}

/** Alerts open the list of expiring documents. If the document isn't in that list, this chooses one that has it. */
export function withMatchingDocumentFilter(
  target: OperationsOpenTarget,
  documents: readonly DocumentExpiryRow[],
): OperationsOpenTarget {
  const { openItemId, openTruckDocumentFilter } = target;
  const paper = documents.find(({ documentId }) => documentId && documentId === openItemId);
  return paper && openTruckDocumentFilter === 'expiring'
    ? { ...target, openTruckDocumentFilter: listOf(paper) }
    : target;
}

function listOf(paper: DocumentExpiryRow): TruckDocumentFilter {
  const days = documentDays(paper);
  if (paper.status?.toLowerCase() === 'expired' || (days !== null && days < 0)) return 'expired';
  return days !== null && days <= SOON_DAYS ? 'expiring' : 'all';
}
