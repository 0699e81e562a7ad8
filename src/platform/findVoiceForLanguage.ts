interface Voice {
  readonly language: string;
}

/** The best voice for a language such as "sw-TZ": one for the same country, or else any for the same language. */
export function findVoiceForLanguage<Each extends Voice>(language: string, voices: readonly Each[]): Each | undefined {
  const wanted = plain(language);
  const [spoken = ''] = wanted.split('-');
  return (
    voices.find((voice) => plain(voice.language) === wanted) ??
    voices.find((voice) => plain(voice.language).split('-')[0] === spoken)
  );
}

/** Some devices write "sw_TZ" instead of "sw-TZ". */
function plain(language: string): string {
  return language.replace('_', '-').toLowerCase();
}
