import { Deflate, strToU8 } from 'fflate';
import { crc32 } from './crc32';
import type { PackedZipEntry } from './zipArchive';

const FLUSH_LENGTH = 32_768;

/**
 * A text file inside a ZIP archive. It is compressed while it is written, so that the whole text is never in memory.
 */
export interface ZipEntryWriter {
  write(text: string): void;
  close(): PackedZipEntry;
}

export function createZipEntryWriter(name: string): ZipEntryWriter {
  const pieces: Uint8Array[] = [];
  const deflate = new Deflate({ level: 1, mem: 3 }, (piece) => pieces.push(piece));
  let waiting = '';
  let size = 0;
  let crc = 0;

  function flush(last: boolean): void {
    const bytes = strToU8(waiting);
    waiting = '';
    size += bytes.length;
    crc = crc32(bytes, crc);
    deflate.push(bytes, last);
  }

  return {
    write(text) {
      waiting += text;
      if (waiting.length >= FLUSH_LENGTH) flush(false);
    },
    close() {
      flush(true);
      return { name, pieces, deflated: true, size, crc };
    },
  };
}
