/** The tables whose rows own a visit's files. */
export const DOCUMENT_TYPE = { PHOTO: 'QN_VISIT_COMMENTS', PDF: 'QN_VISIT_FICHIERS' } as const;

export type DocumentType = (typeof DOCUMENT_TYPE)[keyof typeof DOCUMENT_TYPE];

/** How the name of a photo begins, by what its observation is on. */
export const FILE_NAME = {
  VISIT_ESTATE: 'visitEstate',
  VISIT_ROOM: 'visitRoom',
  VISIT_ROOM_BUILDING_TRADE: 'visitRoomBuildingTrade',
  VISIT_ROOM_COMPONENT: 'visitRoomComponent',
} as const;

/** The documents that can be printed for a visit. */
export const PDF_TYPE = {
  OBSERVATION: 'CS',
  OBSERVATION_ANNEX: 'AN',
  KEYS_METER: 'CC',
  TENANT_WORK: 'RL',
  TENANT_WORKS_KEY: 'RC',
  WITHDRAWAL_ORDER: 'BR',
  FINAL_STATEMENT: 'DD',
  ALL: 'AL',
} as const;

export type PdfType = (typeof PDF_TYPE)[keyof typeof PDF_TYPE];

/** How a document was handed over, by its stored letter. One that was stored without any mark has "0". */
export const PDF_STATUS = { S: 'signed', R: 'refused', P: 'printed' } as const;
