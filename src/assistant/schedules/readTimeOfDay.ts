import { readNumberWord } from '@/core/money/numberWords';
import { phrasePattern } from '../language/phrases';

export interface TimeOfDay {
  readonly hour: number;
  readonly minute: number;
  /** The words in the text that name the time. */
  readonly said: string;
}

/**
 * For each part of the day: the default hour for reports, and which of its hours are at night. Swahili counts hours
 * from 6 o'clock.
 */
const PARTS: Readonly<Record<string, { readonly usual: number; readonly isNight: (hour: number) => boolean }>> = {
  alfajiri: { usual: 5, isNight: () => true },
  asubuhi: { usual: 8, isNight: (hour) => hour > 9 },
  morning: { usual: 8, isNight: (hour) => hour > 9 },
  mchana: { usual: 13, isNight: () => false },
  afternoon: { usual: 15, isNight: () => false },
  jioni: { usual: 17, isNight: (hour) => hour < 9 },
  evening: { usual: 18, isNight: (hour) => hour < 9 },
  usiku: { usual: 20, isNight: () => true },
  night: { usual: 20, isNight: () => true },
};
const PART = phrasePattern(Object.keys(PARTS).join(','));
const NUMBER = phrasePattern(
  'kumi na moja, kumi na mbili, moja, mbili, tatu, nne, tano, sita, saba, nane, tisa, kumi, one, two, three, four, five',
);
const SAA = new RegExp(
  `\\b(?:(${PART})\\s+)?saa\\s+(\\d{1,2}|${NUMBER})\\b(?:\\s*[:.]\\s*([0-5]\\d)|\\s+(na|kasoro)\\s+(nusu|robo))?(?:\\s+(?:ya\\s+|za\\s+)?(${PART})\\b)?`,
  'i',
);
const CLOCK_12 = /\b(?:at\s+|saa\s+)?(\d{1,2})\s*(?::?([0-5]\d))?\s*([ap])\.?m\b\.?/i;
const CLOCK_24 = /\b(?:at\s+|saa\s+)?([01]?\d|2[0-3]):([0-5]\d)\b/i;
const AT = /\bat\s+([01]?\d|2[0-3])\b(?!\s*[/%])/i;
const IN_PART = new RegExp(`\\b(?:in the\\s+|at\\s+)?(${PART})\\b`, 'i');

function hourOf(said: string): number {
  if (/\d/.test(said)) return Number(said);
  return said.split(/\s+na\s+/i).reduce((sum, word) => {
    const number = readNumberWord(word);
    return sum + (number?.kind === 'number' ? number.value : 0);
  }, 0);
}

/** "Saa 4" (the fourth hour) is 10:00, unless the text says that it means the evening or the night. */
function swahiliClock(text: string): TimeOfDay | null {
  const [said, early = '', hours, minutes, joiner = '', share = '', part = early] = SAA.exec(text) ?? [];
  if (!said || hours === undefined) return null;
  const counted = hourOf(hours);
  if (counted > 23) return null;
  const apart = /nusu/i.test(share) ? 30 : /robo/i.test(share) ? 15 : 0;
  const minute = Number(minutes ?? 0) + (/kasoro/i.test(joiner) ? -apart : apart);
  // "Saa 9 asubuhi" means 9 in the morning, because the ninth hour is in the afternoon.
  const isMorning = /^(?:asubuhi|morning)$/i.test(part) && counted > 6 && counted < 10;
  const isNight = PARTS[part.toLowerCase()]?.isNight(counted % 12) ?? false;
  const hour = counted > 12 || isMorning ? counted : (counted % 12) + (isNight ? 18 : 6);
  const total = hour * 60 + minute;
  return { hour: Math.floor(total / 60) % 24, minute: total % 60, said };
}

/** Finds a time of day in a text. Returns null if there is none. */
export function readTimeOfDay(text: string): TimeOfDay | null {
  const [twelve, hours, minutes = '0', half = ''] = CLOCK_12.exec(text) ?? [];
  if (twelve) return { hour: (Number(hours) % 12) + (/p/i.test(half) ? 12 : 0), minute: Number(minutes), said: twelve };
  const swahili = swahiliClock(text);
  if (swahili) return swahili;
  const [said, hour, minute = '0'] = CLOCK_24.exec(text) ?? AT.exec(text) ?? [];
  if (said) return { hour: Number(hour), minute: Number(minute), said };
  const [vaguely, part = ''] = IN_PART.exec(text) ?? [];
  return vaguely ? { hour: PARTS[part.toLowerCase()]?.usual ?? 8, minute: 0, said: vaguely } : null;
}
