import { findVoiceForLanguage } from './findVoiceForLanguage';

test.each([
  ['sw-TZ', ['en-GB', 'sw-KE', 'sw_TZ'], 'sw_TZ'],
  ['sw-TZ', ['en-GB', 'sw-KE'], 'sw-KE'],
  ['sw-TZ', ['en-GB', 'sv-SE'], undefined],
])('%s is read by one of %j: %s', (language, voices, reader) => {
  expect(
    findVoiceForLanguage(
      language,
      voices.map((each) => ({ language: each })),
    )?.language,
  ).toBe(reader);
});
