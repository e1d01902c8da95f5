import { entity, number } from 'orvane/db/entity';

/** Components that wear alike: `idDilapidation` is the key of their wear scales. */
export default class ComponentCategory extends entity({ id: number, idDilapidation: number }) {}
