/*
 * Shows one entered work in a block that folds, and passes the clicks on its two buttons on as
 * events of its own. The setters write straight to the nodes and turn null into empty text, so the
 * card keeps no values itself. `visible` is redefined to mean unfolded, which is what
 * `WorkCreationList` sets to keep a single card open.
 */
import Block from 'core/widget/Block';
import Button from 'core/widget/Button';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/WorkCreationDetailItem.css?inline';
import template from './template/WorkCreationDetailItem.html?raw';

interface WorkCreationDetailItemEvents {
  'workCreationDetailItem-modify': [];
  'workCreationDetailItem-delete': [];
}

type Text = string | number | null;

/** A card for one of the works that have been entered. Its title bar folds it. */
export default class WorkCreationDetailItem extends AbstractWidget<WorkCreationDetailItemEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Block, Button };
  m_block!: Block;
  i_labelArticle!: HTMLElement;
  i_labelPriceSchedule!: HTMLElement;
  i_quantity!: HTMLElement;
  i_cost!: HTMLElement;
  m_modifyButton!: Button;
  m_deleteButton!: Button;

  protected override init(): void {
    this.connect(this.m_modifyButton, 'clickButton', 'workCreationDetailItem-modify');
    this.connect(this.m_deleteButton, 'clickButton', 'workCreationDetailItem-delete');
  }

  set code(code: Text) {
    this.m_block.title = `Travail ${code ?? ''}`;
  }

  set labelArticle(label: Text) {
    this.i_labelArticle.textContent = String(label ?? '');
  }

  set labelPriceSchedule(label: Text) {
    this.i_labelPriceSchedule.textContent = String(label ?? '');
  }

  set quantity(quantity: Text) {
    this.i_quantity.textContent = String(quantity ?? '');
  }

  set cost(cost: Text) {
    this.i_cost.textContent = String(cost ?? '');
  }

  /** Whether the card is unfolded; its title bar stays in sight. */
  override get visible(): boolean {
    // Read from the block's own class and not from a field, so that a fold made by a touch on the
    // title bar counts as well.
    return !this.m_block.domNode.classList.contains('hide');
  }

  override set visible(visible: boolean) {
    if (visible) this.m_block.show();
    else this.m_block.hide();
  }
}
