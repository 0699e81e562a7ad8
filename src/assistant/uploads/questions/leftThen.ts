import { asksWhatWillBeLeft } from '@/assistant/money/talk/changes-nothing/tellOfPaid';
import { wrapped } from '@/core/text/wrapped';

const IS_LEFT =
  /(?<!\p{L})(?:(?:i|li|tu)takuwa na|\p{L}{0,4}baki(?:a|wa|ki\p{L}*)?|left|remains?|remaining|salio|balance)(?!\p{L})/iu;
/** "Baada ya hii", "nikipost zote", "if I post all this" */
const AFTER = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:baada ya|ukitoa|tukitoa|nikitoa|after|once|when|if)\s.*(?:hi[iz]i?|hizo|hiyo|haya|hayo|zote|yote|all|this|these|that|them|it)|
      (?:ni|tu|u|zi|i)ki(?:sha)?(?:post|wek|lip|ingiz|chapish)\p{L}*
    )(?!\p{L})
  `,
  'iu',
);
/** "Itabaki na ngapi?", "how much is left if I post all this?" */
export const asksWhatIsLeftThen = (words: string) =>
  asksWhatWillBeLeft(words) || (IS_LEFT.test(words) && AFTER.test(words));
