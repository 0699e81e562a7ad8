/*
 * Puts a truck's full plate in place of the three letters it ends in, but only where one truck of
 * the file fits and the word has no other reading.
 */
import { isTown } from '@/assistant/answers/logistics/places';
import { readRequest } from '@/assistant/requests/readRequest';
import type { FileEntry } from './fileEntries';

const isLetteredSo = (truck: string, letters: string) => truck.toLowerCase().endsWith(letters.toLowerCase());

/**
 * Letters after a digit and a space are passed over, so the "DLK" of "T 726 DLK" isn't swapped for
 * the whole plate again.
 */
const LETTERS_OF_PLATE = /(?<![\p{L}\d])(?<!\d\s)[a-z]{3}(?![\p{L}\d])/giu;
/** "DUG jumla ngapi?": the only truck of the file with these letters, where they mean nothing else. */
export function withTrucksOfFile(words: string, entries: readonly FileEntry[]): string {
  const trucks = [...new Set(entries.flatMap(({ truck }) => truck ?? []))];
  const hasAny = words.match(LETTERS_OF_PLATE)?.some((word) => trucks.some((truck) => isLetteredSo(truck, word)));
  if (!hasAny) return words;
  const { left } = readRequest(words);
  return words.replace(LETTERS_OF_PLATE, (word) => {
    // A second match is enough to leave the word as typed.
    const [truck, another] = trucks.filter((each) => isLetteredSo(each, word));
    return truck && !another && left.includes(word.toLowerCase()) && !isTown(word) ? truck : word;
  });
}
