import { startTalk } from '../../../../test/talk';

// Whatever is answered is taken for an answer to something else.
jest.mock('./weightsOfAnswers.json', () => ({ any: 99 }));

beforeAll(() => {
  jest.useFakeTimers();
});

test('what was only told goes to the server, and what was carried out or waits for a yes is never taken back', async () => {
  const talk = startTalk('Admin');
  expect((await talk.says('Ziwa Grain wanadaiwa ngapi?')).message).toContain('Sijapata jibu');
  // The app offers it itself.
  expect((await talk.says('nipe hali ya T 671 DXT')).message).toContain('T 671 DXT');
  await talk.says('Nitumie invoice za Twiga Tiles kwa email');
  expect((await talk.says('ndio')).message).toContain('invoice row(s)');
  expect((await talk.says('T 671 DXT yupo Mlandizi')).message).toContain('T 671 DXT: Mlandizi');
  expect((await talk.says('weka ratiba ya invoices za Twiga Tiles PDF kila jumatatu 8am')).message).toContain('Ratiba');
});
