import { entity, link, number } from 'orvane/db/entity';
import type Fichier from 'core/entity/Fichier';

/** Ties a file to a node of the estate tree: a company's logo, the photo of a building. */
export default class EstateFile extends entity({ id: number, idEstate: number, photo: link<Fichier>() }) {}
