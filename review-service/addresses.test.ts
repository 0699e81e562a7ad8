import { readdirSync, readFileSync } from 'node:fs';

import { createFaults } from './faults';
import { createReviewApp } from './reviewApp';
import { createSide } from './side';

/** A text that begins with a slash. Its query isn't part of the match. */
const ADDRESS = /(?<=['`])\/[a-z](?:\$\{[^}]*\}|[\w/.-])*(?=['`?])/g;

/** Device adapters name files, but no addresses of the company's server. */
const WITH_ADDRESSES = /^(?!platform\/).*(?<!\.test(?:\.web)?)\.tsx?$/;

const sides = { live: createSide('live'), review: createSide('review') };
const paths = createReviewApp(sides, createFaults()).routes.map(({ path }) => path.replace('/api', '').split('/'));

/**
 * `*` stands for an inserted value, which fits everything. `:step{start|close}` fits both words, `:id` fits no word.
 */
function fits(part: string, ofPath = ''): boolean {
  const words = /\{(.*)\}/.exec(ofPath)?.[1]?.split('|') ?? [ofPath];
  return part.includes('*') || words.includes(part);
}

/** True for the beginning of a path, too: some tables list only that. */
function isAnswered(address: string): boolean {
  const parts = address
    .replace(/\$\{[^}]*\}/g, '*')
    .replace(/\/$/, '')
    .split('/');
  return paths.some((path) => parts.length <= path.length && parts.every((part, index) => fits(part, path[index])));
}

it('answers every address in src/', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => WITH_ADDRESSES.test(file));
  const unanswered = files.flatMap((file) => {
    const addresses = readFileSync(`src/${file}`, 'utf8').match(ADDRESS) ?? [];
    return addresses.filter((address) => !isAnswered(address)).map((address) => `src/${file}: ${address}`);
  });
  expect(unanswered).toEqual([]);
});
