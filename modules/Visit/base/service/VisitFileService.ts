import { formatDate } from 'platform/toolkit/date';
import CodedError from 'orvane/base/CodedError';
import type Queue from 'orvane/base/Queue';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { SaveOptions } from 'orvane/db/AbstractEntity';
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { among } from 'orvane/db/condition';
import type { fileAttributes } from 'orvane/db/entity/File';
import Index from 'orvane/db/Index';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type HardwareInterface from 'orvane/interface/HardwareInterface';
import List from 'observer/List';
import FileType from 'core/const/FileType';
import type Fichier from 'core/entity/Fichier';
import type PrintType from 'edition/entity/PrintType';
import {
  DOCUMENT_TYPE,
  FILE_NAME,
  PDF_STATUS,
  PDF_TYPE,
  type DocumentType,
  type PdfType,
} from 'visit/base/const/files';
import type VisitFichier from 'visit/base/entity/VisitFichier';
import { LEVELS } from 'visit/estate/elements';
import type Photo from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';

/** How a printed document was handed over. */
export type Marks = Readonly<Partial<Record<(typeof PDF_STATUS)[keyof typeof PDF_STATUS], boolean>>>;

type FileRow = AbstractEntity<typeof fileAttributes>;

/**
 * Keeps the photos of observations and the printed documents of visits as file rows. The rows that it finds come
 * without their content, which `fetch('donnees')` reads when it is needed.
 */
export default class VisitFileService {
  readonly FILE_TYPE = FileType;
  readonly DOCUMENT_TYPE = DOCUMENT_TYPE;
  readonly FILE_NAME = FILE_NAME;
  readonly PDF_TYPE = PDF_TYPE;
  readonly PDF_STATUS = PDF_STATUS;
  readonly #files: AbstractSqlStore<Fichier>;
  readonly #hardware: HardwareInterface;
  readonly #documents: AbstractSqlStore<VisitFichier>;
  readonly #printTypes: AbstractSqlStore<PrintType>;
  readonly #photos: AbstractSqlStore<Photo>;
  /** Each save first looks whether there is a row: that of a second tap must see the first one's. */
  readonly #writes: Queue;
  readonly #db: SqlDataManager;

  constructor(
    files: AbstractSqlStore<Fichier>,
    hardware: HardwareInterface,
    documents: AbstractSqlStore<VisitFichier>,
    printTypes: AbstractSqlStore<PrintType>,
    photos: AbstractSqlStore<Photo>,
    writes: Queue,
    db: SqlDataManager,
  ) {
    this.#files = files;
    this.#hardware = hardware;
    this.#documents = documents;
    this.#printTypes = printTypes;
    this.#photos = photos;
    this.#writes = writes;
    this.#db = db;
  }

  /** Takes a picture into the observation's photo, or into a new one. Nothing is saved. */
  async getPhoto(comment?: VisitComment | null): Promise<Photo> {
    const content = await this.#hardware.getPhoto();
    if (!content) throw new CodedError('NO_PICTURE', 'The camera gave no picture');
    const photo = comment?.get('photo')?.set('taille', sizeOf(content));
    return fill(photo ?? this.#photos.create(), content, DOCUMENT_TYPE.PHOTO, FileType.JPEG.MIME);
  }

  /** A photo goes with a saved observation that has a text. That keeps its one row: a second is refused. */
  async savePhoto(
    photo: Photo | null | undefined,
    comment: VisitComment | null | undefined,
  ): Promise<unknown> {
    const [id, name] = [comment?.get('id'), photo?.get('nom') || photoName(comment)];
    if (!photo || !comment?.get('comment') || !id || !name) throw refused('no observation to go with');
    return this.#writes.run(async () => {
      if (!(await comment.isStored())) throw refused('the observation has been deleted');
      const present = await this.findFile(comment, DOCUMENT_TYPE.PHOTO);
      if (present && (present.get('id') !== photo.get('id') || photo.get('refid') !== id)) {
        throw refused('the observation has another');
      }
      const facts = [
        await photo.fetch('donnees'),
        photo.get('type'),
        photo.get('reftable'),
        photo.get('date'),
      ];
      if (!facts.every(Boolean)) throw refused('it is incomplete');
      return photo.fromArray({ refid: id, refsubid: 1, nom: name }).save();
    });
  }

  /** A picture that was taken apart becomes the observation's photo, in the row of the one before. A failure changes nothing. */
  async adoptPicture(picture: Photo, comment: VisitComment): Promise<void> {
    const { donnees, reftable, type } = picture.toArray();
    const photo = fill(this.#photos.create(), donnees, reftable, type);
    const before = comment.get('photo')?.toArray();
    if (before)
      photo.fromArray({ id: before.id, nom: before.nom, refid: before.refid, taille: sizeOf(donnees ?? '') });
    await this.savePhoto(photo, comment);
    comment.set('photo', photo);
  }

  async copyPhoto(
    source: Photo | null | undefined,
    destination: VisitComment | null | undefined,
  ): Promise<void> {
    if (!source || !destination) throw refused('nothing to copy, or nowhere to');
    const content = await source.fetch('donnees');
    const copy = fill(this.#photos.create(), content, source.get('reftable'), source.get('type'));
    await this.savePhoto(copy, destination);
    destination.set('photo', copy);
  }

  /** Gives each observation its photo, in one question. Of several, the last counts. */
  async linkPhotos(comments: readonly VisitComment[]): Promise<void> {
    if (!comments.length) return;
    const refid = among(comments.map((comment) => comment.get('id')));
    const photos = new Index(
      await this.#photos.listWithout('donnees', { refid, reftable: DOCUMENT_TYPE.PHOTO }),
      'refid',
    );
    for (const comment of comments) comment.attach('photo', photos.get(comment.get('id')));
  }

  /** The file of an observation or a document; of several, the last counts. What was never saved has none. */
  async findFile(owner: { get(name: 'id'): number | null }, reftable: DocumentType): Promise<Fichier | null> {
    const files = await this.#files.listWithout('donnees', { refid: among([owner.get('id')]), reftable });
    if (files.length > 1) console.warn(`Row ${owner.get('id')} of ${reftable} has several files`);
    return files.at(-1) ?? null;
  }

  /** An inspector may have printed it on two devices, each without knowing of the other: the last row counts. */
  async loadPdf(idVisitIf: number, type: PdfType): Promise<VisitFichier | null> {
    const document = (await this.#documents.list({ idVisitIf, type })).at(-1);
    return document?.set('fichier', await this.findFile(document, DOCUMENT_TYPE.PDF)) ?? null;
  }

  /** Stores the printed file of that name as the document's content. */
  async savePdf(filename: string, document: VisitFichier | null | undefined): Promise<unknown> {
    return this.#storePdf(filename, await this.#readPdf(filename), document);
  }

  /** Records a print: its status and its file are stored together or not at all, since the one speaks of the other. */
  async uploadPdf(
    idVisitIf: number,
    filename: string,
    type: PdfType,
    marks?: Marks | null,
  ): Promise<unknown> {
    const content = await this.#readPdf(filename);
    return this.#writes.run(async () => {
      const document =
        (await this.loadPdf(idVisitIf, type)) ??
        this.#documents.create().fromArray({ idVisitIf, newFile: '1' });
      return this.#db.transaction(async (within) => {
        await document.fromArray({ type, status: statusOf(marks) }).save({ within });
        return this.#storePdf(filename, content, document, { within });
      });
    });
  }

  /** Gives the record the list of its printed documents, each with its file row and its print type. */
  async findVisitFichier(record: VisitIF): Promise<VisitIF> {
    const documents = await this.#documents.list({ idVisitIf: among([record.get('id')]) });
    const refid = among(documents.map((document) => document.get('id')));
    const [files, printTypes] = await Promise.all([
      this.#files.listWithout('donnees', { refid, reftable: DOCUMENT_TYPE.PDF }),
      this.#printTypes.listAll(),
    ]);
    const [filesByDocument, typesByCode] = [new Index(files, 'refid'), new Index(printTypes, 'code')];
    for (const document of documents) {
      document.attach('fichier', filesByDocument.get(document.get('id')));
      document.attach('printType', typesByCode.get(document.get('type')));
    }
    return record.set('visitFichiers', new List(documents));
  }

  async #readPdf(filename: string): Promise<string> {
    const content = filename && (await this.#hardware.loadFile(filename, true));
    if (!content) throw new CodedError('NO_PDF', `The printed file "${filename}" is empty`);
    return content;
  }

  async #storePdf(
    filename: string,
    content: string,
    document: VisitFichier | null | undefined,
    options?: SaveOptions,
  ): Promise<unknown> {
    const refid = document?.get('id');
    if (!document || !refid)
      throw new CodedError('NO_DOCUMENT', `"${filename}" belongs to no saved document`);
    const file = document.get('fichier') ?? this.#files.create().fromArray({ refid, refsubid: 1 });
    if (file.get('taille') !== null) file.set('taille', sizeOf(content));
    document.set('fichier', fill(file, content, DOCUMENT_TYPE.PDF, FileType.PDF.MIME));
    return file.set('nom', plainFileName(filename)).save(options);
  }
}

function fill<F extends FileRow>(
  file: F,
  donnees: string | null,
  reftable: string | null,
  type: string | null,
): F {
  return file.fromArray({ type, donnees, reftable, date: formatDate(new Date(), 'yyyy-MM-dd') });
}

/** In bytes. */
function sizeOf(base64: string): number {
  return Math.floor((base64.replace(/[\s=]/g, '').length * 3) / 4);
}

function photoName(comment: VisitComment | null | undefined): string | undefined {
  const level = Object.values(LEVELS).find(({ id }) => comment?.get(id));
  return level && `${level.link}${Date.now()}${FileType.JPEG.EXT}`;
}

function statusOf(marks: Marks | null | undefined): string {
  return (['P', 'R', 'S'] as const).find((letter) => marks?.[PDF_STATUS[letter]] === true) ?? '0';
}

/** The office takes ASCII names; capitals keep their letter. */
function plainFileName(name: string): string {
  return name
    .replace(/[ÁÀÄÂÉÈËÊÍÌÏÎÓÒÖÔÚÙÜÛŸÝÑÇ]/g, (capital) => capital.normalize('NFD').charAt(0))
    .replaceAll('Œ', 'OE')
    .replace(/[^\w.]/g, '_');
}

function refused(reason: string): CodedError {
  return new CodedError('PHOTO_REFUSED', `The photo was not saved: ${reason}`);
}
