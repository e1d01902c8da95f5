/*
 * Calls the view helpers directly, without a view, and compares the texts they return in a single
 * table. The calls run while that table is being built, so a helper that throws stops the whole
 * file from loading instead of failing one row. The flashing of a node plays out over time and is
 * tested apart, on a fake clock.
 */
import { expect, test, vi } from 'vitest';
import noPicture from 'assets/images/no-picture.svg?url';
import DateHelper from './DateHelper';
import ElapsedTimeHelper from './ElapsedTimeHelper';
import ImageHelper, { type PictureFile } from './ImageHelper';
import NumberHelper from './NumberHelper';
import PhoneNumberHelper from './PhoneNumberHelper';
import PictogramHelper from './PictogramHelper';
import TimeHelper from './TimeHelper';
import ValidationHelper from './ValidationHelper';

const [date, time, elapsed] = [new DateHelper(), new TimeHelper(), new ElapsedTimeHelper()];
const [number, image, pictogram, phone] = [
  new NumberHelper(),
  new ImageHelper(),
  new PictogramHelper(),
  new PhoneNumberHelper(),
];

/**
 * Answers just the two names that a picture file is asked for, with a fixed type, so a test varies
 * only the content.
 */
const file = (donnees: string | null): PictureFile => ({
  get: (name) => (name === 'type' ? 'image/png' : donnees),
});

// Out-of-range times roll over: 25:75 is 1 o'clock the next day plus 75 minutes, hence "02:15".
// Elapsed time counts calendar days, not hours: twenty minutes across midnight are "hier", while
// 22 hours within one day are "aujourd'hui". Zero decimals falls back to two.
test.each([
  [date.process('2015-03-12'), 'jeu. 12/03/2015'],
  [date.process(new Date(2015, 2, 12, 23), 'EEEE dd/MM/yyyy'), 'jeudi 12/03/2015'],
  [date.process('0000-00-00'), 'NC'],
  [date.process(null, undefined, ''), ''],
  [time.process('12/03/2015 9:05:59'), '09:05'],
  [time.process('25:75'), '02:15'],
  [time.process(null), ''],
  [elapsed.process(new Date('2015-03-12T23:50'), new Date('2015-03-13T00:10')), 'hier'],
  [elapsed.process(new Date('2015-03-12T01:00'), new Date('2015-03-12T23:00')), "aujourd'hui"],
  [elapsed.process(new Date('2015-03-07T12:00'), new Date('2015-03-12T12:00')), 'il y a 5 jours'],
  [elapsed.process(new Date('2015-03-12T12:00'), new Date('2015-03-09T12:00')), 'inconnue'],
  [elapsed.process(undefined), 'inconnue'],
  [number.process(0.125), '0.13'],
  [number.process(undefined), '0.00'],
  [number.process(' 12.5 ', 0), '12.50'],
  [number.process('12,5'), 'NaN'],
  [image.process(file('AA\r\nBB')), 'data:image/png;base64,AABB'],
  [image.process(file(null)), noPicture],
  [image.process(undefined), noPicture],
  [pictogram.process('AA', 'image/png'), 'data: image/png;base64, AA'],
  [pictogram.process('AA', ''), noPicture],
  [phone.process('01 23 45 67 89'), '01.23.45.67.89'],
  [phone.process('0123456789', ' '), '01 23 45 67 89'],
  [phone.process('112'), '112'],
])('%s', (shown, expected) => expect(shown).toBe(expected));

test('a confirmed node flashes and fades back', () => {
  // Must come before the helper runs, since it sets its timer during the call.
  vi.useFakeTimers();
  const node = document.createElement('div');
  new ValidationHelper().process(node, 'ov-validation-green');
  expect([node.className, node.style.transitionDuration]).toEqual(['ov-validation-green', '0s']);
  // Exactly the default delay of 50 ms; the default fading of 300 ms then reads "0.3s".
  vi.advanceTimersByTime(50);
  expect([node.className, node.style.transitionDuration]).toEqual(['', '0.3s']);
  vi.useRealTimers();
});
