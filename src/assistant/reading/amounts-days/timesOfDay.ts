import { wrapped } from '@/core/text/wrapped';

const TIMES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:dakika|saa|sekunde)\s+\d+(?:[:.]\d{2})?|
      (?<=(?:back|here|there|return)\s+)(?:by|at|before|after)\s+\d{1,2}(?:[:.]\d{2})?(?![\d,.]*\d)|
      \d+\s*(?:min|sec|hour|hrs?|o['’]?clock|[ap]m)\p{L}*
    )(?!\p{L})
  `,
  'giu',
);

/** "Back in 20 min", "niko kwenye kikao mpaka saa 8": when somebody does something is no figure of a cost. */
export const withoutTimes = (words: string) => words.replace(TIMES, ' ');
