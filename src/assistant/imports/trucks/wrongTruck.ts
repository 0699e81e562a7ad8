import { type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { formatSystemTruckPlate, normTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { isOfUnknownTruck } from './othersTrucks';

const NUMBERED = /(?<!\p{L})mstari (\d{1,3})(?!\d)/iu;
/** What stands behind it is the right one: "hiyo DGM ni DMG" */
const IS = /(?<!\p{L})(?:ni|iwe|is|it['’]s)\s+(?:(?:ya|la|za|lori|gari|truck)\s+)*$/iu;
const lettersOf = (plate: string) => /[A-Z]{3}$/.exec(normTruckPlate(plate))?.[0] ?? '';

/**
 * "T 617 DRA hatuna, ni T 617 DAR", "gari ya pili ni T 379 DMG sio DGM", "hiyo DGM ni DMG": the right truck of all lines whose own isn't
 * the company's, as commands.
 */
export function linesOfWrongTruck(words: string, open: ExpenseImportSession): readonly string[] {
  const plates = platesIn(words);
  const rest = plates.reduce((left, plate) => left.replace(plate, ' '), words.replace(NUMBERED, ' '));
  const namesFor = (plate: string) => [
    ...plates.filter((said) => truckPlatesMatch(said, plate)),
    ...rest.split(/[^A-Z]+/).filter((letters) => letters && letters === lettersOf(plate)),
  ];
  const isRight = (plate: string) => namesFor(plate).some((name) => IS.test(words.slice(0, words.lastIndexOf(name))));
  if (/\d/.test(rest) || leaves(rest)) return [];
  const found = open.rows.flatMap((row, at) => {
    const { unknownPlate, likelyTruck, isSkipped } = row;
    if (!unknownPlate || isSkipped || !isOfUnknownTruck(row) || namesFor(unknownPlate).length === 0) return [];
    const [other = likelyTruck, another] = plates.filter((plate) => !truckPlatesMatch(plate, unknownPlate));
    return other && !another && isRight(other)
      ? { line: lineAt(open.rows, at), truck: formatSystemTruckPlate(other) }
      : [];
  });
  // Whoever denies the truck of other lines has counted the trucks, and not the lines.
  const numbered = found.filter(({ line }) => line === Number(NUMBERED.exec(words)?.[1]));
  return (numbered.length > 0 ? numbered : found).map(({ line, truck }) => `mstari ${line} lori ${truck}`);
}
