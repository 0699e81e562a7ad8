/** The names of all screenshots, oldest first. */
export const capturedPictures: string[] = [];

export async function captureView(_view: unknown, fileBase: string): Promise<string> {
  capturedPictures.push(fileBase);
  return `file:///cache/${fileBase}.png`;
}

export async function captureViewAsJpeg(): Promise<string | null> {
  return 'file:///cache/screen-part.jpg';
}
