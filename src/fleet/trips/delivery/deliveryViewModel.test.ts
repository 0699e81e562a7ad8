/*
 * Checks that saving a proof of delivery again doesn't create an unwanted duplicate after an
 * upload or an answer was lost. A small in-memory server keeps the proofs, and its two switches
 * decide what gets through while a test runs. Each test makes a save fail first, then restores the
 * connection and looks at what the server holds.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { currentDialog } from '@/platform/dialogs';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { EMPTY_DELIVERY_PROOF } from './deliveryProof';
import { createDeliveryViewModel } from './deliveryViewModel';

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const REFUSED = { status: 403, data: { message: 'Not now.' } };
const DRAFT = { ...EMPTY_DELIVERY_PROOF, receiver: 'Asha Mushi', received: '1,250' };
const FILE = {
  name: 'note.pdf',
  mime: 'application/pdf',
  uri: '',
  addTo: (form: FormData) => form.append('attachment', 'x'),
};

/** A server that saves proofs. `takesFiles` says whether uploads arrive, `tells` whether other answers do. */
function openServer() {
  const server = { proofs: [] as (JsonRecord & { files: JsonRecord[] })[], takesFiles: true, tells: true };
  answerRequests(({ method, url, body }) => {
    const { proofs, takesFiles, tells } = server;
    // The clone keeps an answer as it was, so a later push to a proof's `files` can't show up in
    // records that were read before.
    if (method === 'GET') return !tells ? REFUSED : { data: { data: structuredClone(proofs) } };
    if (url.endsWith('/files')) {
      if (!takesFiles) return LOST;
      proofs.find(({ id }) => url.includes(`/${id}/`))?.files.push({ id: 'f' });
      return { data: { data: null } };
    }
    const sent = typeof body === 'string' ? JSON.parse(body) : body;
    const proof = { ...sent, id: `p${proofs.length + 1}`, files: [] };
    proofs.push(proof);
    // The proof is stored by now, so with a lost answer the client sees a failure although the
    // save worked.
    return tells ? { data: { data: proof } } : LOST;
  });
  return server;
}

async function answerDialog(label: string): Promise<void> {
  while (!currentDialog()) await new Promise((resolve) => setTimeout(resolve, 1));
  const dialog = currentDialog();
  const choice = dialog?.choices.find((each) => each.label === label);
  if (choice) dialog?.answer(choice);
}

beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));

it.each([
  ['Add file to saved proof', [1]],
  ['Save another proof', [0, 1]],
])('a proof without its file is not saved twice unasked, whatever the form says now: %s', async (label, files) => {
  const server = openServer();
  // The view model's module remembers missing files by route, so each case needs a route of its
  // own.
  const routeId = label;
  const choose = async () => FILE;
  server.takesFiles = false;
  expect(await createDeliveryViewModel('t', routeId).save(DRAFT, choose)).toMatchObject({ isSaved: false });
  server.takesFiles = true;
  // A new view model, as if the route's card had been out of sight.
  const saving = createDeliveryViewModel('t', routeId).save({ ...DRAFT, received: '1,240' }, choose);
  // `save` waits for the dialog, so awaiting `saving` before this would never finish.
  await answerDialog(label);
  expect(await saving).toMatchObject({ isSaved: true });
  expect(server.proofs.map((proof) => proof.files.length)).toEqual(files);
});

it('a proof that nobody could look up after its lost answer is looked up before it is sent again', async () => {
  const server = openServer();
  const viewModel = createDeliveryViewModel('t', 'r');
  // Fills the records while reads still work. Otherwise the first save would start with a refused
  // read and never send the proof.
  await viewModel.read();
  server.tells = false;
  const draft = { ...DRAFT, note: 'Stamped book' };
  expect(await viewModel.save(draft, null)).toMatchObject({ isSaved: false });
  expect(await viewModel.save(draft, null)).toMatchObject({ isSaved: false });
  server.tells = true;
  expect(await viewModel.save(draft, null)).toMatchObject({ isSaved: true });
  expect(server.proofs).toHaveLength(1);
});
