import type MenuCommand from 'core/MenuCommand';
import LinkerAware from 'observer/LinkerAware';
import ObservableList from 'observer/ObservableList';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/FloatingMenu.css?inline';
import template from './template/FloatingMenu.html?raw';
import item from './template/FloatingMenuItem.html?raw';

interface MenuItem {
  i_menuItem: HTMLElement;
  i_label: HTMLButtonElement;
}

/**
 * Commands to choose from, beside whatever asked for them. A touch elsewhere closes the menu.
 *
 *     menu.addMenuCommand(new MenuCommand('Supprimer', () => this.#delete()));
 *     menu.show(button.domNode, { x: 0, y: 48 });
 */
export default class FloatingMenu extends AbstractWidget {
  override templateString = template;
  override css = css;
  i_menu!: HTMLElement;
  readonly #commands = this.addUninitializer(new ObservableList<MenuCommand>());
  /** What had the focus when the menu opened, and has it again afterwards. */
  #opener: Element | null = null;

  protected override init(): void {
    LinkerAware.of(this).addLinker<MenuCommand, MenuItem>(this.#commands, this.i_menu, draw, item, {
      _onMenuItemClick: (command) => this.#run(command),
    });
    this.connect(this.domNode, 'click', () => this.hide());
    this.connect(this.domNode, 'keydown', ({ key }) => key === 'Escape' && this.hide());
  }

  addMenuCommand(...commands: MenuCommand[]): this {
    this.#commands.push(...commands);
    return this;
  }

  /** Opens at the upper left corner of a node, moved by the offset and kept on the screen. */
  show(node: Element, { x, y } = { x: 0, y: 0 }): this {
    const { left, top } = node.getBoundingClientRect();
    this.visible = true;
    const { offsetWidth: width, offsetHeight: height } = this.i_menu;
    this.i_menu.style.left = `${Math.max(0, Math.min(left + x, innerWidth - width))}px`;
    this.i_menu.style.top = `${Math.max(0, Math.min(top + y, innerHeight - height))}px`;
    this.#opener = document.activeElement;
    this.i_menu.querySelector<HTMLElement>('button:enabled')?.focus();
    return this;
  }

  hide(): this {
    this.visible = false;
    if (this.#opener instanceof HTMLElement) this.#opener.focus();
    return this;
  }

  /** A command that gives false keeps the menu open. */
  #run(command: MenuCommand): void {
    if (command.execute() !== false) this.hide();
  }
}

function draw(command: MenuCommand, { i_menuItem, i_label }: MenuItem): void {
  i_label.textContent = command.getLabel();
  i_label.disabled = !command.isActive();
  i_menuItem.classList.toggle('ov-disabled', !command.isActive());
  i_menuItem.classList.toggle('ov-hidden', !command.isVisible());
}
