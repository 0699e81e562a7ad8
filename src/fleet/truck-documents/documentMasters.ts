import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readInto } from '@/core/view-models/readInto';
import type { ViewModel } from '@/core/view-models/viewModel';
import { loadTruckList } from '@/records/trucks/truckList';

import type { NamedMaster } from './documentRules';
import {
  type DocumentTrailerEntry,
  type DocumentTruckEntry,
  readDocumentTrailer,
  readDocumentTruck,
} from './fleetTrucks';

/** The lists that the form offers. The document list also takes the plates and owners from `trucks`. */
export interface DocumentMasters {
  readonly trucks: Loaded<readonly DocumentTruckEntry[]>;
  readonly trailers: Loaded<readonly DocumentTrailerEntry[]>;
  readonly suppliers: Loaded<readonly NamedMaster[]>;
  readonly types: Loaded<readonly NamedMaster[]>;
  readonly providers: Loaded<readonly NamedMaster[]>;
  readonly brands: Loaded<readonly NamedMaster[]>;
}

export const NO_MASTERS: DocumentMasters = {
  trucks: LOADING,
  trailers: LOADING,
  suppliers: LOADING,
  types: LOADING,
  providers: LOADING,
  brands: LOADING,
};

const NAME = fieldList('supplier_name', 'name');

function readNamed(row: JsonRecord): NamedMaster {
  return { id: fieldText(row.id), label: firstFilledText(row, NAME) };
}

export function readMasters(viewModel: ViewModel<DocumentMasters>, token: string): void {
  const rows = async (url: string) => normalizeApiListResponse(await fetchAuthedResource(url, token));
  const named = (url: string) => ({ of: [url], ask: async () => (await rows(url)).map(readNamed) });
  readInto(viewModel, 'trucks', {
    of: ['/trucks'],
    ask: async () => (await loadTruckList(token)).map(readDocumentTruck).filter(({ id }) => id !== ''),
  });
  readInto(viewModel, 'trailers', {
    of: ['/trailers'],
    ask: async () => (await rows('/trailers')).map(readDocumentTrailer).filter((trailer) => trailer !== null),
  });
  readInto(viewModel, 'suppliers', named('/suppliers'));
  readInto(viewModel, 'types', named('/document-types'));
  readInto(viewModel, 'providers', named('/permit-providers'));
  readInto(viewModel, 'brands', named('/permit-provider-brands'));
}
