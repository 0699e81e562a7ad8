// @ts-check
const { createHash } = require('node:crypto');

const { bringTogether } = require('./bringTogether');
const {
  reach,
  readModules,
  startingModules,
  textWithLoads,
  withModulesCompiledAhead,
  withoutModules,
} = require('./bundleModules');
const { groupCode, lazyParts } = require('./sharedCode');

/** @typedef {import('./bundleModules').Artifact} Artifact */

/** Files of record kinds. The list screen is always loaded together with them. */
const RECORD_KIND = /\/\w+Kinds?-/;
const LIST = /\/RecordListScreen-/;
const COMMON = /\/__common-[0-9a-f]+/;
/**
 * Tells browsers that support this to compile the whole file in the background while it loads. Otherwise the page has to
 * wait for each function's first call, which was a quarter of its work before a list's first rows. The first page's own
 * files don't get this line: the page has to wait for them anyway, and half of their functions are only needed later.
 */
const COMPILED_AHEAD = '//# allFunctionsCalledOnLoad\n';
/** Longer files, in characters, are split in two. Browsers compile both halves at the same time. */
const LONG = 120_000;

/**
 * Makes the first page load faster. The bundler adds all code that two lazily loaded parts share to the first page, so
 * that every new feature would slow down the sign-in. This moves such code out again: into the part that needs it or, if
 * several do, into a shared file that loads together with the first of them.
 *
 * @param {Artifact[]} artifacts The files of a web build. They are changed in place.
 */
function lightenFirstPage(artifacts) {
  const common = artifacts.find(({ filename }) => COMMON.test(filename));
  // Source maps would no longer match the moved code, so builds with source maps stay unchanged.
  if (!common || artifacts.some(({ type }) => type === 'map')) return;
  const scripts = artifacts.filter(({ type }) => type === 'js');
  const changed = new Set([common]);
  /**
   * @param {string} name
   * @param {string} source
   */
  const addFile = (name, source) => {
    const mark = createHash('md5')
      .update(name + source)
      .digest('hex');
    const filename = common.filename.replace(COMMON, `/${name}-${mark}`);
    const script = { ...common, metadata: { ...common.metadata, isAsync: true }, filename, source };
    for (const files of [artifacts, scripts]) files.push(script);
    changed.add(script);
    return `/${filename}`;
  };

  const first = reach(modulesOf(scripts), startingModules(scripts));
  giveFiles(scripts, first, (id) => addFile(`part${id}`, ''));
  const modules = modulesOf(scripts);
  const late = readModules(common.source).filter(({ id }) => !first.has(id));
  common.source = withoutModules(common.source, late);

  /** @type {Map<string, string[]>} The additional files of each part. */
  const needs = new Map();
  const parts = lazyParts(modules, first, companionOf);
  for (const { users, modules: moved, isCopied } of groupCode(late, parts)) {
    const source = moved.map(({ text }) => text).join('\n');
    const shared = isCopied ? '' : addFile('shared', source);
    for (const part of scripts.filter(({ filename }) => users.has(`/${filename}`))) {
      if (isCopied) part.source = `${source}\n${part.source}`;
      else needs.set(`/${part.filename}`, [...(needs.get(`/${part.filename}`) ?? []), shared]);
      changed.add(part);
    }
  }
  for (const part of scripts.filter(({ filename, source }) => parts.has(`/${filename}`) && source.length > LONG)) {
    const half = addFile('half', takeOut(part, part.source.length / 2));
    needs.set(`/${part.filename}`, [...(needs.get(`/${part.filename}`) ?? []), half]);
    changed.add(part);
  }
  for (const { filename } of scripts) {
    const file = `/${filename}`;
    const companion = companionOf(
      file,
      scripts.map((script) => `/${script.filename}`),
    );
    if (companion) needs.set(file, [...(needs.get(companion) ?? []), companion, ...(needs.get(file) ?? [])]);
  }
  // Splits the first page's code equally between its files.
  const opening = scripts.filter(({ metadata }) => !metadata.isAsync);
  const share = opening.reduce((sum, { source }) => sum + source.length, 0) / opening.length;
  const entry = opening.find(({ source }) => /^__r\(/m.test(source));
  for (const script of opening) {
    if (entry && script !== entry) script.source += `\n${takeOut(entry, share - script.source.length)}`;
    changed.add(script);
  }
  bringTogether(common, scripts, needs);
  for (const script of scripts) {
    script.source = script.metadata.isAsync ? COMPILED_AHEAD + script.source : withModulesCompiledAhead(script.source);
  }
  renameChanged(scripts, [...changed]);
}

/**
 * Removes modules from a file, up to a total length, and returns their code.
 *
 * @param {Artifact} script
 * @param {number} length
 */
function takeOut(script, length) {
  let left = length;
  const taken = readModules(script.source).filter(({ text }) => {
    if (text.length > left) return false;
    left -= text.length;
    return true;
  });
  script.source = withoutModules(script.source, taken);
  return taken.map(({ text }) => text).join('\n');
}

/**
 * @param {string} file
 * @param {string[]} files
 */
function companionOf(file, files) {
  return RECORD_KIND.test(file) ? files.find((other) => LIST.test(other)) : undefined;
}

/** @param {Artifact[]} scripts */
function modulesOf(scripts) {
  return new Map(scripts.flatMap(({ source }) => readModules(source)).map((module) => [module.id, module]));
}

/**
 * Creates a file for each lazily imported module that the bundler had put into the first page.
 *
 * @param {Artifact[]} scripts
 * @param {Set<number>} first
 * @param {(id: number) => string} addFile
 */
function giveFiles(scripts, first, addFile) {
  /** @type {Map<number, string>} */
  const files = new Map();
  for (const script of [...scripts]) {
    for (const module of readModules(script.source)) {
      const lacking = [...module.loads].filter(([id, file]) => !file && !first.has(id)).map(([id]) => id);
      if (lacking.length === 0) continue;
      for (const id of lacking) files.set(id, files.get(id) ?? addFile(id));
      const loads = new Map(lacking.map((id) => [id, files.get(id) ?? '']));
      script.source = script.source.replace(module.text, () => textWithLoads(module, loads));
    }
  }
}

/**
 * Renames changed files, because browsers cache a file by its name. Files that mention a renamed one change too, and get
 * a new name as well.
 *
 * @param {Artifact[]} scripts
 * @param {Artifact[]} changed
 */
function renameChanged(scripts, changed) {
  const digest = createHash('md5');
  for (const { source } of changed) digest.update(source);
  const mark = digest.digest('hex').slice(0, 8);
  const renamed = new Set(changed);
  for (const script of renamed) {
    for (const other of scripts) if (other.source.includes(script.filename)) renamed.add(other);
  }
  for (const script of renamed) {
    const name = script.filename;
    const newName = name.replace(/\.js$/, `-${mark}.js`);
    for (const other of scripts) {
      other.source = other.source.replaceAll(name, newName);
      other.metadata.requires = other.metadata.requires?.map((required) => (required === name ? newName : required));
    }
    script.filename = newName;
  }
}

module.exports = { lightenFirstPage };
