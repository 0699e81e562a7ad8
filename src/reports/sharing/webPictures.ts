import { cutText } from '@/core/text/cutText';
import { canvasToPng, createCanvas } from '@/platform/canvas';
import { fileStore } from '@/platform/fileStore';
import { timeStampedFileName } from '@/reports/writers/exportNames';
import { loadHarboLogoDataUri } from './companyLogo';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from './companyName';
import type { ReportPictureRow } from './pictureLines';
import { shareOrCollectFile } from './shareOrCollectFile';

export interface TransferVoucherPicture {
  readonly rows: readonly ReportPictureRow[];
  readonly docType: string;
  readonly title: string;
  readonly amountStr: string;
  readonly fileBase: string;
}

const INK = '#0F172A';
const MUTED = '#64748B';
const FAINT = '#94A3B8';
const LINE = '#E2E8F0';
const EDGE = 24;
const TEXT_EDGE = 44;
const ROW_HEIGHT = 42;

/** Draws the voucher of a transfer with the company's logo, and downloads the picture in the browser. */
export async function shareBrandedTransferVoucherImageWeb(voucher: TransferVoucherPicture): Promise<void> {
  expectBrowser();
  const source = await loadHarboLogoDataUri();
  const rows = voucher.rows.filter(({ value }) => value.trim());
  const height = 48 + (source ? 138 : 108) + 96 + ROW_HEIGHT * rows.length + 36;
  const { canvas, context } = createPicture(600, height, '#EEF2F7');
  drawCard(context, 600, height, 22);

  const middle = 300;
  let y = 42;
  const logo = source && (await loadLogo(source));
  if (logo) {
    const scale = Math.min(220 / logo.width, 52 / logo.height, 1);
    context.drawImage(logo, middle - (logo.width * scale) / 2, y, logo.width * scale, logo.height * scale);
    y += logo.height * scale + 10;
  }
  context.textAlign = 'center';
  drawText(context, HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME, middle, y + 12, 700, 13, INK);
  drawText(context, voucher.docType.toUpperCase(), middle, y + 28, 600, 11, MUTED);
  context.font = fontOf(800, 22);
  drawText(context, fittingText(context, voucher.title, 600 - 2 * TEXT_EDGE), middle, y + 50, 800, 22, INK);
  drawText(context, 'Amount transferred', middle, y + 78, 600, 11, MUTED);
  drawText(context, voucher.amountStr, middle, y + 108, 900, 30, INK);
  drawRows(context, rows, y + 150, 556);
  context.textAlign = 'center';
  drawText(context, HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME, middle, height - 36, 500, 12, FAINT);
  await savePicture(canvas, voucher.fileBase);
}

/** Draws bank details with a title and a stamp, and downloads the picture in the browser. */
export async function sharePlainBankDetailImageWeb(
  title: string,
  details: readonly ReportPictureRow[],
  fileBase: string,
): Promise<void> {
  expectBrowser();
  const rows = details.filter(({ value }) => value.trim() && value !== '—');
  const height = 104 + ROW_HEIGHT * rows.length + 52 + 28;
  const { canvas, context } = createPicture(560, height, '#F8FAFC');
  drawCard(context, 560, height, 16);

  const middle = 280;
  const name = title.trim() || 'Bank account';
  context.textAlign = 'center';
  drawText(context, cutText(name, 42), middle, 52, 700, 18, INK);
  const stampTop = drawRows(context, rows, 80, 516) + 10;
  context.beginPath();
  context.roundRect(TEXT_EDGE, stampTop, 472, 52, 10);
  context.setLineDash([6, 4]);
  context.lineWidth = 2;
  context.strokeStyle = FAINT;
  context.stroke();
  context.textAlign = 'center';
  drawText(context, cutText(name.toUpperCase(), 46), middle, stampTop + 32, 700, 13, '#475569');
  await savePicture(canvas, fileBase);
}

function expectBrowser(): void {
  if (typeof document === 'undefined') throw new Error('Picture export is only available on web.');
}

function createPicture(width: number, height: number, ground: string) {
  const picture = createCanvas(width, height);
  picture.context.fillStyle = ground;
  picture.context.fillRect(0, 0, width, height);
  return picture;
}

function drawCard(context: CanvasRenderingContext2D, width: number, height: number, radius: number): void {
  context.beginPath();
  context.roundRect(EDGE, EDGE, width - 2 * EDGE, height - 2 * EDGE, radius);
  context.fillStyle = '#FFFFFF';
  context.fill();
  context.lineWidth = 1;
  context.strokeStyle = LINE;
  context.stroke();
}

/** Returns where the last row ends. */
function drawRows(
  context: CanvasRenderingContext2D,
  rows: readonly ReportPictureRow[],
  top: number,
  right: number,
): number {
  for (const [index, { label, value }] of rows.entries()) {
    const y = top + index * ROW_HEIGHT;
    context.textAlign = 'left';
    drawText(context, label, TEXT_EDGE, y + 14, 500, 14, MUTED);
    const room = right - TEXT_EDGE - context.measureText(label).width - 16;
    context.textAlign = 'right';
    context.font = fontOf(700, 14);
    drawText(context, fittingText(context, cutText(value, 48), room), right, y + 14, 700, 14, INK);
    context.fillStyle = LINE;
    context.fillRect(TEXT_EDGE, y + ROW_HEIGHT - 18, right - TEXT_EDGE, 1);
  }
  return top + rows.length * ROW_HEIGHT;
}

/** Shortens the text until it fits into `room` pixels in the current font. */
function fittingText(context: CanvasRenderingContext2D, text: string, room: number): string {
  if (context.measureText(text).width <= room) return text;
  const letters = [...text];
  while (letters.length > 1 && context.measureText(`${letters.join('')}…`).width > room) letters.pop();
  return `${letters.join('').trimEnd()}…`;
}

function fontOf(weight: number, size: number): string {
  return `${weight} ${size}px system-ui, -apple-system, sans-serif`;
}

function drawText(
  context: CanvasRenderingContext2D,
  text: string,
  x: number,
  baseline: number,
  weight: number,
  size: number,
  colour: string,
): void {
  context.font = fontOf(weight, size);
  context.fillStyle = colour;
  context.fillText(text, x, baseline, context.canvas.width - 2 * TEXT_EDGE);
}

/** Null if the logo can't be loaded. The picture is then drawn without it. */
function loadLogo(source: string): Promise<HTMLImageElement | null> {
  return new Promise((resolve) => {
    const logo = new Image();
    logo.onload = () => resolve(logo);
    logo.onerror = () => resolve(null);
    logo.src = source;
  });
}

async function savePicture(canvas: HTMLCanvasElement, fileBase: string): Promise<void> {
  const base = fileBase.replace(/[^A-Za-z0-9_.-]+/g, '_').slice(0, 80) || 'voucher';
  const png = await canvasToPng(canvas);
  const location = await fileStore.write(timeStampedFileName(base, '.png'), new Uint8Array(await png.arrayBuffer()));
  await shareOrCollectFile(location, { mimeType: 'image/png' });
}
