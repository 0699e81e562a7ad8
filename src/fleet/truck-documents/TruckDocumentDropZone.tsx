import type { PropsWithChildren } from 'react';
import { View } from 'react-native';

import type { ChosenDocument } from '@/platform/documentPicker';

export interface TruckDocumentDropZoneProps extends PropsWithChildren {
  onDroppedFile(file: ChosenDocument): void;
}

/** Nothing is dropped on a phone. */
export function TruckDocumentDropZone({ children }: TruckDocumentDropZoneProps) {
  return <View>{children}</View>;
}
