import { wrapped } from '@/core/text/wrapped';

const TIMES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:dakika|saa|sekunde)\s+\d+(?:[:.]\d{2})?|
      (?:by|at|till|until|before|after)\s+\d{1,2}(?:[:.]\d{2})?(?!\s*(?:l|lts?|lita|lit(?:re|er)s?|k|m|[\d%/])|[,.]\d)|
      \d+\s*(?:min|sec|hour|hrs?|o['’]?clock|[ap]m)\p{L}*
    )(?!\p{L})
  `,
  'giu',
);

/** "Back in 20 min", "niko kwenye kikao mpaka saa 8": when somebody does something is no figure of a cost. */
export const withoutTimes = (words: string) => words.replace(TIMES, ' ');
