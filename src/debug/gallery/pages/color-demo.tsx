/*
 * Adds a gallery page with one row for each theme property whose name contains `COLOR`, painted in
 * that colour. Making the page also registers it, when the module loads.
 */
import { AdvancedText, ContainerView } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';
import { componentDemoPageFactory } from './component-demo';
import { demoStyles } from './demo-styles';

export const colorListViewStyle = rarezeStyleFactory(
  () => ({
    colorRow: { height: 50, padding: 10, justifyContent: 'center' },
    colorName: { color: 'white', backgroundColor: 'transparent', textShadow: '-1px 1px 1px black' },
  }),
  demoStyles,
);

export const ColorDemoPage = componentDemoPageFactory(
  'color',
  function renderColors() {
    // Without a theme the list is empty. The match on the name is case-sensitive.
    return Object.entries(this.getTheme()?.getThemeProperties() ?? {})
      .filter(([name]) => name.includes('COLOR'))
      .map(([name, color]) => (
        <ContainerView key={name} style={this.style('colorRow', { backgroundColor: String(color) })}>
          <AdvancedText style={this.style('colorName')}>{`Name: ${name}`}</AdvancedText>
        </ContainerView>
      ));
  },
  colorListViewStyle,
);
