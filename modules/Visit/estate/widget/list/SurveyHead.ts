import { setContent, type Content } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Fichier from 'core/entity/Fichier';
import Button from 'core/widget/Button';
import roomCss from 'estate/widget/detail/design/RoomDetail.css?inline';
import { facts } from '../survey';
import css from './design/SurveyHead.css?inline';
import template from './template/SurveyHead.html?raw';

/** A bar and a tile of a kind that has no colour of its own. */
export const NEUTRAL = '#c4beba';

export interface Described {
  readonly title: Content;
  readonly color?: string | null;
  readonly pictogram: Fichier | null | undefined;
  /** In the order in which they stand. A date is given as it is stored; without one, its place stays empty. */
  readonly facts: Readonly<Record<string, Content>>;
  readonly dates: Readonly<Record<string, string | null>>;
}

/** What a census has found, at the top of its card: drawn as the inspection draws a room. */
export default class SurveyHead extends AbstractWidget {
  override templateString = template;
  override css = [roomCss, css];
  override widgets = { Button };
  i_head!: HTMLElement;
  i_title!: HTMLElement;
  i_finished!: HTMLElement;
  i_pictogram!: HTMLImageElement;
  i_facts!: HTMLElement;
  m_model!: Button;
  m_edit!: Button;
  m_delete!: Button;

  set finished(finished: boolean) {
    this.i_finished.classList.toggle('ov-hidden', !finished);
  }

  describe(subject: Described): void {
    const color = subject.color || NEUTRAL;
    setContent(this.i_title, subject.title);
    this.i_head.style.setProperty('--room-color', color);
    this.i_pictogram.style.backgroundColor = color;
    void this.helper(['image', 'date'], (addressOf, date) => {
      this.i_pictogram.src = addressOf(subject.pictogram);
      const dates = Object.entries(subject.dates).map(([term, day]) => [term, date(day, 'dd/MM/yyyy', '')]);
      setContent(this.i_facts, facts({ ...subject.facts, ...Object.fromEntries(dates) }));
    });
  }
}
