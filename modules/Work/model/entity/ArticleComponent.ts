import { entity, number } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';

/** Says that an article applies to a component. */
export default class ArticleComponent extends entity(
  { idArticle: number, idComponent: number },
  ObservableEntity,
) {}
