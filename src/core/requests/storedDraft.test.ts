import { accessTokenWith } from '../../../test/accessTokens';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { createStoredDraft } from './storedDraft';

const draftOf = (user: string) => createStoredDraft('harbo.note', accessTokenWith({ sub: user }));

it('keeps what each driver has typed for himself, and an earlier version’s draft for who is signed in', async () => {
  storedTexts.set('harbo.note', '{"text":"left"}');
  expect(await draftOf('juma').read()).toEqual({ text: 'left' });
  expect(await draftOf('asha').read()).toBeNull();
  await draftOf('asha').save({ text: 'hers' });
  await draftOf('asha').remove();
  expect(await draftOf('juma').read()).toEqual({ text: 'left' });
});
