import type Register from './Register.ts';
import { REFERENCE_SCHEDULE } from './works.ts';

/** How the company wants its inspectors to work; "1" switches a rule on. */
const parameters = {
  // Signing in to change the device's settings
  PROTECTED_CONFIG: '1',

  // Finishing a visit
  CONSULTATION_MODE: '1',
  CS_AUTO_VALID: '1',
  MANDATORY_ADDRESS: '1',
  MANDATORY_EMAIL: '0',
  MANDATORY_VALIDATION: '0',

  // Rooms and components
  DEFAULT_LOCALIZATION: 'ENS',
  SHOW_COMPONENT_LOCALIZATION: '1',

  // Works and keys
  BORDEREAU_EDL: REFERENCE_SCHEDULE,
  TENANT_WORK_MODE: 'NORMAL',
  ARTICLE_COMPONENT_DEFAULT: '0',
  ORDER_WORK_PRESETTED: '0',
  SUPPLIER_PRICE_SCHEDULE_FIRST: '0',
  GLOBAL_DISCOUNT: '1',
  KEY_TENANT_WORKS: '0',

  // Printed documents and the final statement
  NUMERIC_SIGN: '1',
  PRINT_MULTI_PARTS: '1',
  PRINT_VALIDATED_ONLY: '0',
  PRINT_WITH_NEW_GENERAL_STATE: '0',
  PRINT_WITH_NEW_VISIT_COMMENT: '0',
  MANUSCRIPT_AMOUNT: '1',
  DISPLAY_VISIT_KEY_COMMENT: '1',
  FINAL_STATEMENT: '1',
  TEMPORARY_EXIT_RECEIPT: '1',
};

export function addParameters(register: Register, company: number): void {
  for (const [key, value] of Object.entries(parameters)) {
    register.link('QNM_APPLICATION_PARAMS', { KEY: key, ID_SOCIETE: company, VALUE: value });
  }
}
