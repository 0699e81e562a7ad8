import { accentTextColour } from '@/core/theme/accentTextColour';
import type { PremiumPalette } from '@/core/theme/palette';

export interface StatusChipColors {
  readonly bg: string;
  readonly text: string;
  readonly border: string;
}

type Tone = 'good' | 'bad' | 'over' | 'waiting' | 'neutral';

/** The first match counts, so order matters: "not completed" contains "completed", "deactivated" "activated". */
const TONES: readonly (readonly [words: RegExp, tone: Tone])[] = [
  [/^inactive$|deactivated/, 'neutral'],
  [/^active$|activated/, 'good'],
  [/cancel|fail/, 'bad'],
  [/not_started|planned/, 'neutral'],
  [/not[_ ]complete|open|ongoing|progress/, 'good'],
  [/close|completed|done/, 'over'],
  [/overdue|late|reject|declin/, 'bad'],
  [/pending|await|requested/, 'waiting'],
  // Must come before "paid", because "unpaid" and "partially paid" aren't settled.
  [/partial|(un|not[_ -]?)(paid|settled|approved)/, 'waiting'],
  [/paid|settled|approved/, 'good'],
];

/** Finds the colours of a status chip by the words in the status. */
export function statusStyle(status: string, palette: PremiumPalette): StatusChipColors {
  const word = status.toLowerCase();
  const tone = TONES.find(([words]) => words.test(word))?.[1] ?? 'neutral';
  switch (tone) {
    case 'good':
      return { bg: palette.successSoft, text: palette.success, border: palette.success };
    case 'bad':
      return { bg: palette.dangerSoft, text: palette.danger, border: palette.danger };
    case 'over':
      return { bg: palette.accentSoft, text: accentTextColour(palette), border: palette.line };
    case 'waiting':
      return { bg: palette.warningSoft, text: palette.warning, border: palette.warning };
    case 'neutral':
      return { bg: palette.canvas, text: palette.ink, border: palette.line };
  }
}
