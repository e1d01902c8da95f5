import { expect, test, vi } from 'vitest';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import ContentPane from './ContentPane';
import Tab from './Tab';
import TabContainer from './TabContainer';

test('one item of a strip is selected, and each selection is told', () => {
  const tab = Tab.create({ tabMode: Tab.TAB_MODE.TOP });
  expect([...tab.domNode.classList]).toEqual(['ov-tab', 'ov-top-tab']);
  const [tenant, agreement] = [tab.addTabItem('Locataire'), tab.addTabItem('Bail')];
  const told = vi.fn();
  tab.on('onClickItem', told);
  tab.selectTabItem(tenant);
  agreement.domNode.click();
  agreement.domNode.click();
  expect(told.mock.calls.flat()).toEqual([tenant, agreement, agreement]);
  expect([tenant.selected, agreement.selected]).toEqual([false, true]);
});

class Room extends AbstractWidget {
  override templateString = `
    <div>
      <div data-ov-type="TabContainer" data-ov-attach="m_tabs">
        <p data-ov-title="Composants">Parquet</p>
        <div data-ov-type="ContentPane" data-ov-title="Métrés">18 m²</div>
      </div>
    </div>`;
  override widgets = { TabContainer, ContentPane };
  m_tabs!: TabContainer;
}

function shownBy({ i_tabs, containerNode }: TabContainer) {
  const visible = ({ classList }: Element) => !classList.contains('ov-hidden');
  return {
    titles: [...i_tabs.children]
      .filter(visible)
      .map(({ textContent, classList }) => textContent + (classList.contains('selected') ? '*' : '')),
    contents: [...containerNode.children].filter(visible).map(({ textContent }) => textContent),
  };
}

test('a touched title shows its content and hides the others', () => {
  const { m_tabs: tabs } = Room.create();
  const changed = vi.fn();
  tabs.on('tab-changed', changed);
  expect(shownBy(tabs)).toEqual({ titles: ['Composants*', 'Métrés'], contents: ['Parquet'] });
  (tabs.i_tabs.lastElementChild as HTMLElement).click();
  expect(shownBy(tabs)).toEqual({ titles: ['Composants', 'Métrés*'], contents: ['18 m²'] });
  expect(changed).toHaveBeenCalledExactlyOnceWith(1);
  tabs.showTab('le premier');
  tabs.showTab(7);
  tabs.setTitle(1, 'Mesures');
  tabs.setTitle(2, 'Personne');
  expect(shownBy(tabs)).toEqual({ titles: ['Composants*', 'Mesures'], contents: ['Parquet'] });
});

test('a hidden title never leaves its own content in sight', () => {
  const { m_tabs: tabs } = Room.create();
  const [first, keys] = [tabs.containerNode.firstElementChild as HTMLElement, document.createElement('p')];
  tabs.addTab('Clés', keys).addTab('Deux fois', keys);
  tabs.setVisibleTab(first, false);
  expect(shownBy(tabs)).toEqual({ titles: ['Métrés*', 'Clés'], contents: ['18 m²'] });
  tabs.setVisibleTab(keys, false);
  expect(shownBy(tabs)).toEqual({ titles: ['Métrés*'], contents: ['18 m²'] });
  tabs.setVisibleTab(keys, true);
  expect(shownBy(tabs).titles).toEqual(['Métrés*', 'Clés']);
});
