/*
 * Tables of values at the edges of the rules for ids, phones and passwords, and of the masks for
 * addresses.
 */
import { expect, it } from 'vitest';
import {
  firstFailure,
  firstPasswordChecks,
  formatEmail,
  formatPhone,
  isPassword,
  isPhone,
  isPublicId,
} from './rules';

// Six spaces pass because isPassword looks at the length alone.
it.each([
  [isPublicId, 'ab_4', true],
  [isPublicId, 'abc', false],
  [isPublicId, 'a-bcd', false],
  [isPublicId, 'é234', false],
  [isPublicId, 'a'.repeat(21), false],
  [isPhone, '13800000001', true],
  [isPhone, '12800000001', false],
  [isPhone, '138000000011', false],
  [isPassword, '      ', true],
  [isPassword, '12345', false],
  [isPassword, '1'.repeat(21), false],
])('%o takes "%s": %s', (rule, value, isRight) => expect(rule(value)).toBe(isRight));

// The order of the checks decides: ten spaces are long enough but count as empty, and nine
// characters fail by length before their format matters. The last password has exactly ten, space
// included.
it.each([
  ['', 'pleaseEnterPassword'],
  [' '.repeat(10), 'pleaseEnterPassword'],
  ['abcdefgh1', 'passwordLengthError'],
  ['a1'.repeat(11), 'passwordLengthError'],
  ['abcdefghij', 'passwordFormatError'],
  ['1234567890', 'passwordFormatError'],
  ['abcdefgh 1', ''],
])('the first complaint about the new password "%s" is "%s"', (password, complaint) =>
  expect(firstFailure(firstPasswordChecks(password))).toBe(complaint),
);

it.each([
  [formatPhone, '13812345678', '138****5678'],
  [formatPhone, '+86 13812345678', '+86 138****5678'],
  [formatPhone, '5550123', '5550123'],
  [formatPhone, undefined, ''],
  [formatEmail, 'abcdef@example.org', 'ab****@example.org'],
  [formatEmail, 'ab@example.org', 'ab@example.org'],
  [formatEmail, undefined, ''],
])('%o shows %s as "%s"', (mask, address, shown) => expect(mask(address)).toBe(shown));
