import { fetchAuthedResource } from '@/core/http/authedCalls';

/** HR files can only be saved in the browser. On a phone, this only checks the user's access. */
export async function saveHrFile(path: string, token: string, what: string): Promise<string> {
  await fetchAuthedResource(path, token);
  return `Open Payroll in the browser to download the ${what}.`;
}
