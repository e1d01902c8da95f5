/*
 * Builds one case-insensitive pattern from small pieces and anchors it at both ends, so a list of
 * addresses or one in angle brackets fails as a whole.
 */
import type Validator from './Validator';

const ATOM = "[a-z0-9!#$%&'*+/=?^_`{|}~-]+";
/**
 * With the character before it, a label has at most 1 + 61 + 1 = 63 characters and cannot end in a
 * hyphen.
 */
const LABEL_REST = '(?:[a-z0-9-]{0,61}[a-z0-9])?';
const DOMAIN = `(?:[a-z0-9]${LABEL_REST}\\.)+[a-z]${LABEL_REST}\\.?`;
const BYTE = '(?:25[0-5]|2[0-4]\\d|1?\\d?\\d)';
const ADDRESS = new RegExp(`^${ATOM}(?:\\.${ATOM})*@(?:${DOMAIN}|${BYTE}(?:\\.${BYTE}){3})$`, 'i');

/** Passes an e-mail address, and an empty value. */
export default class EmailValidator implements Validator {
  validate: Validator['validate'] = (input) => {
    const value = input.getValue() ?? '';
    return value === '' || (typeof value === 'string' && ADDRESS.test(value));
  };
}
