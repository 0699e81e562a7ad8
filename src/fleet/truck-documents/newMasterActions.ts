import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

import { createdMasterFromApi } from './documentFields';
import type { DocumentFormInternals, DocumentMasterKind } from './documentFormInternals';
import type { DocumentMasterEntry } from './documentRules';

/** Key in `busy` while a new document type or permit provider is being saved. */
export const SAVING_MASTER = 'master';

export function createNewMasterActions({ list, store }: DocumentFormInternals) {
  const { token } = list;
  const { getState, setState } = store;

  /** Adds the new record to its list, and chooses it in the form. */
  function keepMaster(isType: boolean, created: ListChoice): void {
    const joined = (rows: readonly DocumentMasterEntry[] = []) =>
      [...rows.filter(({ id }) => id !== created.id), created].sort((a, b) => a.label.localeCompare(b.label));
    list.store.setState(({ types, providers }) =>
      isType
        ? { types: { status: 'ready', value: joined(types.value) } }
        : { providers: { status: 'ready', value: joined(providers.value) } },
    );
    setState(({ form }) => ({
      form: form && { ...form, values: { ...form.values, [isType ? 'type' : 'provider']: created } },
    }));
  }

  return {
    openMaster(kind: DocumentMasterKind): void {
      const values = getState().form?.values;
      const name = (kind === 'document-type' ? values?.type : values?.provider)?.label ?? '';
      setState({ master: { kind, name, error: '' } });
    },

    async saveMaster(): Promise<void> {
      const { master } = getState();
      if (!master) return;
      const name = master.name.trim().replace(/\s+/g, ' ');
      const tell = (error: string) => setState(({ master: now }) => ({ master: now && { ...now, error } }));
      tell(name ? '' : 'Enter a name.');
      if (!name) return;
      const isType = master.kind === 'document-type';
      await list.runAction(
        SAVING_MASTER,
        async () => {
          const reply = isType
            ? await mutateAuthedResource('POST', '/document-types', token, { name, document_type_name: name })
            : await mutateAuthedResource('POST', '/permit-providers', token, { name, provider_name: name });
          const created = createdMasterFromApi(reply, name);
          if (!created)
            throw new Error("This was saved, but we couldn't select it in the form. Choose it from the list.");
          keepMaster(isType, created);
          setState({ master: null });
        },
        (error) => {
          tell(parseApiError(error, 'Could not save.'));
          return undefined;
        },
      );
    },
  };
}
