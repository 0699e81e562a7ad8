import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import type { ViewModel } from '@/core/view-models/viewModel';
import { loadTruckList } from '@/records/trucks/truckList';

import type { DocumentMasterEntry } from './documentRules';
import {
  type DocumentTrailerEntry,
  type DocumentTruckEntry,
  readDocumentTrailer,
  readDocumentTruck,
} from './documentVehicles';

/** The lists that the form offers. The document list also takes the plates and owners from `trucks`. */
export interface DocumentMasterLists {
  readonly trucks: Loaded<readonly DocumentTruckEntry[]>;
  readonly trailers: Loaded<readonly DocumentTrailerEntry[]>;
  readonly suppliers: Loaded<readonly DocumentMasterEntry[]>;
  readonly types: Loaded<readonly DocumentMasterEntry[]>;
  readonly providers: Loaded<readonly DocumentMasterEntry[]>;
  readonly brands: Loaded<readonly DocumentMasterEntry[]>;
}

export const INITIAL_MASTER_LISTS: DocumentMasterLists = {
  trucks: LOADING,
  trailers: LOADING,
  suppliers: LOADING,
  types: LOADING,
  providers: LOADING,
  brands: LOADING,
};

const NAME = fieldList('supplier_name', 'name');

function readNamed(row: JsonRecord): DocumentMasterEntry {
  return { id: fieldText(row.id), label: firstFilledText(row, NAME) };
}

export function loadDocumentMasterLists(viewModel: ViewModel<DocumentMasterLists>, token: string): void {
  const rows = async (url: string) => normalizeApiListResponse(await fetchAuthedResource(url, token));
  const named = (url: string) => ({ dependsOn: [url], load: async () => (await rows(url)).map(readNamed) });
  autoLoadField(viewModel, 'trucks', {
    dependsOn: ['/trucks'],
    load: async () => (await loadTruckList(token)).map(readDocumentTruck).filter(({ id }) => id !== ''),
  });
  autoLoadField(viewModel, 'trailers', {
    dependsOn: ['/trailers'],
    load: async () => (await rows('/trailers')).map(readDocumentTrailer).filter((trailer) => trailer !== null),
  });
  autoLoadField(viewModel, 'suppliers', named('/suppliers'));
  autoLoadField(viewModel, 'types', named('/document-types'));
  autoLoadField(viewModel, 'providers', named('/permit-providers'));
  autoLoadField(viewModel, 'brands', named('/permit-provider-brands'));
}
