import type { PropsWithChildren } from 'react';
import { View } from 'react-native';

import type { ChosenDocument } from '@/platform/documentPicker';

export interface TruckDocumentDropZoneProps extends PropsWithChildren {
  onDroppedFile(file: ChosenDocument): void;
}

/** Does nothing on phones, which have no drag and drop. */
export function TruckDocumentDropZone({ children }: TruckDocumentDropZoneProps) {
  return <View>{children}</View>;
}
