/*
 * Hands ledToPayroll one file at a time, a CSV list or a photo with prepared text, together with
 * the words said beside it, and takes the first suggestion as the sign that it led to the payroll.
 * A photo's text has to be stored under its name before the call.
 */
import { emptyAssistantSession } from '@/assistant/turn/session';
import { pictures, setReaderAvailable } from '../../../../test/platform/textRecognition';
import { ledToPayroll } from './salaries';

/**
 * Two lines with an amount are the fewest that count as a list. Neither they nor their heading
 * speak of salaries, so only the words or an added heading can decide.
 */
const PEOPLE = 'Jina,Kiasi\nKassim Ndunguru,354350\nThomas Ngowi,297900';

test.each([
  ['list.csv', PEOPLE, 'mishahara ya garage, awamu ya pili', true],
  ['list.csv', `Net pay,December\n${PEOPLE}`, '', true],
  ['list.csv', PEOPLE, 'sio mishahara, ni posho zao', false],
  ['list.csv', PEOPLE, 'mishahara ya vibarua', false],
  ['list.csv', PEOPLE, 'imetoka salary account', false],
  ['list.csv', 'Maelezo,Kiasi\nUmeme,50000\nMshahara wa mlinzi,150000\nMaji,24000', 'za ofisi', false],
  // Its right edge isn't on the photo.
  [
    'receipt.jpg',
    'GURUDUMU TYRES\nKariakoo, Dar es Sal\nVRN 40-016402-G\nRISITI NA: 20418\nTAIRI 12.00 R20\nJUMLA TZS 1,2',
    'slip',
    false,
  ],
  ['list.csv', 'Gari,Kiasi\nT 103 DQC,50000\nT 810 DVD,60000', 'mishahara ya madereva', false],
])('%s with %j, called "%s", is led to the payroll: %s', async (name, text, words, isLed) => {
  const isPicture = name.endsWith('.jpg');
  pictures.set(name, text);
  setReaderAvailable(true);
  const file = isPicture
    ? ({ uri: name, name, kind: 'image' } as const)
    : ({ uri: '', name, kind: 'excel', file: new File([text], name) } as const);
  const options = { token: '', role: ['Accountant'], showAllModules: false };
  const led = await ledToPayroll({ files: [file], words, session: emptyAssistantSession(), options });
  expect(led?.suggestions?.[0]).toBe(isLed ? 'Fungua HR & Payroll' : undefined);
});
