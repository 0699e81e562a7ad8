/*
 * Exports the rows of an answer in one of two ways: by asking the record question again and taking
 * the rows behind it, or by taking rows that the options already carry. Both hand a snapshot to
 * exportAssistantDataSnapshot, which makes the file and words the reply.
 */
import { findRecordQuestionHandler, recordPermissionMessage } from '../answers/records/recordPermissions';
import {
  buildActionPreview,
  buildRefusedPreview,
  createExportHandler,
  REPORT_FORMAT_LABELS,
} from './createExportHandler';
import { exportAssistantDataSnapshot } from './moduleExports';

const SIGN_IN = 'Tafadhali ingia tena ili ku-export.';

/** Exports all rows that an answer is based on. */
export const recordsExportHandler = createExportHandler<'export_records'>({
  signIn: SIGN_IN,
  refusal: ({ about }, options) => recordPermissionMessage(about, options),
  async preview({ about, format, ...asked }, token, options) {
    // The whole question is answered just to learn the title and the number of rows. Its message
    // is used only when no rows stand behind it, as the reason for the refusal.
    const { behind, message } = await findRecordQuestionHandler(about, options)(token, {
      ...asked,
      asker: options.userId,
    });
    return behind
      ? buildActionPreview(
          `Nita-export ${behind.title} — ${behind.rows.length} mstari (${REPORT_FORMAT_LABELS[format]}).`,
        )
      : buildRefusedPreview(message);
  },
  async run({ about, format, ...asked }, token, options) {
    const { behind, message } = await findRecordQuestionHandler(about, options)(token, {
      ...asked,
      asker: options.userId,
    });
    // The export doesn't read fetchedAt, so its value has no effect on the file.
    return behind ? exportAssistantDataSnapshot({ ...behind, fetchedAt: '' }, format) : { message };
  },
});

/** Exports the rows of the last answer without loading them again. */
export const shownRowsExportHandler = createExportHandler<'export_shown'>({
  signIn: SIGN_IN,
  async preview({ format }, _token, { shown }) {
    if (!shown) return buildRefusedPreview('Hakuna orodha ya kutuma.');
    return buildActionPreview(
      `Nita-export ${shown.title} — ${shown.rows.length} mstari (${REPORT_FORMAT_LABELS[format]}).`,
    );
  },
  // Checks for rows again, because the run gets its own options and can't rely on the preview.
  run: async ({ format }, _token, { shown }) =>
    shown ? exportAssistantDataSnapshot(shown, format) : { message: 'Hakuna orodha ya kutuma.' },
});
