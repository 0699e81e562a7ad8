import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { SELCOM_PEM_FILE_ACCEPT } from '@/platform/browserFilePicker';
import { pickAndReadTextFile } from '@/platform/pickAndReadTextFile';

import { readPemUpload } from './pemUpload';
import { readAuditLines, readSelcomStatus, type SelcomStatus } from './selcomStatus';
import {
  buildSelcomStepBody,
  EMPTY_CREDENTIAL_DRAFT,
  isSameCredential,
  readSelcomResultCode,
  type SelcomCredentialDraft,
  type SelcomStep,
  selcomStepMessage,
} from './selcomSteps';

export interface SelcomCredentialsState {
  readonly status: Loaded<SelcomStatus>;
  readonly audit: Loaded<readonly string[]>;
  readonly password: string;
  readonly typed: SelcomCredentialDraft;
  readonly tested: SelcomCredentialDraft;
  readonly pemName: string;
  readonly pemError: string;
  /** Message about the last step. */
  readonly result: string;
  readonly lastKind: string;
  /** The last step is unconfirmed, and the status hasn't been reloaded since. */
  readonly isUnclear: boolean;
}

export interface SelcomCredentialsViewModel extends ViewModel<SelcomCredentialsState> {
  run(step: SelcomStep): Promise<void>;
  choosePem(): Promise<void>;
}

const SELCOM = '/settings/integrations/selcom';

export function createSelcomCredentialsViewModel(token: string): SelcomCredentialsViewModel {
  const first: SelcomCredentialsState = {
    status: LOADING,
    audit: LOADING,
    password: '',
    typed: EMPTY_CREDENTIAL_DRAFT,
    tested: EMPTY_CREDENTIAL_DRAFT,
    pemName: '',
    pemError: '',
    result: '',
    lastKind: '',
    isUnclear: false,
  };
  const viewModel = createViewModel(first, (result) => setState({ result }));
  const { getState, setState } = viewModel.store;
  const chosenFile = createLatestRequestGuard();

  autoLoadField(viewModel, 'status', {
    dependsOn: [SELCOM],
    async load() {
      const status = readSelcomStatus(await fetchAuthedResource(SELCOM, token));
      setState({ isUnclear: false });
      return status;
    },
    failure: 'Could not load Selcom integration status.',
  });
  autoLoadField(viewModel, 'audit', {
    dependsOn: [`${SELCOM}/audit`],
    load: async () => readAuditLines(await fetchAuthedResource(`${SELCOM}/audit`, token)),
  });

  /** Clears the credential that was sent from the form, but not one typed in the meantime. */
  function forget(sent: SelcomCredentialDraft): void {
    const { typed } = getState();
    setState({
      tested: EMPTY_CREDENTIAL_DRAFT,
      ...(isSameCredential(typed, sent) && { typed: EMPTY_CREDENTIAL_DRAFT, pemName: '' }),
    });
  }

  return {
    ...viewModel,

    async run(step) {
      const { password, typed } = getState();
      await viewModel.runAction(
        'step',
        async () => {
          const reply = await mutateAuthedResource(
            'POST',
            `${SELCOM}/${step}`,
            token,
            buildSelcomStepBody(password, typed),
          );
          if (step !== 'test') forget(typed);
          else if (isJsonRecord(reply) && reply.can_activate === true) setState({ tested: typed });
          setState({ lastKind: readSelcomResultCode(reply) });
          return selcomStepMessage(step, reply);
        },
        (error) => {
          if (!isUnconfirmedWriteError(error)) return parseApiError(error, 'Selcom credentials were not changed.');
          setState({ isUnclear: true });
          return "We don't know whether this step was saved. Check the status before you continue.";
        },
        step,
      );
    },

    async choosePem() {
      const pass = chosenFile.enter();
      setState({ pemError: '' });
      await pickAndReadTextFile(SELCOM_PEM_FILE_ACCEPT, async (file) => {
        if (!pass.current) return;
        // The old key must not be sent under the new file's name.
        setState({ typed: { ...getState().typed, pem: '' }, pemName: file.name || 'private.pem' });
        const pem = await readPemUpload(file).catch(() => null);
        if (!pass.current) return;
        if (pem) setState({ typed: { ...getState().typed, pem: pem.text }, pemError: pem.error });
        else setState({ pemName: '', pemError: "Couldn't read this file. Choose it again." });
      }).catch(() => setState({ pemError: "Couldn't open the file chooser. Try again." }));
    },
  };
}
