import { BEGINS } from './printedDays';

const LABELLED =
  /(\d(?:[+-]| ?[cd]r?\b\.?)?) (?![cd]r?\b)([a-z]{2,}(?: [a-z]{2,})?)[\s.:]*(?=[-+(]?\d[\d,.]*[-+)]?(?: ?[cd]r?\.?)?$)/i;

const FIGURE = String.raw`[-+(]?\d[\d,]*(?:\.\d\d?)?[-+)]?`;

const MARKED_BEFORE = new RegExp(
  String.raw`(?<!,\d{3}|\.\d\d) [cd]r\.? ${FIGURE}(?: (?:[cd]r\.? )?${FIGURE}(?: [cd]r\b\.?)?)*$`,
  'i',
);

/** In a column of its own it is no part of the narration. */
const MARKED_CELL = new RegExp(String.raw`(?<=\s{2})([cd]r)\.? (${FIGURE})(?=\s|$)`, 'gi');

/** "DR 600,000 1,500,000" is "600,000 DR 1,500,000". */
function withMarksBehind(line: string): string {
  return line.replace(MARKED_BEFORE, (tail) =>
    tail.replace(new RegExp(String.raw`([cd]r)\.? (${FIGURE})`, 'gi'), '$2 $1'),
  );
}

/**
 * "DR 600,000 BAL 1,500,000" and "600,000 DR Bal: 1,500,000" are "600,000 DR 1,500,000": what stands between the figures of
 * most lines names the balance, whatever it is called.
 */
export function withoutLabels(printed: readonly string[]): readonly string[] {
  const lines = printed.map((line) =>
    line
      .replace(MARKED_CELL, '$2 $1')
      .replace(/\s+/g, ' ')
      .trim()
      .replace(/(?<!\d )\b(dr|cr)\.? (\d[\d,.]*)(?= (?![cd]r?\b)[a-z]{2,} *[\d(+-][\d,.]*\W*$)/i, '$2 $1')
      .replace(/ (?:amt|amount|kiasi)\b[\s.:]*(?=[-+(]?\d)/i, ' '),
  );
  const labels = lines.flatMap((line) => LABELLED.exec(line)?.[2]?.toLowerCase() ?? []);
  const dated = lines.filter((line) => BEGINS.test(line)).length;
  const isLabel = (label: string) =>
    /^(?:bal(?:ance)?|salio)$/.test(label) ||
    (labels.length > 1 && labels.filter((each) => each === label).length * 2 > dated);
  return lines.map((line) =>
    withMarksBehind(
      line.replace(LABELLED, (all, figure: string, label: string) =>
        isLabel(label.toLowerCase()) ? `${figure} ` : all,
      ),
    ),
  );
}
