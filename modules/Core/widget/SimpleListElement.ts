/*
 * Fills the cells of a row from properties: each setter hands its content to setContent for one
 * element of the template. The selected state lives in a class on the row's own node, and a List
 * sets it when this row is one of its items.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import css from './design/SimpleListElement.css?inline';
import template from './template/SimpleListElement.html?raw';

/** A ready-made row of a list: a title with an addon on either side, between a left and a right cell. */
export default class SimpleListElement extends AbstractWidget {
  override templateString = template;
  override css = css;
  i_left!: HTMLElement;
  i_right!: HTMLElement;
  i_main!: HTMLElement;
  i_addonLeft!: HTMLElement;
  i_addonRight!: HTMLElement;

  /**
   * The content properties can only be written; reading one gives undefined.
   */
  set left(content: Content) {
    setContent(this.i_left, content);
  }

  set right(content: Content) {
    setContent(this.i_right, content);
  }

  set main(content: Content) {
    setContent(this.i_main, content);
  }

  set addonLeft(content: Content) {
    setContent(this.i_addonLeft, content);
  }

  set addonRight(content: Content) {
    setContent(this.i_addonRight, content);
  }

  get selected(): boolean {
    return this.domNode.classList.contains('selected');
  }

  /**
   * The second argument sets the class instead of flipping it, so true written twice leaves the
   * row selected.
   */
  set selected(selected: boolean) {
    this.domNode.classList.toggle('selected', selected);
  }
}
