import { submitOnce } from '@/core/http/submissionMemory';

import { answerRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { buildSubmissionKeys } from './buildSubmissionKeys';

it('gives the last place the key of one that was left without an answer', async () => {
  answerRequests(() => new TransportFailure('ECONNABORTED', 'timeout'));
  await submitOnce('token', { path: '/expenses', content: { route_id: 'left' }, form: 'exp-k:left' });
  expect(buildSubmissionKeys('exp-k', ['b', 'a', 'c'])).toEqual(['exp-k:b', 'exp-k:a', 'exp-k:left']);
  expect(buildSubmissionKeys('exp-k', ['left', 'a'])).toEqual(['exp-k:left', 'exp-k:a']);
});
