const FIRST_WORDS = (
  'zéro un deux trois quatre cinq six sept huit neuf dix onze douze treize quatorze quinze seize ' +
  'dix-sept dix-huit dix-neuf'
).split(' ');

const TENS: Readonly<Record<number, string>> = {
  20: 'vingt',
  30: 'trente',
  40: 'quarante',
  50: 'cinquante',
  60: 'soixante',
  80: 'quatre-vingt',
};

/** What each group of three digits counts, from the right. */
const GROUPS = ['', 'mille', 'million', 'milliard', 'billion', 'billiard', 'trillion'];
/** From the million on they are nouns: "un million d'euros". */
const ENDS_IN_NOUN = /illi(on|ard)s?$/;

/** Writes amounts in French words, as the printed documents show them beside the figures. */
export default class PriceNumberToLetterConverter {
  /** The amount is rounded to cents first: a sum that differs from nothing by a rounding error is nothing. */
  convertPriceToString(amount: number | string, currency = 'euro', cents = 'centime'): string {
    const rounded = typeof amount === 'number' || isDecimal(amount) ? Number(amount).toFixed(2) : '';
    const [whole = '', fraction = ''] = rounded.replace(/^-0\.00$/, '0.00').split('.');
    if (!/^\d+$/.test(whole)) throw new TypeError(refusal('convertPriceToString', amount, 'un nombre'));
    const centsWords = fraction === '00' ? '' : this.convertNumberToString(Number(fraction));
    return this._createPriceSentence(this.convertNumberToString(whole), centsWords, currency, cents);
  }

  /** A text may part its digits with spaces: "1 000". */
  convertNumberToString(number: number | string): string {
    const digits = String(number).replaceAll(' ', '');
    if (!/^\d+$/.test(digits)) {
      throw new TypeError(refusal('convertNumberToString', number, 'de type Number'));
    }
    return FIRST_WORDS[Number(digits)] ?? this._handleConverterByGroupOf3(digits);
  }

  protected _createPriceSentence(
    whole: string,
    cents: string,
    currency: string,
    centsCurrency: string,
  ): string {
    const name = `${currency || 'euro'}${['zéro', 'un'].includes(whole) ? '' : 's'}`;
    const of = /^[aeiouy]/i.test(name) ? "d'" : 'de ';
    const sentence = `${whole} ${ENDS_IN_NOUN.test(whole) ? of : ''}${name}`;
    if (!cents) return sentence;
    return `${sentence} et ${cents} ${centsCurrency || 'centime'}${cents === 'un' ? '' : 's'}`;
  }

  protected _handleConverterByGroupOf3(digits: string): string {
    const groups = this._splitArrayInPieceOfNElement(digits, 3).map(Number);
    const words = groups.flatMap((value, index) => {
      const unit = GROUPS[groups.length - 1 - index] ?? '';
      if (value === 0) return [];
      const count = this._handleConverterByGroupOf1(value);
      // "mille" has no plural, and takes that of what stands before it.
      if (unit === 'mille') return value === 1 ? [unit] : [count.replace(/(?<=cent|vingt)s$/, ''), unit];
      return unit ? [count, value > 1 ? `${unit}s` : unit] : [count];
    });
    return words.join(' ');
  }

  /** Cuts from the right: the leftmost piece may be shorter. */
  protected _splitArrayInPieceOfNElement(digits: string, size: number): string[] {
    const pieces: string[] = [];
    for (let end = digits.length; end > 0; end -= size) {
      pieces.unshift(digits.slice(Math.max(0, end - size), end));
    }
    return pieces;
  }

  protected _handleConverterByGroupOf1(value: number): string {
    const hundreds = Math.trunc(value / 100);
    const rest = belowHundred(value % 100);
    if (hundreds === 0) return rest;
    if (hundreds === 1) return `cent ${rest}`.trim();
    return `${FIRST_WORDS[hundreds]} ${rest ? `cent ${rest}` : 'cents'}`;
  }
}

function belowHundred(value: number): string {
  if (value === 0) return '';
  if (value < 20) return FIRST_WORDS[value] ?? '';
  if (value === 80) return 'quatre-vingts';
  const tens = Math.trunc(value / 10);
  // Seventy and ninety count on from sixty and eighty.
  const [base, units] = [7, 9].includes(tens) ? [tens - 1, (value % 10) + 10] : [tens, value % 10];
  if (units === 0) return TENS[base * 10] ?? '';
  const isJoined = units % 10 === 1 && base !== 8;
  return `${TENS[base * 10]}${isJoined ? ' et ' : '-'}${FIRST_WORDS[units]}`;
}

function isDecimal(text: string): boolean {
  return /^\d+(\.\d+)?$/.test(text);
}

function refusal(operation: string, value: unknown, expected: string): string {
  return `Error function '${operation}(${String(value)})' => Le paramètre de la fonction ${operation} doit etre ${expected}`;
}
