// @ts-check

/** @typedef {import('./bundleModules').Artifact} Artifact */

/**
 * Lets a part of the app arrive in several files. Their modules are defined together, once all of them are there:
 * a module that runs before one that it uses has come fails for good.
 *
 * @param {Artifact} first Runs before any part is asked for.
 * @param {Artifact[]} scripts
 * @param {Map<string, string[]>} needs The files that a part needs beside its own.
 */
function bringTogether(first, scripts, needs) {
  const held = new Set([...needs].flatMap(([file, others]) => [file, ...others]));
  for (const script of scripts) {
    const file = `/${script.filename}`;
    if (held.has(file)) script.source = `__hold(${JSON.stringify(file)},()=>{${script.source}\n});`;
  }
  first.source = `(${loadTogether})(${JSON.stringify(Object.fromEntries(needs))});\n${first.source}`;
}

/**
 * Runs in the browser.
 *
 * @param {Record<string, string[]>} needs
 */
function loadTogether(needs) {
  /** @type {Map<string, () => void>} */
  const held = new Map();
  /** @type {((file: string) => Promise<void>) | undefined} */
  let load;
  Object.assign(globalThis, {
    __hold: (/** @type {string} */ file, /** @type {() => void} */ define) => held.set(file, define),
  });
  // The bundler's runtime sets it once, and asks for it with each part.
  Object.defineProperty(globalThis, '__loadBundleAsync', {
    set(loadFile) {
      load = loadFile;
    },
    get() {
      const loadFile = load;
      if (!loadFile) return undefined;
      return async (/** @type {string} */ part) => {
        const files = [...(needs[part] ?? []), part];
        await Promise.all(files.map(loadFile));
        for (const file of files) held.get(file)?.();
        for (const file of files) held.delete(file);
      };
    },
  });
}

module.exports = { bringTogether };
