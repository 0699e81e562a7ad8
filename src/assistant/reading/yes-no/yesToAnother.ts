import { wrapped } from '@/core/text/wrapped';

/** "Ndio, ya kwanza ilishaandikwa, hii ni nyingine": a yes to whether the books have the same already, and why. */
const YES_TO_ANOTHER = new RegExp(
  wrapped`
    ^\W*(?:ndi[oy]+o?|yes|sawa|ok(?:ay)?|naam)[\s,.!]+
    (?:
      (?:ya kwanza|ile(?: ya (?:kwanza|asubuhi|jana)| nyingine)?|the (?:first|other|earlier)(?: (?:one|payment))?)\s+
      (?:(?:ili|imesha|ime|ilisha)\p{L}{3,}|is|was|has been)
      (?:\s+(?:already|tayari|booked|recorded|posted|entered|there|in|jana|asubuhi|yesterday|kwenye (?:mfumo|vitabu)))*[\s,.]+(?:na\s+|and\s+)?
    )?
    (?:(?:hii|hiyo|haya|hayo|this|it|that)\s*)?(?:ni|is|['’]s)\s+(?:(?:malipo|payment|an?|the)\s+)*
    (?:nyingine|mengine|mpya|tofauti|ya pili|another|new|different|second)
    (?:\s+(?:one|payment|kabisa|na ile|tu))*\W*$
  `,
  'iu',
);

export const isYesToAnother = (words: string) => YES_TO_ANOTHER.test(words);
