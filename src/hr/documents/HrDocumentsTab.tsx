import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { EmployeeChoice } from '@/hr/shell/EmployeeChoice';
import type { EmployeeTabProps } from '@/hr/shell/hrPanelProps';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FieldError } from '@/ui/inputs/FieldError';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { createDocumentUploadViewModel } from './documentUploadViewModel';
import { PaperFacts } from './PaperFacts';

export function HrDocumentsTab({ token, employees, employeeId, onEmployeeId, onMessage }: EmployeeTabProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() =>
    createDocumentUploadViewModel(token, (sentence, isError) => onMessage(sentence, isError ? 'err' : 'ok')),
  );
  const { paper, saved, problem, isVisible, busy } = useStore(viewModel.store);
  useEffect(() => viewModel.showEmployee(employeeId), [viewModel, employeeId]);
  const employee = employees.find(({ id }) => fieldText(id) === employeeId);
  const isUploading = busy.has('upload');
  const picked = paper && `${paper.name} · ${paper.mime}`;
  return (
    <>
      <Text style={styles.hint}>The file stays private. Choose the employee from the list, then a PDF or photo.</Text>
      <View style={styles.halves}>
        <View style={styles.half}>
          <EmployeeChoice employees={employees} employeeId={employeeId} onEmployeeId={onEmployeeId} />
        </View>
        <View style={styles.half}>
          <View style={styles.card}>
            <PaperFacts viewModel={viewModel} />
            <View style={styles.row}>
              <ChoiceChip
                label={isVisible ? 'Employee can see this file' : 'Hidden from the employee'}
                selected={isVisible}
                onPress={() => viewModel.store.setState({ isVisible: !isVisible })}
              />
            </View>
            <View style={styles.row}>
              <ActionButton tone="plain" label="Choose PDF or photo" onPress={() => void viewModel.pick('files')} />
              <ActionButton tone="plain" label="Photo library" onPress={() => void viewModel.pick('gallery')} />
              <ActionButton tone="plain" label="Camera" onPress={() => void viewModel.pick('camera')} />
            </View>
            <FieldError message={problem} />
            <Text role="status" style={picked ? styles.strong : styles.hint}>
              {isUploading ? 'Uploading…' : (picked ?? (saved ? `Saved · ${saved}` : 'No file selected.'))}
            </Text>
            <ActionButton
              label="Upload private file"
              busy={isUploading}
              disabled={!paper || !employee}
              onPress={() => void viewModel.upload(fieldText(employee?.full_name))}
              style={styles.send}
            />
          </View>
        </View>
      </View>
    </>
  );
}
