/*
 * Types the plugin's factory for configurations written in TypeScript, such as Vite's.
 */
import type { Plugin } from 'vite';

export function madeModules(): Plugin;
