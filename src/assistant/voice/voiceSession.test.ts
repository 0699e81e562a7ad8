/*
 * Runs the voice session against fake platform parts: the tests hand in words and errors as the
 * recogniser would, move the clock, and compare the phase, the sent texts and what was read aloud.
 * The fakes outlive a single test, so stored settings, spoken texts and the open recording are
 * reset before each one.
 */
import { setForegroundState } from '../../../test/platform/appState';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { end, say, speechInput, speechRecognition } from '../../../test/platform/speechRecognition';
import { spoken } from '../../../test/platform/textToSpeech';
import { createVoiceSession, type RecognizedSpeech } from './voiceSession';

const style = { languageMix: 'mixed', sampleCount: 0 } as const;
/**
 * The async form also lets promise callbacks run between timers. The session needs that, because
 * it awaits the permission and the end of any reading before it listens.
 */
const pass = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

function open() {
  const heard: RecognizedSpeech[] = [];
  const session = createVoiceSession(() => ({
    phrases: [],
    vocabulary: { plates: ['T 123 ABC'], names: [] },
    style,
  }));
  // A session starts hidden and would not open the microphone.
  session.setOnView(true);
  return {
    session,
    heard,
    tap: async () => {
      session.startListening((text) => heard.push(text));
      await pass(10);
    },
    phase: () => session.store.getState().phase,
    error: () => session.store.getState().voiceError,
  };
}

beforeEach(() => {
  jest.useFakeTimers();
  // Otherwise hands-free mode, saved by one test, would be restored in the next.
  storedTexts.clear();
  spoken.length = 0;
  speechInput.listening = null;
});

test('after a pause what was heard is sent, once; the reply is read, and the microphone opens again', async () => {
  const { session, heard, tap, phase } = open();
  session.setHandsFree(true);
  await tap();
  speechInput.listening?.onWords('lori tee one', false);
  // Just short of the 1600 ms of silence that end a recording. The next words start the wait anew,
  // and 1700 ms after them the text is sent.
  await pass(1500);
  speechInput.listening?.onWords('lori tee one two three iko wapi', false);
  expect([phase(), heard]).toEqual(['hearing', []]);
  await pass(1700);
  expect(heard).toEqual([{ text: 'lori T 123 ABC iko wapi', isByItself: false }]);
  expect([phase(), speechInput.listening]).toEqual(['thinking', null]);

  void session.speakReply('Lori iko Mbeya.');
  // Covers the 350 ms between the end of the reading and the reopening of the microphone.
  await pass(1000);
  expect(spoken).toEqual(['sw-TZ: Lori iko Mbeya.']);
  expect(phase()).toBe('listening');
  say('ndio');
  expect(heard.at(-1)).toEqual({ text: 'ndio', isByItself: true });
  session.close();
});

test('in silence hands-free tries twice more; a failure is told and not tried again', async () => {
  const { session, tap, phase, error } = open();
  session.setHandsFree(true);
  await tap();
  // Each restart comes after 250 ms, so 300 are enough. The third silence finds both retries used
  // up and ends in idle.
  for (const next of ['listening', 'listening', 'idle']) {
    speechInput.listening?.onError('no-speech', '');
    end();
    await pass(300);
    expect(phase()).toBe(next);
  }
  await tap();
  speechInput.listening?.onError('network', '');
  end();
  await pass(1000);
  expect([phase(), error()]).toEqual(['idle', expect.stringContaining('Voice needs internet')]);
  session.close();
});

test('a recogniser without Swahili goes on in English, also the next time', async () => {
  const { session, tap, error } = open();
  await tap();
  expect(speechInput.listening?.language).toBe('sw-TZ');
  speechInput.listening?.onError('language-not-supported', '');
  end();
  await pass(10);
  expect([speechInput.listening?.language, error()]).toEqual(['en-GB', null]);
  session.cancelListening();
  await tap();
  expect(speechInput.listening?.language).toBe('en-GB');
  session.close();
});

test('amounts are never read, and in the background and on other screens nothing is heard or said', async () => {
  const { session, tap, phase } = open();
  session.setHandsFree(true);
  // `force` overrides the user's choice about reading aloud, but not the rule on amounts, as
  // readsMoney is off at the start.
  await session.speakReply('Salio la Nuvik ni TZS 1,200,000', { force: true });
  await tap();
  setForegroundState('background');
  expect([phase(), speechInput.listening]).toEqual(['idle', null]);
  await session.speakReply('Lori iko Mbeya.');
  await pass(2000);
  expect([spoken, speechInput.listening]).toEqual([[], null]);
  setForegroundState('active');
  session.setOnView(false);
  await session.speakReply('Lori iko Mbeya.', { force: true });
  expect(spoken).toEqual([]);
  session.close();
});

test('what was heard is sent also when the recogniser never tells its end', async () => {
  const { session, heard, tap, phase } = open();
  jest.spyOn(speechRecognition, 'start').mockImplementationOnce((listening) => {
    speechInput.listening = listening;
    // Stopping does nothing here, so the end is never reported and the text can only be sent by a
    // timer.
    return { stop() {}, abort: end };
  });
  await tap();
  speechInput.listening?.onWords('habari yako', false);
  session.stopListening();
  await pass(6000);
  expect([phase(), heard]).toEqual(['thinking', [{ text: 'habari yako', isByItself: false }]]);
  session.close();
});
