import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

export interface PictureSize {
  readonly width: number;
  readonly height: number;
}

/** In pixels of the upright picture, however the user held the camera. */
export interface PictureArea extends PictureSize {
  readonly originX: number;
  readonly originY: number;
}

export interface PictureCropper {
  sizeOf(location: string): Promise<PictureSize>;
  /** Saves the area, or the whole picture, as a JPEG whose longer side has at most `longestSide` pixels. */
  cut(location: string, area: PictureArea | null, longestSide: number): Promise<CroppedPicture>;
}

export interface CroppedPicture {
  readonly location: string;
  /** Length of the picture as base64 text. */
  readonly characters: number;
}

export const pictureCropper: PictureCropper = {
  async sizeOf(location) {
    const work = ImageManipulator.manipulate(location);
    const picture = await work.renderAsync();
    const { width, height } = picture;
    free(work, picture);
    return { width, height };
  },
  async cut(location, area, longestSide) {
    const { width, height } = area ?? (await pictureCropper.sizeOf(location));
    const work = ImageManipulator.manipulate(location);
    if (area) work.crop({ ...area });
    if (Math.max(width, height) > longestSide) {
      work.resize(width > height ? { width: longestSide } : { height: longestSide });
    }
    const picture = await work.renderAsync();
    const { uri, base64 = '' } = await picture.saveAsync({ compress: 0.8, format: SaveFormat.JPEG, base64: true });
    free(work, picture);
    return { location: uri, characters: base64.length };
  },
};

/** A photo takes 50 MB of memory, and phones end apps that need too much. */
function free(...pictures: readonly { release(): void }[]): void {
  for (const picture of pictures) picture.release();
}
