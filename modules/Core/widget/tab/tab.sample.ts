/*
 * Two sample states to try by hand: one strip per tab mode, and a container with three titled
 * contents. What the tabs emit goes to the stage's log, so a click can be followed there.
 */
import type { Sample } from 'orvane/sample';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Button from '../Button';
import Tab from './Tab';
import TabContainer from './TabContainer';

class Measures extends AbstractWidget {
  override templateString = `
    <div>
      <div data-ov-type="TabContainer" data-ov-attach="m_tabs">
        <p data-ov-title="Composants">Parquet, plinthes, porte et fenêtre de la pièce.</p>
        <p data-ov-title="Métrés">18,40 m² au sol, 2,50 m sous plafond.</p>
        <p data-ov-title="Équipements">Un radiateur en fonte.</p>
      </div>
    </div>`;
  override widgets = { TabContainer };
  m_tabs!: TabContainer;
}

export default {
  title: 'Onglets',
  states: {
    'Commutateur et onglets d’index': (stage) => {
      for (const mode of Object.values(Tab.TAB_MODE)) {
        const tab = stage.add(Tab.create({ tabMode: mode }));
        tab.domNode.style.marginBottom = '1rem';
        tab.on('onClickItem', ({ label }) => stage.log(`onClickItem : ${String(label)}`));
        const [first] = ['Réparations locatives', 'Bons de travaux'].map((label) => tab.addTabItem(label));
        // Selecting comes after listening, so the log already holds one `onClickItem` line before
        // anyone clicks.
        if (first) tab.selectTabItem(first);
      }
    },
    'Contenus sous leur titre': (stage) => {
      const { m_tabs: tabs } = stage.add(Measures.create());
      tabs.on('tab-changed', (position) => stage.log(`tab-changed : ${position}`));
      const heating = tabs.containerNode.lastElementChild as HTMLElement;
      // The flag flips inside the handler's argument: the first click passes false and hides the
      // tab, the second passes true. `setVisibleTab` is given the content element, not its title.
      let shown = true;
      stage
        .add(Button.create({ label: 'Cacher ou montrer « Équipements »', color: Button.COLOR.WHITE }))
        .on('clickButton', () => tabs.setVisibleTab(heating, (shown = !shown)));
    },
  },
} satisfies Sample;
