import { useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary } from '@/core/http/authedCalls';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';
import { bytesToBase64 } from '@/reports/writers/base64';

import { employeeInitials } from './hrDocuments';
import { detectViewableFileType } from './pickedHrDocument';

interface EmployeePhotoProps {
  readonly token: string;
  readonly employeeId: string;
  readonly fullName: string;
  readonly hasPhoto: boolean;
}

const SIZE = 72;

/** An employee's photo. Shows the initials until it has loaded, or if there is no photo. */
export function EmployeePhoto({ token, employeeId, fullName, hasPhoto }: EmployeePhotoProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.badge}>
      <Text aria-hidden style={styles.initials}>
        {employeeInitials(fullName)}
      </Text>
      {hasPhoto && <Photo key={employeeId} token={token} employeeId={employeeId} fullName={fullName} />}
    </View>
  );
}

function Photo({ token, employeeId, fullName }: Omit<EmployeePhotoProps, 'hasPhoto'>) {
  const styles = useStyles(buildStyles);
  const [viewModel] = useState(() => createPhotoViewModel(token, employeeId));
  const { address } = useStore(viewModel.store);
  useAutoReload(viewModel);
  if (!address.value) return null;
  return (
    <Image
      source={{ uri: address.value }}
      role="img"
      accessible
      accessibilityLabel={`Photo of ${fullName}`}
      style={styles.photo}
    />
  );
}

interface PhotoState {
  readonly address: Loaded<string>;
}

function createPhotoViewModel(token: string, employeeId: string) {
  const viewModel = createViewModel<PhotoState>({ address: LOADING });
  const path = apiPath`/hr/employees/${employeeId}/photo`;
  autoLoadField(viewModel, 'address', {
    dependsOn: [path],
    async load() {
      const { bytes } = await fetchAuthedBinary(path, token);
      return `data:${detectViewableFileType(bytes) ?? 'image/jpeg'};base64,${bytesToBase64(bytes)}`;
    },
  });
  return viewModel;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    badge: {
      width: SIZE,
      height: SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: SIZE / 2,
      backgroundColor: palette.line,
      overflow: 'hidden',
    },
    initials: { fontSize: 24, fontWeight: '800', color: palette.ink },
    photo: { ...StyleSheet.absoluteFill, width: SIZE, height: SIZE },
  });
