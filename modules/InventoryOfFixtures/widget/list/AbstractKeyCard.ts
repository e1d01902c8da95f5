/*
 * Ties the parts of a key card's template to setters that keep no copy of what they write, so that
 * a subclass adds the events, the arithmetic and the listeners.
 */
import type { Events } from 'platform/toolkit/Evented';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Button from 'core/widget/Button';
import css from './design/AbstractKeyCard.css?inline';
import KeyQuantity from './KeyQuantity';
import template from './template/AbstractKeyCard.html?raw';

/** The card of one kind of key: its name, its two quantities and its prices. */
export default abstract class AbstractKeyCard<E extends Events> extends AbstractWidget<E> {
  override templateString = template;
  override css: string | readonly string[] = css;
  override widgets = { Button, KeyQuantity };
  i_title!: HTMLElement;
  i_actionButton!: HTMLElement;
  m_delete!: Button;
  m_given!: KeyQuantity;
  m_returned!: KeyQuantity;
  i_priceArea!: HTMLElement;
  i_price!: HTMLElement;
  i_unitPrice!: HTMLElement;

  set title(title: string | null) {
    // A null title empties the heading and takes the `aria-label` off the card.
    this.i_title.textContent = this.domNode.ariaLabel = title;
  }

  set displayReturned(shown: boolean) {
    this.m_returned.visible = shown;
  }

  get displayTotal(): boolean {
    return !this.i_priceArea.classList.contains('hide');
  }

  set displayTotal(shown: boolean) {
    // Anything but a boolean is left aside, since `!undefined` is true and would hide the prices.
    if (typeof shown === 'boolean') this.i_priceArea.classList.toggle('hide', !shown);
  }
}
