import type Validator from './Validator';

/** Asks for a value; with the parameters (argument, condition), only when the condition says so. */
export default class RequiredValidator implements Validator {
  validate: Validator['validate'] = (input, parameters) => {
    const [argument, condition] = parameters;
    if (typeof condition === 'function' && !condition(argument)) return true;
    const value = input.getValue();
    return value !== null && value !== undefined && value !== '';
  };
}
