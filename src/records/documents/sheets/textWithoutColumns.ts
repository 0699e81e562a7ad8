const QUOTED = /"[^"]*"/g;
/** "3,900,000": these commas are the amount's own. */
const GROUPED = /(?<![\d.,])\d{1,3}(?:,\d{3})+(?!\d)/g;
/** Behind punctuation stands a blank or nothing, behind the border of a cell the next one. */
const BORDER = /[\t|]|[,;](?=\S)/;
const ANY_BORDER = /[\t|,;]/;
/** "*T 636 DEX*: parking 10k", as chats write in bold */
const BOLD = /(?<![\w*])\*(?=\S)([^*]*[^\s*])\*(?![\w*])/g;
/** Pages and tables that programs have saved as text */
const IS_MARKED_UP = /^\s*[<{]/;

/**
 * The lines of a note, a mail or a copied chat; null for a table, most of whose lines with figures have borders between
 * their cells.
 */
export function linesWithoutColumns(text: string): readonly string[] | null {
  if (IS_MARKED_UP.test(text)) return null;
  const lines = text
    .replace(/^\uFEFF/, '')
    .replace(BOLD, '$1')
    .split(/\r\n?|\n/);
  const bare = lines.flatMap((line) => (/\d/.test(line) ? line.replace(QUOTED, '""') : []));
  const ungrouped = bare.map((line) => line.replace(GROUPED, '0'));
  // Where no amount has commas of its own, one with a blank behind it may be a border, too.
  const border = ungrouped.some((line, at) => line !== bare[at]) ? BORDER : ANY_BORDER;
  return ungrouped.filter((line) => border.test(line)).length * 2 < ungrouped.length ? lines : null;
}

/** Enough lines to tell what stands between the cells of all */
const MOST_READ = 10_000;

/** What stands between the cells of a table: the commas of its amounts don't count. */
export function borderIn(text: string): string {
  const bare = text.slice(0, MOST_READ).replace(QUOTED, '').replace(GROUPED, '0');
  const counts = [',', '|', ';', '\t'].map((border) => ({ border, count: bare.split(border).length }));
  return counts.reduce((most, each) => (each.count >= most.count ? each : most)).border;
}
