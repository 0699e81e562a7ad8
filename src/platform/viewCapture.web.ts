import type { ViewInstance } from 'react-native';

import { browserFiles } from './browserFiles';

export async function captureView(view: ViewInstance, fileBase: string): Promise<string> {
  const element: unknown = view;
  if (!(element instanceof HTMLElement)) throw new Error("Couldn't create the picture. Open the page again and retry.");
  const { renderElementAsPng } = await import('./renderElementAsPng');
  const location = `${fileBase}-${Date.now()}.png`;
  browserFiles.set(location, await renderElementAsPng(element));
  return location;
}

export async function captureViewAsJpeg(): Promise<string | null> {
  return null;
}
