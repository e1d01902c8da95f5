/*
 * Shows the sample whose title stands in the hash of the address. Each of its states gets a figure
 * with a stage, and the state's own function fills that stage; a second part in the hash narrows
 * the page to one state. Turns of the device are passed on to the views among the children, and
 * the latest one is remembered for views that a state adds afterwards.
 */
import HeadBar from 'core/widget/HeadBar';
import type { DeviceType } from 'orvane/const/Device';
import AbstractView from 'orvane/mvc/AbstractView';
import type { Sample, Stage } from 'orvane/sample';
import { markup, setContent } from 'platform/toolkit/markup';
import type Widget from 'platform/toolkit/Widget';
import { loadSamples } from './samples';
import template from './template/SamplesView.html?raw';

/** One sample with all its states. The name of a state leads to that one alone, as large as a screen. */
export default class SampleView extends AbstractView {
  override templateString = template;
  override widgets = { HeadBar };
  m_headBar!: HeadBar;
  i_page!: HTMLElement;
  /** Tells a screen on the stage how the device is held. */
  #turn = (_view: AbstractView) => {};

  override async init(): Promise<void> {
    // Split before decoding, so that an encoded slash stays within its part: "#a%2Fb/empty" gives
    // the title "a/b" and the state "empty". Without a second part "only" is undefined and all
    // states are shown.
    const [title = '', only] = location.hash.slice(1).split('/').map(decodeURIComponent);
    const samples = (await loadSamples()).families.flatMap((family) => family.samples);
    const position = samples.findIndex((sample) => sample.title === title);
    // After the last sample there is no next one, and the link is left out. An unknown title has
    // position -1, so the first sample is offered.
    this.#fillHeadBar(title, samples[position + 1]);
    const states = Object.entries(samples[position]?.states ?? {});
    if (states.length === 0)
      setContent(this.i_page, markup`<p class="ov-message error">Aucun essai ici.</p>`);
    this.domNode.classList.toggle('alone', only !== undefined);
    for (const [state, show] of states) if (!only || state === only) this.#show(title, state, show);
  }

  override onPortrait(device: DeviceType): void {
    this.#turnAll((view) => view.onPortrait(device));
  }

  override onLandscape(device: DeviceType): void {
    this.#turnAll((view) => view.onLandscape(device));
  }

  #turnAll(turn: (view: AbstractView) => void): void {
    // Remembered before it is applied, since #show repeats it for views that come onto a stage
    // later.
    this.#turn = turn;
    for (const child of this.getChildren()) if (child instanceof AbstractView) turn(child);
  }

  #fillHeadBar(title: string, next: Sample | undefined): void {
    const { DIRECTION, ICON } = HeadBar;
    this.m_headBar.addIcon(ICON.RETURN, DIRECTION.LEFT, true, () => (location.hash = ''));
    this.m_headBar.addLabel(markup`<b>${title}</b>`);
    if (next)
      this.m_headBar.addLabel(`${next.title} ›`, DIRECTION.RIGHT, false, () => {
        location.hash = encodeURIComponent(next.title);
      });
  }

  #show(title: string, state: string, show: Sample['states'][string]): void {
    const figure = document.createElement('figure');
    const address = `#${encodeURIComponent(title)}/${encodeURIComponent(state)}`;
    setContent(
      figure,
      markup`
        <figcaption><a href="${address}">${state}</a><output></output></figcaption>
        <div class="stage"></div>`,
    );
    this.i_page.append(figure);
    const [output, node] = [figure.querySelector('output'), figure.querySelector<HTMLElement>('.stage')];
    if (!output || !node) return;
    const stage: Stage = {
      node,
      add: <W extends Widget>(widget: W) => this.place(widget, node),
      // Each text replaces the one before it.
      log: (text) => (output.textContent = text),
    };
    const fail = (error: unknown) => node.append(`Cet essai a échoué : ${String(error)}`);
    // Calling show inside the executor turns an error thrown at once into a rejection, so it
    // reaches "fail" just as a rejected promise does, and the loop in init goes on to the next
    // state.
    new Promise((resolve) => resolve(show(stage))).catch(fail);
    // Runs as soon as show has returned, without waiting for its promise, and reaches the views
    // that are on this stage by then. Until the device has turned once, #turn does nothing.
    for (const child of this.getChildren())
      if (child instanceof AbstractView && node.contains(child.domNode)) this.#turn(child);
  }
}
