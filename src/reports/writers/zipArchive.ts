import { strToU8 } from 'fflate';
import { crc32 } from './crc32';

export interface StoredZipEntry {
  readonly name: string;
  readonly bytes: Uint8Array;
}

/** A file in a ZIP archive. `pieces` are its bytes, which are compressed if `deflated` is true. */
export interface PackedZipEntry {
  readonly name: string;
  readonly pieces: readonly Uint8Array[];
  readonly deflated: boolean;
  /** Size and checksum of the uncompressed file. */
  readonly size: number;
  readonly crc: number;
}

const LOCAL_HEADER_BYTES = 30;
const CENTRAL_HEADER_BYTES = 46;
const END_RECORD_BYTES = 22;
const FORMAT_VERSION = 20;
const NAME_IS_UTF8 = 0x0800;

export function buildStoredZip(entries: readonly StoredZipEntry[]): Uint8Array<ArrayBuffer> {
  return buildZipArchive(entries.map(buildUncompressedZipEntry));
}

export function buildUncompressedZipEntry({ name, bytes }: StoredZipEntry): PackedZipEntry {
  return { name, pieces: [bytes], deflated: false, size: bytes.length, crc: crc32(bytes) };
}

export function buildZipArchive(entries: readonly PackedZipEntry[]): Uint8Array<ArrayBuffer> {
  const files = entries.map((entry) => ({
    ...entry,
    nameBytes: strToU8(entry.name),
    packedSize: entry.pieces.reduce((total, piece) => total + piece.length, 0),
  }));
  const directoryStart = files.reduce(
    (total, file) => total + LOCAL_HEADER_BYTES + file.nameBytes.length + file.packedSize,
    0,
  );
  const directorySize = files.reduce((total, file) => total + CENTRAL_HEADER_BYTES + file.nameBytes.length, 0);
  if (files.length > 0xffff || directoryStart + directorySize > 0xffffffff) {
    throw new Error("Couldn't create the ZIP file. There are too many files, or they are too large.");
  }

  const archive = new Uint8Array(directoryStart + directorySize + END_RECORD_BYTES);
  const view = new DataView(archive.buffer);
  const written = dosTimeAndDate(new Date());
  let position = 0;
  let directory = directoryStart;

  for (const file of files) {
    view.setUint32(directory, 0x02014b50, true);
    view.setUint16(directory + 4, FORMAT_VERSION, true);
    writeEntryFields(directory + 6, file);
    view.setUint32(directory + 42, position, true);
    archive.set(file.nameBytes, directory + CENTRAL_HEADER_BYTES);
    directory += CENTRAL_HEADER_BYTES + file.nameBytes.length;

    view.setUint32(position, 0x04034b50, true);
    writeEntryFields(position + 4, file);
    position += LOCAL_HEADER_BYTES;
    for (const piece of [file.nameBytes, ...file.pieces]) {
      archive.set(piece, position);
      position += piece.length;
    }
  }

  view.setUint32(directory, 0x06054b50, true);
  view.setUint16(directory + 8, files.length, true);
  view.setUint16(directory + 10, files.length, true);
  view.setUint32(directory + 12, directorySize, true);
  view.setUint32(directory + 16, directoryStart, true);
  return archive;

  /** Writes the fields that are the same in a file's own header and in its directory entry. */
  function writeEntryFields(at: number, file: (typeof files)[number]): void {
    view.setUint16(at, FORMAT_VERSION, true);
    view.setUint16(at + 2, NAME_IS_UTF8, true);
    view.setUint16(at + 4, file.deflated ? 8 : 0, true);
    view.setUint16(at + 6, written.time, true);
    view.setUint16(at + 8, written.date, true);
    view.setUint32(at + 10, file.crc, true);
    view.setUint32(at + 14, file.packedSize, true);
    view.setUint32(at + 18, file.size, true);
    view.setUint16(at + 22, file.nameBytes.length, true);
  }
}

/** The ZIP format stores local time in steps of two seconds, beginning in 1980. */
function dosTimeAndDate(at: Date): { readonly time: number; readonly date: number } {
  return {
    time: at.getHours() * 2048 + at.getMinutes() * 32 + Math.floor(at.getSeconds() / 2),
    date: (Math.max(at.getFullYear(), 1980) - 1980) * 512 + (at.getMonth() + 1) * 32 + at.getDate(),
  };
}
