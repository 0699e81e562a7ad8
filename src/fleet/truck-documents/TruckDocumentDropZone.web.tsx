import { type DragEvent, useState } from 'react';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS } from '@/core/theme/palette';
import { createPickedDocument } from '@/platform/documentPicker';

import type { TruckDocumentDropZoneProps } from './TruckDocumentDropZone';

export type { TruckDocumentDropZoneProps } from './TruckDocumentDropZone';

/** If several files are dropped here, only the first is used. */
export function TruckDocumentDropZone({ onDroppedFile, children }: TruckDocumentDropZoneProps) {
  const { palette } = usePremiumTheme();
  const [isOver, setOver] = useState(false);
  const drop = (event: DragEvent) => {
    event.preventDefault();
    setOver(false);
    const [file] = event.dataTransfer.files;
    if (!file) return;
    const { name, type: mime, size } = file;
    onDroppedFile(createPickedDocument({ name, mime, size, uri: URL.createObjectURL(file) }, file));
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside do the same for the keyboard
    <div
      onDragOver={(event) => {
        event.preventDefault();
        setOver(true);
      }}
      onDragLeave={() => setOver(false)}
      onDrop={drop}
      style={{
        display: 'flex',
        flexDirection: 'column',
        borderRadius: PREMIUM_RADIUS.control,
        outline: isOver ? `2px dashed ${accentTextColour(palette)}` : 'none',
      }}
    >
      {children}
    </div>
  );
}
