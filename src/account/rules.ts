import type { TextKey } from '@/i18n';
import { isWellFormed } from '@/utils/useCodeSender';

/** A condition, and the key of the text to show when it doesn't hold. */
export type Check = readonly [holds: boolean, complaint: TextKey];

/** The complaint of the first check that doesn't hold, or "". */
export const firstFailure = (checks: readonly Check[]): TextKey | '' =>
  checks.find(([holds]) => !holds)?.[1] ?? '';

const isLong = (text: string, least: number, most: number) =>
  text.length >= least && text.length <= most;

export const isPublicId = (id: string): boolean => /^\w{4,20}$/.test(id);

export const isPhone = (phone: string): boolean => /^1[3-9]\d{9}$/.test(phone);

export const isEmail = (email: string): boolean => isWellFormed('email', email);

/** Whether a new password is long enough for an account that is already in use. */
export const isPassword = (password: string): boolean => isLong(password, 6, 20);

/** The checks for the first password of a new account. */
export const firstPasswordChecks = (password: string): Check[] => [
  [password.trim() !== '', 'pleaseEnterPassword'],
  [isLong(password, 10, 20), 'passwordLengthError'],
  [/[a-z]/i.test(password) && /\d/.test(password), 'passwordFormatError'],
];

/** "13812345678" as "138****5678". */
export const formatPhone = (phone = ''): string => phone.replace(/(\d{3})\d{4}(\d{4})/, '$1****$2');

/** "abcdef@example.org" as "ab****@example.org". */
export const formatEmail = (email = ''): string =>
  email.replace(/^([^@]{2})([^@]+)/, (_, shown: string, hidden: string) => {
    return shown + '*'.repeat(hidden.length);
  });
