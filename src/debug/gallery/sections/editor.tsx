/*
 * Lets a formatted text be written, kept and replaced in an HTML editor that is mounted only after
 * a press. Text goes in through the value property and comes out through a ref when the user keeps
 * it, so typing does not pass through this component's state.
 */
import { useRef, useState } from 'react';
import { AdvancedText, Button, HTMLEditor } from '@/app/kit';
import { View } from '@/framework';
import type { GallerySection } from '../catalogue';

const BIOGRAPHY =
  '<h1>Dr. Amelia Hart</h1><p>I have looked after families for <strong>twelve years</strong>. ' +
  'Ask me about <a href="https://example.test/sleep">sleep</a>, or anything else.</p>';

/** Loads only when it is asked for, as on the pages that have one. */
function Editor() {
  // Null until the editor is mounted. In that case, or when value() gives null or undefined, 'Not
  // ready yet' is kept; an empty string is kept as it is.
  const editor = useRef<HTMLEditor>(null);
  const [isOpen, setOpen] = useState(false);
  // Changes only by "Start anew", which builds a paragraph from the current time so that a later
  // press brings a different value. The kept text stays untouched.
  const [value, setValue] = useState(BIOGRAPHY);
  const [saved, setSaved] = useState('');
  if (!isOpen) return <Button caption="Write a biography" onPress={() => setOpen(true)} />;
  return (
    <View style={{ flexBasis: '100%', gap: 12 }}>
      <HTMLEditor ref={editor} value={value} style={{ height: 400 }} testID="htmlEditor" />
      <Button caption="Keep it" onPress={() => setSaved(editor.current?.value() ?? 'Not ready yet')} />
      <Button theme="white" caption="Start anew" onPress={() => setValue(`<p>${Date.now()}</p>`)} />
      <AdvancedText testID="kept">{saved}</AdvancedText>
    </View>
  );
}

export const editors: GallerySection = {
  title: 'Formatted texts',
  examples: { 'A provider writes about themselves': () => <Editor /> },
};
