/*
 * Fills a page with links to the samples, grouped by family, and puts a message below them for
 * each failure that loading reported. A link changes only the hash of the address, where the title
 * of the chosen sample then stands.
 */
import HeadBar from 'core/widget/HeadBar';
import AbstractView from 'orvane/mvc/AbstractView';
import { markup, setContent } from 'platform/toolkit/markup';
import { loadSamples } from './samples';
import template from './template/SamplesView.html?raw';

/** Everything that can be tried, a finger away. */
export default class IndexView extends AbstractView {
  override templateString = template;
  override widgets = { HeadBar };
  m_headBar!: HeadBar;
  i_page!: HTMLElement;

  override async init(): Promise<void> {
    this.m_headBar.addLabel(markup`<b>Essais des composants</b>`);
    const { families, failures } = await loadSamples();
    // Titles are encoded because a slash separates title and state in the hash: "a/b" becomes
    // "a%2Fb" and stays one part.
    const sections = families.map(
      ({ name, samples }) => markup`
        <section>
          <h1>${name}</h1>
          <nav class="samples">
            ${samples.map(
              ({ title }) =>
                markup`<a class="ov-card ov-pressable" href="#${encodeURIComponent(title)}">${title}</a>`,
            )}
          </nav>
        </section>`,
    );
    const problems = failures.map((failure) => markup`<p class="ov-message error">${failure}</p>`);
    setContent(this.i_page, markup`${sections}${problems}`);
  }
}
