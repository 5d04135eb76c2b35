/*
 * Checks that the digits of many scripts, typed after a letter, come out as 0 to 9.
 */
import { expect, it } from 'vitest';
import { withPlainDigits } from './digits';

it.each([
  ['Arabic', '٠١٢٣٤٥٦٧٨٩'],
  ['Persian', '۰۱۲۳۴۵۶۷۸۹'],
  ['Tibetan', '༠༡༢༣༤༥༦༧༨༩'],
  ['Devanagari', '०१२३४५६७८९'],
  ['Khmer', '០១២៣៤៥៦៧៨៩'],
  ['Lao', '໐໑໒໓໔໕໖໗໘໙'],
  ['Burmese', '၀၁၂၃၄၅၆၇၈၉'],
  ['full-width', '０１２３４５６７８９'],
  ['bold, which follow other digits', '𝟎𝟏𝟐𝟑𝟒𝟓𝟔𝟕𝟖𝟗𝟘𝟙'],
  ['plain', '0123456789'],
])('reads %s digits', (_, typed) => {
  // The bold row goes on into the next set of digits: its eleventh character is 10 places from the
  // zero, and 10 % 10 gives 0 again.
  expect(withPlainDigits(`a${typed}`)).toMatch(/^a0123456789(01)?$/);
});
