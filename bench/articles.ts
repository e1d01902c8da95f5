import { button, goTo, openVisit, popup, tap } from '../walks/gestures.ts';
import type DrivenDevice from './drivenDevice.ts';
import { typicalTime, type Figure } from './measure.ts';

/** Today's second move-out of the large manager, who has 8,000 price lines. */
const VISIT = { id: 4, number: '7004' };
const ROUNDS = 5;
/** Milliseconds for which the search box waits for the next key. */
const SEARCH_DELAY = 800;
const TILE = 'dialog[open] .Pictogram';

/** The choice of an article for a component, which goes on from the building trades to the articles by itself. */
export default async function measureArticles(device: DrivenDevice): Promise<Figure[]> {
  const [first, again, searches]: [number[], number[], number[]] = [[], [], []];
  // Its rooms come by the transfer.
  await openVisit(VISIT.number);
  const choice = popup('Sélection nomenclature');
  for (let round = 0; round < ROUNDS; round++) {
    // Starts the application anew: no price has been read yet.
    await goTo('WorksDetail', VISIT.id);
    const articles = { selector: TILE, text: await goToComponent(device) };
    const add = button('Ajouter Rép.Loc./Travaux');
    first.push(await device.timeTouch(add, articles));
    await tap('Fermer', choice);
    again.push(await device.timeTouch(add, articles));

    const field = choice.locator('input');
    await field.fill('introuvable');
    await choice.getByText('Aucun résultat').waitFor();
    searches.push(await device.timeTyping(field, 'gamme', articles, SEARCH_DELAY));
  }
  await goTo('Home');
  return [
    typicalTime('articles, first opening', first, 300),
    typicalTime('articles, opened again', again, 300),
    typicalTime('search, after its delay', searches, 100),
  ];
}

/** The first of the first trade of the first room; gives its name, which its articles bear. */
async function goToComponent({ page }: DrivenDevice): Promise<string> {
  let name = '';
  await tap('Aller vers ...');
  for (let level = 0; level < 3; level++) {
    const tile = page.locator(TILE).first();
    await page.locator('dialog[open] .ov-breadcrumbs button').nth(level).waitFor();
    await tile.tap({ trial: true });
    name = (await tile.getAttribute('aria-label')) ?? '';
    await tile.tap();
  }
  return name;
}
