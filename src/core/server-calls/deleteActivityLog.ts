/*
 * Deletes one entry of the activity log, after refusing an id that is empty or blank.
 */
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';

export async function deleteActivityLog(token: string, id: string | number): Promise<void> {
  if (!String(id).trim()) throw new Error('Missing activity log id');
  await mutateAuthedResource('DELETE', apiPath`/activity-logs/${id}`, token);
}
