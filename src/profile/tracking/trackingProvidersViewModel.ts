import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isNotFoundError } from '@/core/http/errorTests';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { mergeFormWithLatest, requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { sendOnce } from '@/core/view-models/postOnce';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { showAlert } from '@/platform/dialogs';

import {
  buildLegacyPayload,
  buildPayload,
  emptyForm,
  TRACKING_FORM_PARTS,
  type TrackingProviderForm,
} from './trackingForm';
import {
  connectionStatusLabel,
  type ProviderTestResult,
  readProviderTestResult,
  readTrackingProvider,
  readTrackingProviderDetails,
  type TrackingProvider,
  type TrackingProviderDetails,
} from './trackingProvider';
import { parseTrackingSaveError } from './trackingSaveError';

/** The GPS suppliers on the server. Older servers have only one. */
type Suppliers =
  | { readonly kind: 'profiles'; readonly list: readonly TrackingProvider[] }
  | { readonly kind: 'legacy'; readonly record: TrackingProviderDetails };

/** The supplier whose form is open. A new one has an empty id. */
export interface OpenTrackingProvider {
  readonly id: string;
  /** Undefined while it is loading. */
  readonly record?: TrackingProviderDetails;
}

export interface TrackingProvidersState {
  readonly suppliers: Loaded<Suppliers>;
  readonly open: OpenTrackingProvider | null;
}

interface SupplierToSave {
  /** Null for the only supplier of an older server, and empty for a new one. */
  readonly id: string | null;
  /** The supplier as it was when the form was opened. */
  readonly opened: TrackingProviderForm;
  readonly typed: TrackingProviderForm;
  readonly isDefault: boolean;
  /** Added to the success message. */
  readonly note: string;
  /** Gets the supplier as it is on the server now. The form must compare with it from now on. */
  onLatest(latest: TrackingProviderForm): void;
}

export interface TrackingProvidersViewModel extends ViewModel<TrackingProvidersState> {
  create(): void;
  edit(id: string): Promise<void>;
  close(): void;
  setDefault(id: string): Promise<boolean>;
  remove(id: string): Promise<boolean>;
  save(supplier: SupplierToSave): Promise<boolean>;
  /** Null if the test couldn't run. The user has already seen why. */
  test(id: string | null, form: TrackingProviderForm, isDefault: boolean): Promise<ProviderTestResult | null>;
}

const LEGACY = '/settings/tracking';
const PROFILES = '/settings/tracking/profiles';
const READ = { priority: true, timeoutMs: 15_000 };
const OLD_SERVER = "The server doesn't support tracking settings yet. Ask your administrator to update it.";

export function createTrackingProvidersViewModel(token: string): TrackingProvidersViewModel {
  const first: TrackingProvidersState = { suppliers: LOADING, open: null };
  const viewModel = createViewModel(first);
  const { getState, setState } = viewModel.store;
  const opened = createLatestRequestGuard();

  autoLoadField(viewModel, 'suppliers', {
    dependsOn: [PROFILES, LEGACY],
    load: () => readSuppliers(token),
    failure: 'Could not load supplier profiles.',
  });

  function open(supplier: OpenTrackingProvider | null): void {
    opened.close();
    setState({ open: supplier });
  }

  /** The server replaces the whole supplier, so this returns the user's changes in its latest version. */
  async function withLatest(path: string, { opened, typed, onLatest }: SupplierToSave): Promise<TrackingProviderForm> {
    const reply = await requireLatestRecord(fetchAuthedResource(path, token, READ));
    if (!isJsonRecord(reply)) throw new Error(LATEST_NOT_LOADED);
    const { form: latest } = readTrackingProviderDetails(reply);
    onLatest(latest);
    const { form, requireNoClash } = mergeFormWithLatest(TRACKING_FORM_PARTS, { opened, typed, latest });
    requireNoClash();
    return form;
  }

  const saveFailure = (title: string) => (error: unknown) =>
    [writeFailureTitle(error, title), parseTrackingSaveError(error)] as const;

  return {
    ...viewModel,

    create() {
      const { suppliers } = getState();
      const isFirst =
        suppliers.status === 'ready' && suppliers.value.kind === 'profiles' && !suppliers.value.list.length;
      open({ id: '', record: { ...readTrackingProviderDetails({}), form: emptyForm(), isDefault: isFirst } });
    },

    async edit(id) {
      open({ id });
      const pass = opened.enter();
      try {
        const record = readTrackingProviderDetails(
          await fetchAuthedResource(apiPath`/settings/tracking/profiles/${id}`, token, READ),
        );
        if (pass.current) setState({ open: { id, record } });
      } catch (error) {
        if (!pass.current) return;
        setState({ open: null });
        void showAlert('Could not open', parseApiError(error, "Couldn't load this supplier. Try again."));
      }
    },

    close: () => open(null),

    setDefault: (id) =>
      viewModel.runAction(
        'suppliers',
        async () =>
          void (await mutateAuthedResource('POST', apiPath`/settings/tracking/profiles/${id}/default`, token, {})),
        ['Could not set default', 'Request failed.'],
        `default ${id}`,
      ),

    remove: (id) =>
      viewModel.runAction(
        'suppliers',
        async () => void (await mutateAuthedResource('DELETE', apiPath`/settings/tracking/profiles/${id}`, token, {})),
        ['Could not delete', 'Request failed.'],
        `delete ${id}`,
      ),

    save(supplier) {
      const { id, typed, isDefault, note } = supplier;
      const words = (sentence: string) => ['Saved', note ? `${sentence}\n\n${note}` : sentence] as const;
      return viewModel.runAction(
        'suppliers',
        async () => {
          if (id === null) {
            const form = await withLatest(LEGACY, supplier);
            await mutateAuthedResource('PUT', LEGACY, token, buildLegacyPayload(form));
            return words('Tracking provider settings were updated.');
          }
          if (id) {
            const path = apiPath`/settings/tracking/profiles/${id}`;
            const form = await withLatest(path, supplier);
            await mutateAuthedResource('PUT', path, token, buildPayload(form, isDefault));
          } else await createProfile(token, buildPayload(typed, isDefault));
          if (getState().open?.id === id) open(null);
          return words(id ? 'Tracking supplier profile updated.' : 'Tracking supplier profile created.');
        },
        saveFailure('Could not save'),
        'save',
      );
    },

    async test(id, form, isDefault) {
      let result: ProviderTestResult | null = null;
      await viewModel.runAction(
        'suppliers',
        async () => {
          const [path, body] =
            id === null
              ? [`${LEGACY}/test`, buildLegacyPayload(form)]
              : [apiPath`/settings/tracking/profiles/${id}/test`, buildPayload(form, isDefault)];
          result = readProviderTestResult(await mutateAuthedResource('POST', path, token, body, { isTest: true }));
          const { isSuccess, status, error } = result;
          return isSuccess ? ['Connection OK', connectionStatusLabel(status)] : ['Connection failed', error];
        },
        saveFailure('Test failed'),
        'test',
      );
      return result;
    },
  };
}

/** Only a server that doesn't know the address `PROFILES` is an older one. */
async function readSuppliers(token: string): Promise<Suppliers> {
  try {
    const rows = normalizeApiListResponse(await fetchAuthedResource(PROFILES, token, READ));
    return { kind: 'profiles', list: rows.map(readTrackingProvider) };
  } catch (error) {
    if (!isNotFoundError(error)) throw error;
  }
  try {
    return { kind: 'legacy', record: readTrackingProviderDetails(await fetchAuthedResource(LEGACY, token, READ)) };
  } catch (error) {
    throw new Error(parseApiError(error, OLD_SERVER), { cause: error });
  }
}

/** Creates a supplier only once, even if the first answer was lost. The name identifies a retry. */
async function createProfile(token: string, payload: ReturnType<typeof buildPayload>): Promise<void> {
  await sendOnce(`${PROFILES} ${payload.name}`, async (once) => {
    const reply = await mutateAuthedResource('POST', PROFILES, token, payload, once);
    const id = isJsonRecord(reply) ? fieldText(reply.id) : '';
    // The server may have saved the first attempt, with older values.
    if (once.isRetry && id)
      await mutateAuthedResource('PUT', apiPath`/settings/tracking/profiles/${id}`, token, payload);
    return reply;
  });
}
