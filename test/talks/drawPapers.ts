import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';

import { exportWeb } from '../../scripts/exportWeb';
import { openSeat, TEST_PAGES_FOLDER } from '../browser/openSeat';

/** How a phone has taken a paper. */
interface Photo {
  /** In degrees. */
  readonly tilt?: number;
  /** In pixels. */
  readonly blur?: number;
  /** From 0, black, to 1. */
  readonly dim?: number;
  /** From 0 to 1. */
  readonly grain?: number;
}

interface Drawn {
  readonly name: string;
  readonly html?: string;
  readonly photo?: Photo;
  /** What the reader of the browser has seen in it. */
  seen?: unknown;
}

interface Talk {
  readonly id: string;
  readonly turns: readonly (string | { readonly files: readonly Drawn[] })[];
}

const READERS = 7;
const GRAIN = `<svg xmlns='http://www.w3.org/2000/svg' width='300' height='300'><filter id='n'><feTurbulence type='fractalNoise' baseFrequency='0.8' numOctaves='3'/></filter><rect width='100%' height='100%' filter='url(#n)'/></svg>`;

function photoOf(html: string, { tilt = 0, blur = 0, dim = 1, grain = 0 }: Photo): string {
  return `<body style="margin:0;background:#fff"><div id="photo" style="position:relative;display:inline-block;padding:48px;background:#7a6a58;filter:blur(${blur}px) brightness(${dim})">
    <div style="display:inline-block;background:#fdfcf7;padding:14px;transform:rotate(${Math.abs(tilt) < 45 ? tilt : 0}deg)">${html}</div>
    <div style="position:absolute;inset:0;opacity:${grain};background:url(&quot;data:image/svg+xml,${encodeURIComponent(GRAIN)}&quot;)"></div>
  </div></body>`;
}

/** Turned by a quarter or more, as phones keep them when they are held by their side. */
async function turned(page: Page, address: string, turn: number): Promise<string> {
  if (turn === 0) return address;
  return page.evaluate(
    async ([from, degrees]) => {
      const image = await createImageBitmap(await (await fetch(from)).blob());
      const canvas = document.createElement('canvas');
      const isUpright = degrees % 180 === 0;
      [canvas.width, canvas.height] = isUpright ? [image.width, image.height] : [image.height, image.width];
      const context = canvas.getContext('2d');
      context?.translate(canvas.width / 2, canvas.height / 2);
      context?.rotate((degrees * Math.PI) / 180);
      context?.drawImage(image, -image.width / 2, -image.height / 2);
      return canvas.toDataURL('image/jpeg', 0.85);
    },
    [address, turn] as const,
  );
}

/** `tsx test/talks/drawPapers.ts talks.json` draws what its talks hand over as `html`, and notes what is read in it. */
async function main(file: string): Promise<void> {
  const talks: readonly Talk[] = JSON.parse(readFileSync(file, 'utf8'));
  const pictures = `${file}.pictures`;
  mkdirSync(pictures, { recursive: true });
  if (!existsSync(TEST_PAGES_FOLDER)) await exportWeb(TEST_PAGES_FOLDER, { TEST_PAGES: '1' });
  const papers = talks.flatMap(({ id, turns }) =>
    turns
      .flatMap((turn) => (typeof turn === 'string' ? [] : turn.files))
      .filter(({ html }) => html)
      .map((paper, at) => ({ paper, name: `${id}-${at + 1}.jpg` })),
  );
  const seat = await openSeat();
  const readers = Array.from({ length: READERS }, async () => {
    const reader = await seat.openTestPage('picture-reader', { size: 'desktop' });
    const table = await reader.context().browser()?.newPage({ deviceScaleFactor: 2.5 });
    if (!table) return;
    await reader.waitForFunction(() => 'readPicture' in globalThis);
    for (let next = papers.shift(); next; next = papers.shift()) {
      const { html = '', photo = {} } = next.paper;
      await table.setContent(photoOf(html, photo));
      const taken = await table.locator('#photo').screenshot({ type: 'jpeg', quality: 85 });
      const turn = Math.abs(photo.tilt ?? 0) < 45 ? 0 : (photo.tilt ?? 0);
      const address = await turned(reader, `data:image/jpeg;base64,${taken.toString('base64')}`, turn);
      writeFileSync(join(pictures, next.name), Buffer.from(address.split(',')[1] ?? '', 'base64'));
      next.paper.seen = await reader
        .evaluate(
          (from) => (globalThis as unknown as { readPicture(from: string): unknown }).readPicture(from),
          address,
        )
        .catch(() => ({ text: '', blocks: [] }));
    }
  });
  await Promise.all(readers);
  await seat.close();
  writeFileSync(file, JSON.stringify(talks, null, 1));
}

void main(process.argv[2] ?? '');
