/** Names of the tabs in the reply after the assistant has opened one. */
const TAB_NAMES: Readonly<Record<string, string>> = {
  Dashboard: 'Dashibodi',
  Modules: 'Menu',
  Trips: 'Trips',
  Trucks: 'Trucks',
  Tracking: 'Track',
  Profile: 'Profile',
};

/**
 * A tab that has no entry in the table is named as given: "Tracking" is shown as "Track", but
 * "Reports" would stay "Reports".
 */
export function friendlyNavigateTab(tab: string): string {
  return `Sawa — nimefungua ${TAB_NAMES[tab] ?? tab}. Unaweza kuendelea huko, au niulize chochote kingine.`;
}

/**
 * The extra lines stand between the opening and the closing sentence, each on its own line;
 * without them the reply has two lines.
 */
export function friendlyNavigateModule(title: string, lines: readonly string[] = []): string {
  return [`Sawa — nimefungua ${title}.`, ...lines, 'Niulize tena ikiwa unahitaji msaada zaidi.'].join('\n');
}

export function friendlyServerUnavailable(): string {
  return [
    'Samahani — assistant haipatikani kwa muda. Jaribu tena baada ya dakika chache.',
    'Unaweza pia kufungua modules moja kwa moja kutoka Menu.',
  ].join('\n');
}

/**
 * Ends with a sample question, so that the user can go on without the summary.
 */
export function friendlyBriefUnavailable(): string {
  return [
    'Samahani — muhtasari wa leo haujapatikana kwa sasa. Jaribu tena baada ya muda mfupi.',
    'Unaweza kuuliza swali moja kwa moja — mfano "Kuna invoice ngapi hazijalipwa?"',
  ].join('\n');
}

export function friendlyAskUnavailable(): string {
  return 'Samahani — sikuweza kuunganisha na data ya live. Jaribu tena, au uliza "Muhtasari wa mfumo".';
}
