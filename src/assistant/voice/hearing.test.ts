/*
 * Follows words through the voice code: from what the recogniser heard to what was meant, then to
 * the speaker, and for replies to the parts that are read aloud. Plates, names and profiles are
 * made up here, and the expected values fix limits that other code relies on, such as 20 phrases
 * or three learned messages.
 */
import { splitForSpeech } from './speechChunks';
import { buildPersonalizedSpeechContextPhrases } from './speechPhrases';
import { learnSpeechStyleFromUtterance } from './speechStyle';
import { normalizeVoiceTranscript } from './transcript';
import { extractVoiceAuthFromText } from './voicePhrase';
import { enrollVoiceProfile, loadVoiceProfile } from './voiceProfile';

/**
 * One plate has the number 123, so "T 123" can be completed. Two have 200, so "T 200" must stay as
 * heard.
 */
const knownPlates = ['T 123 ABC', 'T 1234 ABD', 'T 200 DQA', 'T 200 DQB'];
const knownNames = ['Alpha Beta Ltd', 'Abc', 'A$$ Cargo'];

// Each row is what was heard and what it must become. Several rows guard against too much
// correction: "tea for two" isn't a plate, and "abc" keeps its small letters although "Abc" is a
// known name.
test.each([
  ['lori tee one two three a b c iko wapi', 'lori T 123 ABC iko wapi'],
  ['t moja mbili tatu nne abd', 'T 1234 ABD'],
  ['lori t 123 ina mzigo gani', 'lori T 123 ABC ina mzigo gani'],
  ['T123 iko wapi', 'T 123 ABC iko wapi'],
  ['lori T 200 iko wapi', 'lori T 200 iko wapi'],
  ['t 123abc', 't 123abc'],
  ['tea for two', 'tea for two'],
  ['hali ya mteja alpha-beta ltd', 'hali ya mteja Alpha Beta Ltd'],
  ['abc', 'abc'],
  ['Nipe ushawri.', 'nipe ushauri'],
  ['nani ana tudai', 'nani anatudai'],
  ['track T 123 ABC', 'truck T 123 ABC'],
  ['in stalment ya lorry', 'installment ya lori'],
])('"%s" was meant as "%s"', (heard, meant) => {
  expect(normalizeVoiceTranscript(heard, { knownPlates, knownNames })).toBe(meant);
});

test('a long reply is cut at its sentences, then behind commas and words', () => {
  // The bullet becomes a comma, which explains the blank before it.
  expect(splitForSpeech('Deni TZS 5,000 • lori → Dar.')).toEqual(['Deni shilingi 5,000 , lori kwenda Dar.']);
  // 120 characters each: together with the blank they make 241, more than the limit of 200.
  const sentence = `${'a'.repeat(119)}.`;
  expect(splitForSpeech(`${sentence} ${sentence}`)).toEqual([sentence, sentence]);
  // Without a comma or blank, cutIn returns 200 and the cut falls behind that position, so 201
  // characters go into each full part: 450 - 201 - 201 = 48.
  expect(splitForSpeech('b'.repeat(450)).map(({ length }) => length)).toEqual([201, 201, 48]);
});

test('half of what the recogniser is told are names, plates and customers of this user', () => {
  const customers = Array.from({ length: 90 }, (_, at) => `Customer ${at}`);
  const phrases = buildPersonalizedSpeechContextPhrases(null, 'Neema Joseph', {
    plates: knownPlates,
    names: customers,
  });
  expect(phrases).toHaveLength(20);
  // The name also leads the second round, but as a duplicate it drops out, and "T 1234 ABD" moves
  // up.
  expect(phrases.slice(0, 4)).toEqual(['Neema Joseph', 'T 123 ABC', 'Customer 0', 'T 1234 ABD']);
  expect(phrases[10]).toBe('Jumla ya installment mwezi huu');
});

test('a phrase marks a command; after three messages the way of speaking does, too', async () => {
  const enrolled = await enrollVoiceProfile({ userId: '7', displayName: 'Neema Joseph' });
  expect(await loadVoiceProfile('8')).toBeNull();
  expect(await loadVoiceProfile('7')).toEqual(enrolled);
  // Null means not recognised, while an empty text means that nothing followed the phrase.
  const rest = (text: string, profile = enrolled) => {
    const { verified, stripped } = extractVoiceAuthFromText(text, profile);
    return verified ? stripped : null;
  };
  expect(rest('neema joseph amri, toa ripoti')).toBe('toa ripoti');
  expect(rest('Neema Joseph amri')).toBe('');
  expect(rest('sikia joseph neema joseph amri toa ripoti')).toBe('toa ripoti');
  expect(rest('nipe ripoti ya joseph')).toBeNull();

  const sample = 'nipe salio la neema jose leo';
  const learned = [sample, sample, sample].reduce(
    (profile, heard) => learnSpeechStyleFromUtterance(profile, heard, profile.displayName),
    enrolled,
  );
  const said = 'nipe ripoti ya neema jose leo';
  // Before learning, the style can't match. Afterwards inferVoiceStyleMatch counts 45 for "neema
  // jose", 20 for "nipe" and 15 for the length of six words: 80, above the 72 it needs. No phrase
  // is cut out, so the text stays whole.
  expect([rest(said), rest(said, learned)]).toEqual([null, said]);
});
