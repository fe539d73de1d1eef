/*
 * Lists the icons of rarezeIconMap, one row each with the drawn icon, its name and its code. The
 * rows come straight from the map, so a new icon there appears without a change here. The page
 * gets its own styles, which are built with demoStyles as their second argument.
 */
import { AdvancedText, ContainerView, Icon } from '@/app/kit';
import { rarezeIconMap, rarezeStyleFactory } from '@/framework';
import { componentDemoPageFactory } from './component-demo';
import { demoStyles } from './demo-styles';

export const iconListViewStyle = rarezeStyleFactory((theme) => {
  // Goes with the row's background: white text on the main colour, black where the desktop row is
  // transparent. Change both together.
  const ink = { color: 'white', desktop: { color: 'black' } };
  return {
    iconRow: {
      height: 50,
      paddingTop: 10,
      paddingHorizontal: 10,
      gap: 10,
      flexDirection: 'row',
      justifyContent: 'space-between',
      alignItems: 'center',
      backgroundColor: theme.MAIN_COLOR,
      desktop: { backgroundColor: 'transparent' },
    },
    icon: { ...ink, fontSize: 30, width: 40 },
    iconName: { ...ink, flex: 1 },
    iconCode: ink,
  };
}, demoStyles);

export const IconDemoPage = componentDemoPageFactory(
  'icon',
  function renderIcons() {
    return Object.entries(rarezeIconMap).map(([name, code]) => (
      <ContainerView key={name} style={this.style('iconRow')}>
        <Icon icon={name} style={this.style('icon')} />
        <AdvancedText style={this.style('iconName')}>{`Name: ${name}`}</AdvancedText>
        <AdvancedText style={this.style('iconCode')}>{`Code: ${code}`}</AdvancedText>
      </ContainerView>
    ));
  },
  iconListViewStyle,
);
