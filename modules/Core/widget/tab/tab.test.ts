/*
 * Exercises the tab strip and the tab container in a real browser, since focus, visibility and
 * accessible names count here. The first tests read classes and text from nodes that were never
 * put in the document. The last two attach their nodes to the body, send real keys and check that
 * selection, focus and the panel's name move together.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import 'assets/style/application.css';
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
  // Selecting from code is told just like a click, and clicking the item already selected is told
  // again. Each call has the item as its one argument, so `flat` gives a plain list of items.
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

/**
 * Sums up what a person would see: titles and contents without `ov-hidden`, the selected title
 * marked with a star. Hidden nodes stay in the container, so counting children alone would prove
 * nothing.
 */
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
  // Positions start at 0, so the second title is 1.
  expect(changed).toHaveBeenCalledExactlyOnceWith(1);
  // Positions that fit no tab lead back to the first: text is no position, and 7 lies beyond the
  // last one, 1. A title set at 2 changes nothing, as there are only two tabs.
  tabs.showTab('le premier');
  tabs.showTab(7);
  tabs.setTitle(1, 'Mesures');
  tabs.setTitle(2, 'Personne');
  expect(shownBy(tabs)).toEqual({ titles: ['Composants*', 'Mesures'], contents: ['Parquet'] });
});

test('a hidden title never leaves its own content in sight', () => {
  const { m_tabs: tabs } = Room.create();
  const [first, keys] = [tabs.containerNode.firstElementChild as HTMLElement, document.createElement('p')];
  // A content gets one title only: adding `keys` a second time leaves no "Deux fois" behind.
  tabs.addTab('Clés', keys).addTab('Deux fois', keys);
  // Hiding the selected tab passes the selection to one still in sight, whereas hiding or showing
  // an unselected one leaves it alone.
  tabs.setVisibleTab(first, false);
  expect(shownBy(tabs)).toEqual({ titles: ['Métrés*', 'Clés'], contents: ['18 m²'] });
  tabs.setVisibleTab(keys, false);
  expect(shownBy(tabs)).toEqual({ titles: ['Métrés*'], contents: ['18 m²'] });
  tabs.setVisibleTab(keys, true);
  expect(shownBy(tabs).titles).toEqual(['Métrés*', 'Clés']);
});

test('the arrow keys go round the titles in sight, and the panel bears the name of the one selected', async () => {
  const room = Room.create();
  const { m_tabs: tabs } = room;
  const keys = document.createElement('p');
  // With "Clés" hidden, three titles are left. ArrowRight from the last gives (2 + 1) % 3 = 0, the
  // first; ArrowLeft from the first gives -1, which `at` reads as the last.
  tabs.addTab('Clés', keys).addTab('Compteurs', document.createElement('p')).setVisibleTab(keys, false);
  // The nodes must be in the document: elsewhere they can't take focus, and `checkVisibility` is
  // false for them.
  document.body.replaceChildren(room.domNode);
  await page.getByRole('tab', { name: 'Composants' }).click();
  for (const [key, name] of [
    ['ArrowRight', 'Métrés'],
    ['ArrowRight', 'Compteurs'],
    ['ArrowRight', 'Composants'],
    ['ArrowLeft', 'Compteurs'],
    ['Home', 'Composants'],
    ['End', 'Compteurs'],
    ['Home', 'Composants'],
  ]) {
    await userEvent.keyboard(`{${key}}`);
    expect(page.getByRole('tab', { selected: true }).element()).toHaveTextContent(String(name));
    expect(document.activeElement).toHaveTextContent(String(name));
    expect(document.activeElement?.ariaControlsElements).toEqual([tabs.containerNode]);
    expect(page.getByRole('tabpanel').element()).toHaveAccessibleName(name);
  }
  // Only the selected title has tab index 0, so the tab key skips the other titles and lands on
  // the panel.
  await userEvent.tab();
  expect(document.activeElement).toBe(tabs.containerNode);
  room.destroy();
});

test('a strip follows the arrow keys too, and names the panel of its owner', async () => {
  const tab = Tab.create();
  const panel = document.createElement('div');
  document.body.replaceChildren(tab.domNode, panel);
  // Both items share one panel, whose name therefore has to change with the selection.
  const [repairs, orders] = [tab.addTabItem('Réparations', panel), tab.addTabItem('Bons', panel)];
  await userEvent.click(repairs.domNode);
  await userEvent.keyboard('{ArrowRight}');
  expect([repairs.selected, orders.selected]).toEqual([false, true]);
  expect(page.getByRole('tabpanel', { name: 'Bons' }).element()).toBe(panel);
  tab.destroy();
});
