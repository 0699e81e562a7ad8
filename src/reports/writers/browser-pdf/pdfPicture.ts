import { createCanvas } from '@/platform/canvas';
import { base64ToBytes } from '../base64';
import type { PdfObjects } from './pdfObjects';

/** Adds a picture to the file, on a white background. PNG pictures keep every pixel, all others become JPEG. */
export function writePdfPicture(pdf: PdfObjects, picture: HTMLImageElement): number {
  const { naturalWidth: width, naturalHeight: height } = picture;
  const { canvas, context } = createCanvas(width, height);
  context.fillStyle = '#ffffff';
  context.fillRect(0, 0, width, height);
  context.drawImage(picture, 0, 0);

  const entries = `/Type /XObject /Subtype /Image /Width ${width} /Height ${height} /ColorSpace /DeviceRGB /BitsPerComponent 8`;
  if (!picture.src.startsWith('data:image/png')) {
    const [, jpeg = ''] = canvas.toDataURL('image/jpeg', 0.9).split(',');
    return pdf.writeStream(base64ToBytes(jpeg), `${entries} /Filter /DCTDecode`);
  }
  const { data } = context.getImageData(0, 0, width, height);
  const withoutAlpha = data.filter((_part, index) => index % 4 !== 3);
  return pdf.writeDeflated(new Uint8Array(withoutAlpha.buffer), entries);
}
