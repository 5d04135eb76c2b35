import { Refusal } from '../answer';

export type Channel = 'phone' | 'email';

/** A phone number or email address: codes are sent to it, and its account signs in with it. */
export interface Address {
  channel: Channel;
  /** The account's field that holds it. */
  field: 'tel' | 'email';
  value: string;
}

const PHONE = /^1\d{10}$/;
/** Plain characters only: a mail program reads "a,b@c.d" or "<b@c.d>" as another's address. */
const EMAIL = /^[\w.!#$%&'*+/=?^`{|}~-]+@[a-z\d-]+(\.[a-z\d-]+)+$/;

export function phoneAddress(typed: string): Address {
  const value = typed.trim();
  if (!PHONE.test(value)) throw new Refusal(400, 'phoneMalformed');
  return { channel: 'phone', field: 'tel', value };
}

export function emailAddress(typed: string): Address {
  const value = typed.trim().toLowerCase();
  if (!EMAIL.test(value) || value.length > 254) throw new Refusal(400, 'emailMalformed');
  return { channel: 'email', field: 'email', value };
}

/** The mailbox behind an address, by which limits count it: name+1@… arrives where name@… does. */
export const mailboxOf = ({ value }: Address): string => value.replace(/\+[^@]*@/, '@');

/** The phone number or email address that a call names; refuses both, and none. */
export function eitherAddress({ tel, email }: { tel?: string; email?: string }): Address {
  if (tel && !email) return phoneAddress(tel);
  if (email && !tel) return emailAddress(email);
  throw new Refusal(400, 'addressMissing');
}
