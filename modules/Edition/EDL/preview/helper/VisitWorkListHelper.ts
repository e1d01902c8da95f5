/*
 * Draws works as blocks within blocks: one for each room, in it one for each main trade, in that a
 * line for each work. Works are grouped before anything is drawn, so each block takes its title
 * from the first work of its group.
 */
import category from 'core/widget/list/template/CategoryListItem.html?raw';
import subCategory from 'core/widget/list/template/SubCategoryListItem.html?raw';
import template from 'edition/EDL/preview/template/VisitWorkItem.html?raw';
import groupBy from 'edition/tool/groupBy';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type VisitWork from 'visit/work/entity/VisitWork';
import { amount, draw, paintCategory } from './draw';

/**
 * The type rules out an empty group, which is why works[0] can be read without a check.
 */
type Group = readonly [VisitWork, ...VisitWork[]];

/** Draws sorted works room by room, and within a room by the main trade of their article. */
export default class VisitWorkListHelper {
  async process(visitWorks: readonly VisitWork[]): Promise<HTMLElement[]> {
    // A work without a price schedule line is left out, as its label, unit and trade are all read
    // through that line.
    const priced = visitWorks.filter((work) => work.get('priceScheduleLine'));
    return Array.from(groupBy(priced, (work) => work.get('visitRoom.id')).values(), roomBlock);
  }
}

function roomBlock(works: Group): HTMLElement {
  // Grouping by the main trade's id puts articles of different sub-trades into one block; works
  // without a trade share the key undefined.
  const byTrade = groupBy(works, (work) => tradeOf(work)?.get('id'));
  const block = draw(category, {
    title: works[0].get('visitRoom.room.label'),
    list: Array.from(byTrade.values(), tradeBlock),
  });
  return paintCategory(block, works[0].get('visitRoom.room.color1'));
}

function tradeBlock(works: Group): HTMLElement {
  return draw(subCategory, { title: tradeOf(works[0])?.get('label'), list: works.map(workLine) });
}

function workLine(work: VisitWork): HTMLElement {
  return draw(template, {
    label: work.get('priceScheduleLine.article.label'),
    quantity: work.get('quantity') || 0,
    measurementUnit: work.get('priceScheduleLine.measurementUnit.code'),
    unitPrice: amount(work.get('unitPrice')),
    totalAmount: amount(work.get('totalAmount')),
    tenantPart: work.get('tenantPart') || 0,
    tenantAmount: amount(work.get('tenantAmount')),
  });
}

function tradeOf(work: VisitWork): BuildingTrade | undefined {
  return work.get('priceScheduleLine.article.buildingTrade')?.main;
}
