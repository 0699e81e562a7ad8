import { businessDay } from '@/core/time/businessTime';
import { leadingDay } from '@/core/time/leadingDay';
import { commandCenterOpenTarget, type OperationsOpenTarget } from '@/navigation/opening/openTargets';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import type { DocumentExpiryRow, UnreadableDocumentDate } from '@/records/command-center/payload';
import { shown } from './cardTexts';

const DAY_MS = 86_400_000;
const SOON_DAYS = 30;
/** In the order of their urgency. */
const REASONS = ['expired', 'status_inconsistency', 'expiring', 'unreadable'];

/** Until it expires, negative once it has; null for a date that can't be read. */
export function documentDays({ daysRemaining, expiredDate }: DocumentExpiryRow): number | null {
  if (typeof daysRemaining === 'number') return daysRemaining;
  const days = Math.round((Date.parse(leadingDay(expiredDate)) - Date.parse(businessDay())) / DAY_MS);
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
  if (days !== null) return days <= SOON_DAYS ? 'Expiring soon' : 'Not due soon';
  return row.expiredDate ? 'Date could not be read' : 'Expiry date was not returned';
}

/** Both lists of the document as one, each paper once, the most urgent first. */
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

/** The module of the paper's truck or trailer, with the paper in view. */
export function documentTarget({ assetKind, plate, documentId }: DocumentExpiryRow): OperationsOpenTarget {
  const kind = assetKind === 'trailer' ? 'trailerDocument' : 'truckDocument';
  return commandCenterOpenTarget({ kind, plate, documentId });
}

/** Rows lead to the papers that expire soon. One that stands otherwise is not among them: then its own list opens. */
export function withListOfPaper(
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
