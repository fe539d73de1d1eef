/*
 * Gives the gallery two sections of examples: one for buttons, one for links, icon buttons and
 * spinners. Each example is a function that returns elements, so nothing is created until it is
 * called. The examples that compare themes map over one shared list, in which a theme's name
 * serves as key and caption too.
 */
import { sleep } from '../../../utils';
import { Button } from '../../components/button/button';
import { IconButton } from '../../components/icon-button/icon-button';
import { Link } from '../../components/link/link';
import { LoadingSpinner } from '../../components/loading-spinner/loading-spinner';
import type { GallerySection } from '../gallery';

/**
 * A name that stood twice here would give two elements the same React key in each example that
 * maps over the list.
 */
const THEMES = ['default', 'white', 'dark', 'cancel', 'error'];

export const buttons: GallerySection = {
  title: 'Button',
  examples: {
    'Themes (each waits a second for its press)': () =>
      THEMES.map((theme) => <Button key={theme} theme={theme} caption={theme} onPress={() => sleep(1000)} />),
    Disabled: () => THEMES.map((theme) => <Button key={theme} theme={theme} caption={theme} disabled />),
    Waiting: () => THEMES.map((theme) => <Button key={theme} theme={theme} caption={theme} waiting />),
    Icons: () => (
      <>
        <Button caption="Join visit" leftIcon="fal-fa-phone" />
        <Button theme="white" caption="More" rightIcon="fal-fa-angle-down" />
        <Button leftIcon="fas-fa-check" testID="check" />
      </>
    ),
    'As links': () => THEMES.map((theme) => <Button key={theme} type="link" theme={theme} caption={theme} />),
  },
};

export const links: GallerySection = {
  title: 'Link and icon button',
  examples: {
    Links: () => THEMES.map((theme) => <Link key={theme} theme={theme} caption={theme} />),
    'Icon buttons': () => (
      <>
        <IconButton icon="fal-fa-times" tooltip="Close" />
        <IconButton icon="fal-fa-plus" border={1} radius={20} tooltip="Add" />
        <IconButton icon="fas-fa-heart" caption="Favourite" />
        <IconButton icon="fal-fa-phone" activeColor="white" activeBackgroundColor="green" radius={22} />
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
