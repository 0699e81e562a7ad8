import { refusalFor, tellerFor } from '../answers/records/whoMayHear';
import { exportRow, FORMAT_WORDS, willDo, wontDo } from './exportRow';
import { exportAssistantDataSnapshot } from './moduleExports';

const SIGN_IN = 'Tafadhali ingia tena ili ku-export.';

/** Exports all rows that an answer is based on. */
export const recordsExport = exportRow<'export_records'>({
  signIn: SIGN_IN,
  refusal: ({ about }, options) => refusalFor(about, options),
  async preview({ about, format, ...asked }, token, options) {
    const { behind, message } = await tellerFor(about, options)(token, { ...asked, asker: options.userId });
    return behind
      ? willDo(`Nita-export ${behind.title} — ${behind.rows.length} mstari (${FORMAT_WORDS[format]}).`)
      : wontDo(message);
  },
  async run({ about, format, ...asked }, token, options) {
    const { behind, message } = await tellerFor(about, options)(token, { ...asked, asker: options.userId });
    return behind ? exportAssistantDataSnapshot({ ...behind, fetchedAt: '' }, format) : { message };
  },
});

/** Exports the rows of the last answer without loading them again. */
export const shownExport = exportRow<'export_shown'>({
  signIn: SIGN_IN,
  async preview({ format }, _token, { shown }) {
    if (!shown) return wontDo('Hakuna orodha ya kutuma.');
    return willDo(`Nita-export ${shown.title} — ${shown.rows.length} mstari (${FORMAT_WORDS[format]}).`);
  },
  run: async ({ format }, _token, { shown }) =>
    shown ? exportAssistantDataSnapshot(shown, format) : { message: 'Hakuna orodha ya kutuma.' },
});
