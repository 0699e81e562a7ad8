import { fetchAuthedResource } from '@/core/http/authedCalls';

/** Files of HR are for the desk: here it is only tried whether the user may have this one. */
export async function saveHrFile(path: string, token: string, what: string): Promise<string> {
  await fetchAuthedResource(path, token);
  return `Open Payroll in the browser to download the ${what}.`;
}
