import type { Page } from 'playwright-core';

interface Photo {
  /** Rotation of the slip in degrees. */
  readonly tilt?: number;
  /** Blur in pixels. */
  readonly blur?: number;
}

/** Draws a payment slip as a phone would photograph it: on a table, and if wanted crooked or blurred. */
export async function drawSlip(page: Page, lines: readonly string[], photo: Photo = {}): Promise<Buffer> {
  const address = await page.evaluate(
    ({ lines, tilt, blur }) => {
      const canvas = document.createElement('canvas');
      [canvas.width, canvas.height] = [1800, 2400];
      const context = canvas.getContext('2d');
      if (!context) return '';
      context.fillStyle = '#6b5b4b';
      context.fillRect(0, 0, canvas.width, canvas.height);
      context.translate(canvas.width / 2, canvas.height / 2);
      context.rotate((tilt * Math.PI) / 180);
      context.filter = `blur(${blur}px)`;
      context.fillStyle = '#fbfaf4';
      context.fillRect(-650, -900, 1300, 1800);
      context.fillStyle = '#2b2b2b';
      context.font = '50px Arial';
      for (const [index, line] of lines.entries()) context.fillText(line, -580, -780 + index * 105);
      return canvas.toDataURL('image/jpeg', 0.85);
    },
    { lines, tilt: photo.tilt ?? 0, blur: photo.blur ?? 0 },
  );
  return Buffer.from(address.split(',')[1] ?? '', 'base64');
}
