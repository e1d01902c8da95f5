import EDITION from './EDITION';

/** In the order of the menu: its reference there, the key by which a report is asked for it, and who previews it. */
export const DOCUMENTS = [
  {
    label: EDITION.OBSERVATIONS,
    ref: 'OBSERVATION',
    choice: 'observations',
    preview: 'edition/observations-preview-adapter',
  },
  { label: EDITION.OBSERVATION_ANNEX, ref: 'OBSERVATION_ANNEX', choice: 'observationAnnex', preview: null },
  {
    label: EDITION.KEYS_METERS,
    ref: 'KEYS_METER',
    choice: 'keysMeters',
    preview: 'edition/keys-meters-preview-adapter',
  },
  {
    label: EDITION.TENANT_WORKS,
    ref: 'TENANT_WORK',
    choice: 'tenantWorks',
    preview: 'edition/tenant-works-preview-adapter',
  },
  {
    label: EDITION.TENANT_WORKS_KEYS,
    ref: 'TENANT_WORKS_KEY',
    choice: 'tenantWorksKeys',
    preview: 'edition/tenant-works-keys-preview-adapter',
  },
  { label: EDITION.WITHDRAWAL_ORDERS, ref: 'WITHDRAWAL_ORDER', choice: 'withdrawalOrder', preview: null },
  { label: EDITION.FINAL_STATEMENT, ref: 'FINAL_STATEMENT', choice: 'finalStatement', preview: null },
] as const;
