import type { PropsWithChildren } from 'react';
import { View } from 'react-native';

import type { PickedDocument } from '@/platform/documentPicker';

export interface TruckDocumentDropZoneProps extends PropsWithChildren {
  onDroppedFile(file: PickedDocument): void;
}

/** Does nothing on phones, which have no drag and drop. */
export function TruckDocumentDropZone({ children }: TruckDocumentDropZoneProps) {
  return <View>{children}</View>;
}
