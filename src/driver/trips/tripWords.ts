import type { DriverLang } from '@/core/language/driverTexts';

/** Picks the text for the driver; the Swahili one comes first. */
export type DriverText = (sw: string, en: string) => string;

/** When what is shown was read; null when it never was. */
export function formatStaleClock(time: number | null | undefined, lang: DriverLang): string | null {
  if (!time || !Number.isFinite(new Date(time).getTime())) return null;
  const moment = new Date(time).toLocaleString(lang === 'en' ? 'en-GB' : 'sw-TZ');
  return `${lang === 'en' ? 'Last updated' : 'Ilisasishwa mwisho'} ${moment}`;
}

/** How far a trip or a leg is. */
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

/** The home's own words, the same in both languages. */
export function homeStageLabel(status: string): string {
  switch (status.toLowerCase()) {
    case 'open':
      return 'Active';
    case 'closed':
      return 'Completed';
    case 'not_complete':
      return 'Cancelled';
    default:
      return 'Planned';
  }
}
