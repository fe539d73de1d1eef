import { existsSync } from 'node:fs';

/** Ends with one clear sentence in place of a stack trace. */
export function stop(sentence) {
  console.error(sentence);
  process.exit(1);
}

export function needNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    stop(`Rareze needs Node.js 20.19.4 or newer, and this is ${process.versions.node}.`);
  }
}

export function needPackages() {
  if (!existsSync('node_modules/vitest')) stop('The packages are missing: run "npm ci" first.');
}

/** Imports a build tool, or says that the packages are missing. */
export async function tool(name) {
  try {
    return await import(name);
  } catch (error) {
    if (error.code !== 'ERR_MODULE_NOT_FOUND') throw error;
    return stop(`The build tool "${name}" is missing: run "npm ci" first.`);
  }
}
