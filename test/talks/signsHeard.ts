import { signsOfAnswer as signsOf } from '../../src/assistant/requests/taught/signsOfAnswer';

/** What was known of each answer, for whoever judges them: `npm run teach` learns from it. */
export const signsHeard: string[][] = [];

/** Takes the place of the real one while talks are played. */
export const signsOfAnswer: typeof signsOf = (...asked) => {
  const signs = signsOf(...asked);
  signsHeard.push([...signs]);
  return signs;
};
