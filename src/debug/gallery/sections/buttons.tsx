/*
 * Gallery examples of buttons, links, icon buttons and spinners in their various states. Each
 * section maps a title to functions that return elements, so nothing is drawn, and the view's
 * width isn't asked for, until an example is called. One list of themes drives both the disabled
 * buttons and the links.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, IconButton, Link, LoadingSpinner } from '@/app/kit';
import { View } from '@/framework';
import { isDesktop } from '@/platform';
import type { GallerySection } from '../catalogue';

/**
 * Each name serves as theme, caption and React key, so it must not occur twice.
 */
const THEMES = ['default', 'white', 'dark', 'cancel', 'error'];

/** Phones have white links, on a dark ground; in wide views they have the colour of all links. */
const Dark = ({ children }: { children: ReactNode }) =>
  isDesktop() ? (
    children
  ) : (
    <View style={{ backgroundColor: '#1F2937', padding: 12, borderRadius: 4 }}>{children}</View>
  );

export const buttons: GallerySection = {
  title: 'Button',
  examples: {
    Disabled: () => THEMES.map((theme) => <Button key={theme} theme={theme} caption={theme} disabled />),
    'A long caption': () => (
      <Button
        caption="Continuar sin verificar la cobertura de mi seguro médico"
        rightIcon="fal-fa-angle-right"
      />
    ),
    'As a disabled link': () => <Button type="link" caption="Try again in a minute" disabled />,
  },
};

export const links: GallerySection = {
  title: 'Link and icon button',
  examples: {
    Links: () =>
      THEMES.map((theme) => {
        // The key counts when the link itself is returned. Inside Dark it has no effect on the
        // list, which is why the wrapper repeats it.
        const link = <Link key={theme} theme={theme} caption={theme} />;
        // Compares with the entry in THEMES; if that were renamed, the link would lose its dark
        // ground on phones.
        return theme === 'white' ? <Dark key={theme}>{link}</Dark> : link;
      }),
    'A link in a text': () => (
      <AdvancedText style={{ fontSize: isDesktop() ? 14 : 16 }}>
        By going on you accept <Link raw caption="the terms of use" /> of your practice.
      </AdvancedText>
    ),
    'Icon buttons': () => (
      <>
        <IconButton icon="fal-fa-times" tooltip="Close" />
        <IconButton icon="fal-fa-plus" border={1} radius={20} tooltip="Add" />
        <IconButton icon="fas-fa-heart" caption="Favourite" />
        <IconButton icon="fal-fa-phone" activeColor="white" activeBackgroundColor="green" radius={22} />
        <IconButton icon="fal-fa-video" caption="Camera" disabled inactiveColor="#9CA3AF" />
      </>
    ),
    Spinners: () => (
      <>
        <LoadingSpinner />
        <LoadingSpinner size="large" message="Loading" />
      </>
    ),
  },
};
