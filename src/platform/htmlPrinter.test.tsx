import { printAsync } from 'expo-print';

import { htmlPrinter } from './htmlPrinter';

jest.mock('expo-print', () => ({ printAsync: jest.fn() }));

function failWith(code: string): void {
  jest.mocked(printAsync).mockRejectedValueOnce(Object.assign(new Error('From the iPhone'), { code }));
}

it('reports a failed print, but not a dialog that the user has closed', async () => {
  failWith('ERR_PRINT_INCOMPLETE');
  await htmlPrinter.openPrintDialog('file:///cache/note.pdf');
  failWith('ERR_PRINTING_JOB_FAILED');
  await expect(htmlPrinter.openPrintDialog('file:///cache/note.pdf')).rejects.toThrow('From the iPhone');
});
