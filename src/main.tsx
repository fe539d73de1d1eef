import { createRoot } from 'react-dom/client';
import { Gallery } from './debug';
import { Theme, ZOContext } from './framework';
import { getRarezeIconFontFamily, glyphMap, glyphStyleMap, initalizeFonts } from './framework/assets';
import { getPlatformName, isDesktop } from './platform';
import { DataStore } from './store';

void initalizeFonts();
const store = new DataStore();
const theme = new Theme({}, { isMobilePlatform: !isDesktop(), platform: getPlatformName() });
const context = {
  theme,
  store,
  iconGlyphMap: glyphMap,
  iconGlyphStyleMap: glyphStyleMap,
  iconDefaultFontFamily: getRarezeIconFontFamily(),
};
createRoot(document.getElementById('root')!).render(
  <ZOContext.Provider value={context}>
    <Gallery />
  </ZOContext.Provider>,
);
