import type { Company } from './companies.ts';
import type Register from './Register.ts';
import { REPORT_SCHEDULE } from './works.ts';

/** How each company wants its inspectors to work, the second unlike the first in all but one name; "1" switches a rule on. */
const parameters = {
  // Signing in to change the device's settings
  PROTECTED_CONFIG: { RH: '1', LE: '0' },

  // Finishing a visit
  CONSULTATION_MODE: { RH: '1', LE: '0' },
  CS_AUTO_VALID: { RH: '1', LE: '0' },
  MANDATORY_ADDRESS: { RH: '1', LE: '0' },
  MANDATORY_EMAIL: { RH: '0', LE: '1' },
  MANDATORY_VALIDATION: { RH: '0', LE: '1' },

  // Rooms and components
  DEFAULT_LOCALIZATION: { RH: 'ENS', LE: '' },
  SHOW_COMPONENT_LOCALIZATION: { RH: '1', LE: '0' },

  // Works and keys
  BORDEREAU_EDL: { RH: REPORT_SCHEDULE, LE: REPORT_SCHEDULE },
  TENANT_WORK_MODE: { RH: 'NORMAL', LE: 'SUPPLIER_PRICE' },
  ARTICLE_COMPONENT_DEFAULT: { RH: '0', LE: '1' },
  ORDER_WORK_PRESETTED: { RH: '0', LE: '1' },
  SUPPLIER_PRICE_SCHEDULE_FIRST: { RH: '0', LE: '1' },
  GLOBAL_DISCOUNT: { RH: '1', LE: '0' },
  KEY_TENANT_WORKS: { RH: '0', LE: '1' },

  // Printed documents and the final statement
  NUMERIC_SIGN: { RH: '1', LE: '0' },
  PRINT_MULTI_PARTS: { RH: '1', LE: '0' },
  PRINT_VALIDATED_ONLY: { RH: '0', LE: '1' },
  PRINT_WITH_NEW_GENERAL_STATE: { RH: '0', LE: '1' },
  PRINT_WITH_NEW_VISIT_COMMENT: { RH: '0', LE: '1' },
  MANUSCRIPT_AMOUNT: { RH: '1', LE: '0' },
  DISPLAY_VISIT_KEY_COMMENT: { RH: '1', LE: '0' },
  FINAL_STATEMENT: { RH: '1', LE: '0' },
  TEMPORARY_EXIT_RECEIPT: { RH: '1', LE: '0' },
};

export function addParameters(register: Register, company: Company): void {
  for (const [key, values] of Object.entries(parameters)) {
    register.link('QNM_APPLICATION_PARAMS', {
      KEY: key,
      ID_SOCIETE: company.id,
      VALUE: values[company.code],
    });
  }
}
