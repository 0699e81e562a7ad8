import { fetchAuthedResource, fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { hasErrorStatus } from '@/core/http/errorTests';

export async function fetchOrderPaymentsList(token: string): Promise<unknown> {
  try {
    return await fetchAuthedResource('/order-payments', token);
  } catch (error) {
    if (!hasErrorStatus(error, 404, 405)) throw error;
  }
  // Older servers offer this list only as a POST.
  return fetchAuthedResourcePost('/order-payments/list', token, {}, { onlyReads: true });
}
