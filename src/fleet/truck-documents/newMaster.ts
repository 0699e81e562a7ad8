import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

import { createdMasterFromApi } from './documentFields';
import type { DocumentFormRoom, MasterKind } from './documentFormRoom';
import type { NamedMaster } from './documentRules';

/** What is worked on while a new type or provider is saved. */
export const MASTER = 'master';

/** A type or provider that the lists of the form lack. */
export function createNewMaster({ list, store }: DocumentFormRoom) {
  const { token } = list;
  const { getState, setState } = store;

  /** The new record joins its list and is chosen in the form, whatever that holds by now. */
  function keepMaster(isType: boolean, created: ListChoice): void {
    const joined = (rows: readonly NamedMaster[] = []) =>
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
    openMaster(kind: MasterKind): void {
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
      await list.press(
        MASTER,
        async () => {
          const reply = isType
            ? await mutateAuthedResource('POST', '/document-types', token, { name, document_type_name: name })
            : await mutateAuthedResource('POST', '/permit-providers', token, { name, provider_name: name });
          const created = createdMasterFromApi(reply, name);
          if (!created) throw new Error('The new record could not be read back. Look for it in the list.');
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
