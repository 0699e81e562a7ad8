/*
 * Follows a server reply through reading, correcting and printing, and checks when a delivery note
 * lacks the company it needs.
 */
import { brandingIssueBlocked, mergedReport, readRouteReport, routeReportFileBase } from './routeReport';
import { buildRouteReportHtml } from './routeReportHtml';

/**
 * The values are awkward on purpose: markup in a name, a number where text is expected, and a day
 * that isn't a record.
 */
const REPLY = {
  header: { company: 'Mfano Cargo Ltd', consignee: 'Beta <b>', quantity: 28 },
  driverName: 'Asha',
  daily: [{ date: '2026-03-05', activity: 'Loaded', hoursLabel: '6 h', daysLabel: '0.25 d' }, 'broken'],
  gaps: ['No position at night.'],
  unit: 'hours',
};

it('a delivery note carries what was corrected on it, with every value as text', () => {
  // The driver's name is trimmed and replaced. The blank quantity is ignored, so the stored 28
  // stays.
  const report = mergedReport(readRouteReport(REPLY), { driverName: ' Juma ', quantity: ' ' });
  const page = buildRouteReportHtml(report, 'Delivery Note');
  expect(page).toContain('Beta &lt;b&gt;');
  expect(page).toContain('Juma');
  expect(page).not.toContain('Asha');
  expect(page).toContain('Quantity received');
  expect(page).toContain('6 h');
  // Customers get a report in hours, without the internal section.
  expect(page).not.toContain('0.25 d');
  expect(page).not.toContain('Internal monitoring');
  expect(routeReportFileBase(report, 'delivery_note', '58')).toBe('Mfano-Cargo-Ltd-delivery_note-58');
});

it('no delivery note leaves without a company', () => {
  expect(brandingIssueBlocked(readRouteReport(REPLY))).toBeNull();
  expect(brandingIssueBlocked(readRouteReport({ header: { company: ' ' } }))).toContain('is not assigned');
});
