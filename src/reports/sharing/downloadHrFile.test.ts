import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { downloadHrFile } from './downloadHrFile';

it.each([
  [{ file_base64: 'QQ==', filename: 'pay.pdf' }, 'Open the app in a browser to download this file.'],
  [{ file_base64: 'QQ==' }, 'The file was not returned.'],
])('leaves files of the server to the viewModel: %j', async (data, sentence) => {
  answerRequests(() => ({ data: { success: true, data } }));
  await expect(downloadHrFile('/hr/templates/salary.xlsx', 'token')).rejects.toThrow(sentence);
  expect(sentRequests).toHaveLength(1);
});
