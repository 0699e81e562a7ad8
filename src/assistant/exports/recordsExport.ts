import { joinFilled } from '@/core/json/recordFields';

import type { ActionOptions, AssistantActionResult } from '../actions/actionResult';
import type { RecordsAnswer, RowsBehind } from '../answers/records/recordsAnswer';
import { refusalFor, tellerFor } from '../answers/records/whoMayHear';
import type { AskedRecords } from '../requests/assistantAction';
import { exportRow, FORMAT_WORDS, willDo, wontDo } from './exportRow';
import { holdingFiles } from './heldFiles';
import { exportAssistantDataSnapshot } from './moduleExports';

const SIGN_IN = 'Tafadhali ingia tena ili ku-export.';

/** Where the chat sums up, a file has the rows. */
const rowsAsked = (asked: AskedRecords, { userId }: ActionOptions): AskedRecords => ({
  ...asked,
  says: [...new Set([...asked.says, 'file' as const])],
  asker: userId,
});

/** "Wanadaiwa ngapi kwa jumla, PDF pia": the file doesn't keep the answer waiting. */
function sumsAsked({ says }: AskedRecords, { sums = [] }: RecordsAnswer): string {
  const [sum, ...more] = sums;
  return sum && ['count', 'amount'].some((said) => says.includes(said)) ? [`Jumla: ${sum}`, ...more].join('\n') : '';
}

const listsNamed = (lists: readonly Pick<RowsBehind, 'title' | 'rows'>[]) =>
  lists.map(({ title, rows }) => `${title} — ${rows.length} mstari`).join(', na ');

/** The rows behind an answer, all of them and nothing else. */
export const recordsExport = exportRow<'export_records'>({
  signIn: SIGN_IN,
  refusal: ({ about }, options) => refusalFor(about, options),
  async preview({ about, format, ...asked }, token, options) {
    const answer = await tellerFor(about, options)(token, rowsAsked(asked, options));
    const { behind, beside = [], message } = answer;
    return behind
      ? willDo(`Nita-export ${listsNamed([behind, ...beside])} (${FORMAT_WORDS[format]}).`, sumsAsked(asked, answer))
      : wontDo(message);
  },
  async run({ about, format, ...asked }, token, options): Promise<AssistantActionResult> {
    const answer = await tellerFor(about, options)(token, rowsAsked(asked, options));
    const { behind, beside = [], message, told, shown } = answer;
    if (!behind) return { message };
    const others = beside.map((list) => ({ ...list, fetchedAt: '' }));
    const list = { ...behind, fetchedAt: '', beside: others };
    const { result, files } = await holdingFiles(options, () => exportAssistantDataSnapshot(list, format));
    return {
      ...result,
      files,
      message: joinFilled([result.message, sumsAsked(asked, answer)], '\n'),
      told,
      shown,
    };
  },
});

/** What was answered last, as it was read. */
export const shownExport = exportRow<'export_shown'>({
  signIn: SIGN_IN,
  async preview({ format }, _token, { shown }) {
    if (!shown) return wontDo('Hakuna orodha ya kutuma.');
    return willDo(`Nita-export ${listsNamed([shown, ...(shown.beside ?? [])])} (${FORMAT_WORDS[format]}).`);
  },
  run: async ({ format }, _token, { shown }) =>
    shown ? exportAssistantDataSnapshot(shown, format) : { message: 'Hakuna orodha ya kutuma.' },
});
