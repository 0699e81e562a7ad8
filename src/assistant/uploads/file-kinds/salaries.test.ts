import { emptyAssistantSession } from '@/assistant/turn/session';
import { ledToPayroll } from './salaries';

const PEOPLE = 'Jina,Kiasi\nKassim Ndunguru,354350\nThomas Ngowi,297900';

test.each([
  ['list.csv', PEOPLE, 'mishahara ya garage, awamu ya pili', true],
  ['list.csv', `Net pay,December\n${PEOPLE}`, '', true],
  ['list.csv', PEOPLE, 'sio mishahara, ni posho zao', false],
  ['list.csv', PEOPLE, 'mishahara ya vibarua', false],
  ['list.csv', PEOPLE, 'imetoka salary account', false],
  ['list.csv', 'Maelezo,Kiasi\nUmeme,50000\nMshahara wa mlinzi,150000\nMaji,24000', 'za ofisi', false],
  ['list.csv', 'Gari,Kiasi\nT 103 DQC,50000\nT 810 DVD,60000', 'mishahara ya madereva', false],
])('%s with %j, called "%s", is led to the payroll: %s', async (name, text, words, isLed) => {
  const file = { uri: '', name, kind: 'excel', file: new File([text], name) } as const;
  const options = { token: '', role: ['Accountant'], showAllModules: false };
  const led = await ledToPayroll({ files: [file], words, session: emptyAssistantSession(), options });
  expect(led?.suggestions?.[0]).toBe(isLed ? 'Fungua HR & Payroll' : undefined);
});
