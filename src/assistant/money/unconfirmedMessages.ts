import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { findResendTime } from '@/core/http/unconfirmedSubmission';

/** What a yes does while an attempt to book the draft is unconfirmed. */
function explainYes(resendTime: string | undefined): { readonly sw: string; readonly en: string } {
  return resendTime
    ? {
        sw: `Ukiandika "ndio" sasa, nitaangalia tu kama kuna rekodi. Baada ya saa ${resendTime}, "ndio" itatuma tena ikiwa bado hakuna.`,
        en: `If you write "yes" now, I'll only check whether it was recorded. After ${resendTime}, "yes" sends it again if it wasn't.`,
      }
    : {
        sw: 'Andika "ndio" kutuma tena: haitarekodiwa mara mbili.',
        en: 'Write "yes" to send it again. It won\'t be recorded twice.',
      };
}

/** The time after which a yes sends the draft again. Undefined if it does so now. */
export function findDraftResendTime(id: string): string | undefined {
  return getUnconfirmedSubmissions()
    .flatMap((open) => (open.form.startsWith(id) && findResendTime(open)) || [])
    .at(-1);
}

/** For a draft whose answer was lost. `place` is the module where the user can look for the record. */
export function unconfirmedMessage(id: string, place: string): string {
  const { sw, en } = explainYes(findDraftResendTime(id));
  return `Hatuna uhakika kama imerekodiwa. ${sw} Au angalia kwanza kwenye ${place}.\n\nWe're not sure whether this was recorded. ${en}`;
}

/** Stands above a summary that is shown again. Empty if a yes sends the draft, as the summary says. */
export function unconfirmedSummaryNote(id: string, place: string): string {
  return findDraftResendTime(id) ? unconfirmedMessage(id, place) : '';
}

/** Refuses a change that would be booked in addition to the unconfirmed attempt. */
export function unconfirmedChangeMessage(id: string): string {
  const { sw, en } = explainYes(findDraftResendTime(id));
  return (
    `Huenda ulichotuma mwanzo kimesharekodiwa, kwa hiyo sijabadilisha kitu. ${sw} Kabla ya kuanza kingine, andika "ghairi".\n\n` +
    `What you sent first may already be recorded, so nothing was changed. ${en} To start another one, write "cancel" first.`
  );
}
