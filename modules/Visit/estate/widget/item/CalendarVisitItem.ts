/*
 * Puts the summary of one day into the nodes of its template, each part through a setter of its
 * own, so that the owner can give them in any order or leave some out. The date and the common
 * areas go through a view helper and are written when that helper is handed over; the other texts
 * are written at once.
 */
import { setContent } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Visit from 'visit/base/entity/Visit';
import surveyCss from '../design/survey.css?inline';
import { commonAreas, counted, plural } from '../survey';
import css from './design/CalendarVisitItem.css?inline';
import template from './template/CalendarVisitItem.html?raw';

/** A day of censuses, summed up. */
export default class CalendarVisitItem extends AbstractWidget {
  override templateString = template;
  override css = [surveyCss, css];
  i_date!: HTMLElement;
  i_locations!: HTMLElement;
  i_commonAreas!: HTMLElement;
  i_houses!: HTMLElement;

  setDate(day: string | Date): void {
    void this.helper('date', (write) => setContent(this.i_date, write(day, 'dd/MM/yyyy')));
  }

  setNbLocations(count: number): void {
    // "lieu" forms its plural with an x, so the ending is passed here; setNbHouses leaves it out.
    setContent(this.i_locations, counted(count, plural(count, 'lieu', 'x')));
  }

  setNbHouses(count: number): void {
    setContent(this.i_houses, counted(count, plural(count, 'logement')));
  }

  /** Those of all the censuses of the day. */
  setNbCommonArea(visits: readonly Visit[]): void {
    // The programmes of the visits go into one list, so the helper counts once for the whole day.
    // A visit without programmes adds nothing to it.
    const programmes = visits.flatMap((visit) => [...(visit.get('visitEstates') ?? [])]);
    void this.helper('visit/estate/countCommonArea', (count) => {
      const { nbCommonAreas } = count(programmes);
      setContent(this.i_commonAreas, counted(nbCommonAreas, commonAreas(nbCommonAreas)));
    });
  }

  setSelected(selected: boolean): void {
    this.domNode.classList.toggle('selected', selected);
  }
}
