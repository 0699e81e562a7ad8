import { strToU8, zlibSync } from 'fflate';

/** Writes the numbered objects of a PDF file, and the table with their positions. */
export function createPdfObjects() {
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  const offsets: number[] = [];
  let size = 0;

  function put(piece: string | Uint8Array<ArrayBuffer>): void {
    const bytes = typeof piece === 'string' ? latinBytes(piece) : piece;
    pieces.push(bytes);
    size += bytes.length;
  }

  // The special characters in the second line tell programs that this isn't a text file.
  put('%PDF-1.7\n%\u00e2\u00e3\u00cf\u00d3\n');

  /** Reserves an object's number, so that other objects can refer to it before it is written. */
  function reserve(): number {
    return offsets.push(0);
  }

  function write(content: string, id = reserve()): number {
    offsets[id - 1] = size;
    put(`${id} 0 obj\n${content}\nendobj\n`);
    return id;
  }

  /** Writes binary data. `entries` describes the data, in the syntax of a PDF dictionary. */
  function writeStream(bytes: Uint8Array<ArrayBuffer>, entries = '', id = reserve()): number {
    offsets[id - 1] = size;
    put(`${id} 0 obj\n<< ${entries} /Length ${bytes.length} >>\nstream\n`);
    put(bytes);
    put('\nendstream\nendobj\n');
    return id;
  }

  return {
    reserve,
    write,
    writeStream,
    writeDeflated(content: string | Uint8Array, entries = '', id = reserve()): number {
      const bytes = zlibSync(typeof content === 'string' ? strToU8(content) : content, { level: 4 });
      return writeStream(bytes, `/Filter /FlateDecode ${entries}`, id);
    },
    finish(catalog: number): Blob {
      const table = offsets.map((offset) => `${String(offset).padStart(10, '0')} 00000 n \n`).join('');
      const count = offsets.length + 1;
      const trailer = `<< /Size ${count} /Root ${catalog} 0 R >>`;
      const start = size;
      put(`xref\n0 ${count}\n0000000000 65535 f \n${table}trailer\n${trailer}\nstartxref\n${start}\n%%EOF\n`);
      return new Blob(pieces, { type: 'application/pdf' });
    },
  };
}

export type PdfObjects = ReturnType<typeof createPdfObjects>;

function latinBytes(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(text, (character) => character.charCodeAt(0));
}
