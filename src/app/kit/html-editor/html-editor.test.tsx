/*
 * Plays the part of the editor's page: a mock takes the place of the webview, and reports are
 * handed straight to onMessage. One text is followed from before the editor is ready, through
 * typing and saving, to a page that is loaded again, so each step builds on the state left by the
 * one before.
 */
import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { showInApplication } from '../for-tests';
import type { EditorReport, EditorText } from './editor-page';
import { HTMLEditor } from './html-editor';

it('knows no text before there is an editor, and the newest one from then on', async () => {
  let editor!: HTMLEditor;
  const draw = (value?: string) => (
    <HTMLEditor
      value={value}
      ref={(component: HTMLEditor | null) => {
        if (component) editor = component;
      }}
    />
  );
  const { app, show, close } = await showInApplication(draw('<p>Stored</p>'));
  const postMessage = vi.fn((_: string) => {});
  editor.setReference('webview', { postMessage });
  const getWritten = (): EditorText => JSON.parse(postMessage.mock.lastCall![0]);
  const tell = (report: EditorReport) =>
    act(async () => editor.onMessage({ nativeEvent: { data: JSON.stringify(report) } }));

  expect(editor.value()).toBeUndefined();
  await show(draw('<p>Stored since</p>'));
  expect(postMessage).not.toHaveBeenCalled();

  await tell('ready');
  // Reports have to carry this number, since the editor ignores those with another one.
  const { html, write } = getWritten();
  expect([html, editor.value()]).toEqual(['<p>Stored since</p>', '<p>Stored since</p>']);

  // First comes the given text in the editor's own spelling.
  await tell({ html: '<p>Stored since</p>\n', write });
  expect(app.hasEntries()).toBe(false);
  // The second report under the same number counts as a change by the user.
  await tell({ html: '<p>Typed</p>', write });
  expect(app.hasEntries()).toBe(true);
  await editor.saveEntries(async () => expect(editor.value()).toBe('<p>Typed</p>'));
  expect(app.hasEntries()).toBe(false);

  // The page tells a key that was pressed just before a new text came.
  editor.value('<p>New</p>');
  // The new text raised the editor's number to 2, while this report still carries 1.
  await tell({ html: '<p>Typed!</p>', write });
  expect(editor.value()).toBe('<p>New</p>');

  // The page had to be loaded again.
  await tell('ready');
  expect(getWritten().html).toBe('<p>New</p>');
  await close();
});
