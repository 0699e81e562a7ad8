import type { DriverLang, DriverText } from '@/core/language/driverTexts';

/** Says when the shown data was loaded. Null if it never was. */
export function formatStaleClock(time: number | null | undefined, lang: DriverLang): string | null {
  if (!time || !Number.isFinite(new Date(time).getTime())) return null;
  const moment = new Date(time).toLocaleString(lang === 'en' ? 'en-GB' : 'sw-TZ');
  return `${lang === 'en' ? 'Last updated' : 'Ilisasishwa mwisho'} ${moment}`;
}

/** Heading for the papers of a trip. `name` comes from `tripName`, and is empty if unknown. */
export function formatTripTitle(name: string, t: DriverText): string {
  return name ? `${t('Safari', 'Trip')} ${name}` : t('Safari iliyopita', 'An earlier trip');
}

export function formatTruckAndTrip(plate: string, tripNumber: string, t: DriverText): string {
  return `${t('Lori', 'Truck')} ${plate || '—'} · ${t('Safari', 'Trip')} ${tripNumber || t('hakuna', 'No active trip')}`;
}

export function stageLabel(status: string, t: DriverText): string {
  switch (status.toLowerCase()) {
    case 'open':
      return t('Inaendelea', 'In progress');
    case 'closed':
      return t('Imekamilika', 'Completed');
    case 'not_complete':
      return t('Imesitishwa', 'Cancelled');
    case 'not_started':
      return t('Haijaanza', 'Not started');
    case '':
      return t('Haijulikani', 'Unknown');
    default:
      return status;
  }
}

/** The home screen says "Active" and "Planned" in English, the other pages "In progress" and "Not started". */
export function homeRouteStatusLabel(status: string, t: DriverText): string {
  switch (status.toLowerCase()) {
    case 'open':
      return t('Inaendelea', 'Active');
    case 'closed':
      return t('Imekamilika', 'Completed');
    case 'not_complete':
      return t('Imesitishwa', 'Cancelled');
    default:
      return t('Haijaanza', 'Planned');
  }
}
