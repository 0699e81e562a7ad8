import { readableMoment } from '@/core/time/businessTime';

/** What a screen says, in both languages, while it shows saved data because the connection is unstable. */
export function lastGoodDataUnstableBanner(savedAt: number | string): string {
  const time = readableMoment(new Date(savedAt));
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

/** One name for each screen that shows it, so that one of them can get its own words. */
export {
  lastGoodDataUnstableBanner as offlineDashboardHint,
  lastGoodDataUnstableBanner as offlineModuleListHint,
  lastGoodDataUnstableBanner as offlineOwnersPickerHint,
  lastGoodDataUnstableBanner as offlineReportHint,
  lastGoodDataUnstableBanner as offlineTripsScreenHint,
};
