import { StyleSheet } from 'react-native';

const INK = '#0F172A';
const MUTED = '#64748B';
const LINE = '#E2E8F0';

/** Styles for documents that are sent to chats as pictures. Always light, even if the sender uses the dark theme. */
export const snapCardStyles = StyleSheet.create({
  card: {
    width: 360,
    paddingHorizontal: 20,
    paddingBottom: 16,
    borderWidth: 1,
    borderColor: LINE,
    borderRadius: 16,
    backgroundColor: '#FFFFFF',
  },
  brand: {
    alignItems: 'center',
    gap: 8,
    marginBottom: 16,
    paddingTop: 20,
    paddingBottom: 14,
    borderBottomWidth: 1,
    borderBottomColor: LINE,
  },
  logo: { width: 200, height: 52 },
  company: { fontSize: 13, fontWeight: '700', letterSpacing: 0.8, textAlign: 'center', color: INK },
  smallCapitals: {
    fontSize: 11,
    fontWeight: '600',
    letterSpacing: 1.2,
    textAlign: 'center',
    textTransform: 'uppercase',
    color: MUTED,
  },
  title: { marginTop: 4, marginBottom: 16, fontSize: 20, fontWeight: '700', textAlign: 'center', color: INK },
  row: { flexDirection: 'row', gap: 12, paddingVertical: 9, borderTopWidth: 1, borderTopColor: LINE },
  // Without these widths, a long word such as a bank reference would push the text out of the picture.
  label: { maxWidth: '42%', fontSize: 14, color: MUTED },
  value: { flex: 1, minWidth: 0, fontSize: 14, fontWeight: '700', textAlign: 'right', color: INK },
  footer: { marginTop: 16, fontSize: 11, textAlign: 'center', color: MUTED },
});
