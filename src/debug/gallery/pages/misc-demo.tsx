/*
 * Lets one pick a registered component demo by name and shows it below the select. The choice
 * lives in the page's state, and the chosen entry is called with the page as its `this`.
 */
import { ContainerView, SelectBoxField } from '@/app/kit';
import { ComponentDemoRegistry } from '../entries/registry';
import { componentDemoPageFactory } from './component-demo';

const entries = new Map(Object.entries(ComponentDemoRegistry));
const names = [...entries.keys()].sort();

export const MiscDemoPage = componentDemoPageFactory('misc', function renderChosenEntry() {
  const { selectedComponent } = this.state;
  const entry = entries.get(selectedComponent ?? '');
  // Runs init once per change of selection, before the entry first renders. Other renders skip it;
  // returning to an earlier entry runs it again.
  if (selectedComponent !== this._selectedComponent) {
    this._selectedComponent = selectedComponent;
    entry?.init?.call(this, this.state);
  }
  return (
    <>
      <ContainerView style={this.style('borderBottomContainer')}>
        <SelectBoxField
          field="component"
          testID="component"
          caption="Component to Demo"
          options={names}
          value={selectedComponent}
          onChange={this.updateSelectedComponent}
          noOptional
        />
      </ContainerView>
      <ContainerView key={selectedComponent} testID="demo" style={this.style('demoPageContainer')}>
        {entry?.call(this, this.state)}
      </ContainerView>
    </>
  );
});
