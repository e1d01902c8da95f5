import { entity } from 'orvane/db/entity';
import { fileAttributes } from 'orvane/db/entity/File';
import ObservableEntity from 'observer/AbstractEntity';

/** An attachment that is drawn anew wherever it stands when it changes. */
export default class Fichier extends entity(fileAttributes, ObservableEntity) {}
