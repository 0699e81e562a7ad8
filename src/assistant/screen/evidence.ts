import { isJsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, joinFilled } from '@/core/json/recordFields';
import { type OperationsOpenTarget, operationsOpenTarget } from '@/navigation/opening/openTargets';

/** Kinds of records that a reply can link to. A link is a mark in the text: "[[evidence:trip:8812:Trip 8812]]". */
const KINDS = ['trip', 'truck', 'gps', 'document', 'invoice'] as const;
type EvidenceKind = (typeof KINDS)[number];

export interface EvidenceLink {
  readonly kind: EvidenceKind;
  readonly id: string;
  readonly label: string;
}

const MARK = new RegExp(`\\[\\[evidence:(${KINDS.join('|')}):([^:\\]]+):([^\\]]+)\\]\\]`, 'g');
const MOST_MARKS = 5;

/** Creates the mark for a link. Empty if the id or the label doesn't allow one. */
export function evidenceMark(kind: string, id: string, label: string): string {
  const [known, named] = [id.trim(), label.replace(/[[\]:]/g, ' ').trim()];
  return known && named && !/[[\]:]/.test(known) ? `\n[[evidence:${kind}:${known}:${named}]]` : '';
}

/**
 * Creates links for the first rows of an answer. Labels contain the text of `nameFields`, because users don't know the
 * ids.
 */
export function evidenceFromRows(
  rows: unknown,
  kind: string,
  idField: string,
  labelPrefix: string,
  nameFields: readonly string[] = [],
): string {
  const met = new Set<string>();
  const marks: string[] = [];
  const names = fieldList(...nameFields);
  for (const row of Array.isArray(rows) ? rows : []) {
    const id = isJsonRecord(row) ? String(row[idField] ?? '').trim() : '';
    if (!id || met.has(id)) continue;
    met.add(id);
    const name = isJsonRecord(row) ? joinFilled(fieldTexts(row, names), ' ') : '';
    const mark = evidenceMark(kind, id, `${labelPrefix} ${name || id}`);
    if (mark) marks.push(mark);
    if (marks.length === MOST_MARKS) break;
  }
  return marks.join('');
}

export function splitAssistantEvidence(text: string): {
  readonly display: string;
  readonly links: readonly EvidenceLink[];
} {
  const links = [...text.matchAll(MARK)].flatMap(([, found, id = '', label = '']) => {
    const kind = KINDS.find((each) => each === found);
    return kind ? { kind, id, label } : [];
  });
  return {
    display: text
      .replace(MARK, '')
      .replace(/\n{3,}/g, '\n\n')
      .trim(),
    links,
  };
}

export function evidenceTarget({ kind, id }: Pick<EvidenceLink, 'kind' | 'id'>): OperationsOpenTarget {
  switch (kind) {
    case 'invoice':
      return { openModuleId: 'invoices', openSearchQuery: '' };
    case 'document':
      return operationsOpenTarget({ kind: 'smartAlert', alertKind: 'document', documentId: id });
    case 'trip':
      return operationsOpenTarget({ kind: 'trip', tripId: id });
    default:
      return operationsOpenTarget({ kind: 'availableTruck', plate: id });
  }
}
