import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

import { SHARED_SENTENCES, translateToSwahili } from './translateToSwahili';

it('has only sentences that the app still says', () => {
  const core = join(__dirname, '..');
  const files = readdirSync(core, { recursive: true, encoding: 'utf8' }).filter((name) =>
    /(?<!inSwahili|test)\.tsx?$/.test(name),
  );
  const code = files.map((name) => readFileSync(join(core, name), 'utf8')).join('\n');
  expect(SHARED_SENTENCES.map(([en]) => en).filter((en) => !code.includes(`'${en}'`))).toEqual([]);
});

it('leaves what the server has written', () => {
  expect(translateToSwahili('Picha hazikufika.\nA server error occurred. Try again later.\nRoute 7 is closed.')).toBe(
    'Picha hazikufika.\nMfumo wa ofisi una hitilafu. Jaribu tena baadaye.\nRoute 7 is closed.',
  );
});
