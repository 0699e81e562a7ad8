import { mutateAuthedResource } from '@/core/http/authedCalls';
import { currentDialog } from '@/platform/dialogs';
import { closeTestLists, openTestList } from '../../../test/openTestList';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, TransportFailure } from '../../../test/platform/httpTransport';

import { createRecordForms, NEW_RECORD_ID } from './recordForms';
import { sendForm } from './sendForm';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const brands = createRecordForms('brands', { name: '' });
const REFUSED = { status: 422, data: { message: 'Not saved.', errors: { brand_name: ['Taken.'] } } };

it.each([
  ['is saved', { data: { data: {} } }, { title: 'Done', isOpen: false, name: '', keepsKey: false, reloads: 1 }],
  ['is refused', REFUSED, { title: 'Create failed', isOpen: true, name: 'Scania', keepsKey: false, reloads: 1 }],
  [
    'gets no answer',
    new TransportFailure('ERR_NETWORK', 'Network Error'),
    { title: 'Not confirmed', isOpen: true, name: 'Scania', keepsKey: true, reloads: 1 },
  ],
])('reports a form once that %s, and keeps what was typed until it is saved', async (_case, answer, outcome) => {
  const writes: string[] = [];
  let reads = 0;
  answerRequests(({ method }): Answer => {
    if (method !== 'GET') return answer;
    reads += 1;
    return { data: { data: [] } };
  });
  const list = openTestList({ endpoint: '/brands' });
  await jest.advanceTimersByTimeAsync(0);
  reads = 0;
  const form = () => brands.getForm(list, NEW_RECORD_ID);
  form().open();
  form().updateText('name', 'Scania');
  const { key } = form();
  const press = () =>
    sendForm(list, {
      form: form(),
      send: (token, formKey) => {
        writes.push(formKey);
        return mutateAuthedResource('POST', '/brands', token, form().state.draft);
      },
      fieldNames: { brand_name: 'name' },
      success: () => ['Done', ''],
      failure: ['Create failed', 'Failed to create brand.'],
    });
  void press();
  void press();
  await jest.advanceTimersByTimeAsync(120_000);
  const dialog = currentDialog();
  dialog?.answer({ label: 'OK', value: undefined });

  expect(writes).toEqual([key]);
  const { isOpen, draft, errors } = form().state;
  expect({
    title: dialog?.title,
    isOpen,
    name: draft.name,
    keepsKey: form().key === key,
    reloads: reads,
  }).toEqual(outcome);
  expect(errors).toEqual(answer === REFUSED ? { name: 'Taken.' } : {});
});
