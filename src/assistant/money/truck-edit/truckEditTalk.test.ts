/*
 * Plays whole chats that change a truck and compares the stored records afterwards. The first test
 * follows one draft from a mistyped plate to a change whose reply gets lost, and the second covers
 * texts and a role that must not open one. Each message builds on the session left by the one
 * before, so their order matters.
 */
import { startTalk, type Talk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

function truckIn({ side }: Talk, plate: string) {
  return side.records.trucks.find(({ registration_number }) => registration_number === plate);
}

test('a mistyped plate is asked about, and another truck gets only what was typed', async () => {
  const talk = startTalk('Admin');
  expect((await talk.says('badilisha lori')).message).toMatch(/Lori kwenye mfumo: T 504 DWS[\s\S]*Ni lori gani\?/);
  expect((await talk.says('T 103 DQE')).message).toMatch(/^⚠ Lori "T 103 DQE" haipo[\s\S]*T 103 DQC/);
  expect((await talk.says('ndio')).message).toMatch(
    /^Lori T 103 DQC · owner Abdallah Athumani[\s\S]*Unataka kubadilisha/,
  );
  await talk.says('badilisha mmiliki wa lori T 103 DQC kuwa Esther Swai');
  expect((await talk.says('registration QIM')).message).toMatch(/^Tarehe ya hamisho/);
  // This looks like a date, but February has no 31st day.
  expect((await talk.says('transfer date 2026-02-31')).message).toMatch(/haipo kwenye kalenda/);
  expect((await talk.says('2026-11-30')).message).toMatch(/Owner: Esther Swai\n• Registration name: QIM TRANSPORT/);

  // Copies, taken before anything is saved, to compare with the records later.
  const [first, second] = ['T 103 DQC', 'T 810 DVD'].map((plate) => ({ ...truckIn(talk, plate) }));
  expect((await talk.says('lori T 810 DVD')).message).toContain('Lori: T 810 DVD\n• Owner: Esther Swai');
  const lost = { path: '/trucks', method: 'PUT', fault: { kind: 'lost reply' } } as const;
  talk.faults.add(lost);
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika/);
  talk.faults.clear();
  // The second yes has to end in success without making the change twice, which the count of
  // periods below proves.
  expect((await talk.says('ndio')).message).toMatch(/^✓ Truck imesasishwa/);
  expect(truckIn(talk, 'T 103 DQC')).toEqual(first);
  expect(truckIn(talk, 'T 810 DVD')).toEqual({
    ...second,
    owner_id: expect.any(String),
    owner_display_name: 'Esther Swai',
    owner_name: 'Esther Swai',
    owner_phone_number: null,
    registration_name: 'QIM TRANSPORT',
    registration_name_id: expect.any(String),
  });
  const periods = talk.side.records.registrationPeriods.filter(({ truck_id }) => truck_id === second?.id);
  // The last day under the old name is 2026-11-30, so the new period starts one day later.
  expect(periods.filter(({ effective_from }) => effective_from === '2026-12-01')).toHaveLength(1);
});

test('what changes no truck opens nothing', async () => {
  const talk = startTalk('Admin');
  // The first text has no change word, the second begins with a word for viewing, and the third is
  // about an expense.
  for (const words of ['Nipe truck owner report ya Tuvi', 'Fungua trucks', 'Edit monthly expense truck T 103 DQC']) {
    expect((await talk.says(words)).session.truckEditDraft).toBeNull();
  }
  const owner = startTalk('Truck Owner');
  expect((await owner.says('Edit truck T 103 DQC owner Esther Swai')).message).toMatch(/^Huna ruhusa/);
});
