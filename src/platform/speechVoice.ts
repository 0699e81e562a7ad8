interface Voice {
  readonly language: string;
}

/** The voice for a language such as "sw-TZ": one of its own country, else any that speaks it. */
export function voiceFor<Each extends Voice>(language: string, voices: readonly Each[]): Each | undefined {
  const wanted = plain(language);
  const [spoken = ''] = wanted.split('-');
  return (
    voices.find((voice) => plain(voice.language) === wanted) ??
    voices.find((voice) => plain(voice.language).split('-')[0] === spoken)
  );
}

/** Some devices write "sw_TZ". */
function plain(language: string): string {
  return language.replace('_', '-').toLowerCase();
}
