import { StyleSheet, Text, View } from 'react-native';

export function QimOperationsApp() {
  return (
    <View style={styles.page}>
      <Text style={styles.text}>This is the operations app; its pages are not built yet.</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24, backgroundColor: '#FFFFFF' },
  text: { fontSize: 16, lineHeight: 24, textAlign: 'center', color: '#122033' },
});
