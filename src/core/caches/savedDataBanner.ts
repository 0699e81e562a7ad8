import { formatShortDateTime } from '@/core/time/businessTime';

/** The text, in both languages, above saved data that a screen shows because the connection is unstable. */
export function lastGoodDataUnstableBanner(savedAt: number | string): string {
  const time = formatShortDateTime(new Date(savedAt));
  return [
    'Showing last saved data. Connection unstable.',
    `Saved at: ${time}`,
    '',
    'Unaonyesha data ya mwisho iliyohifadhiwa. Muunganisho si thabiti.',
    `Imehifadhiwa: ${time}`,
    '',
    'Pull down to refresh when the connection improves.',
    '',
    'Vuta chini kusasisha muunganisho ukitulia.',
  ].join('\n');
}

/** Each screen has its own name for this text, so that one screen can get a different text later. */
export {
  lastGoodDataUnstableBanner as offlineDashboardHint,
  lastGoodDataUnstableBanner as offlineModuleListHint,
  lastGoodDataUnstableBanner as offlineOwnersPickerHint,
  lastGoodDataUnstableBanner as offlineReportHint,
  lastGoodDataUnstableBanner as offlineTripsScreenHint,
};
