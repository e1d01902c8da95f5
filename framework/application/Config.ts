import BaseConfig from 'orvane/Config';

/** The settings of the synchronisation and the stored session. */
export default class Config extends BaseConfig {}
