import { Type } from 'typebox';
import { Refusal } from '../../answer';
import { onlySeen } from '../../accounts/words';
import { DAY } from '../../time';

/** The fields of an account that both its user and an administrator fill in. */
export const optionalText = (maxLength: number) => Type.Optional(Type.String({ maxLength }));
/** Whether a date isn't in the future; where the user is, it may already be tomorrow. */
const hasCome = (date: string): boolean => Date.parse(date) <= Date.now() + DAY;
export const optionalDate = Type.Optional(
  Type.Union([Type.Literal(''), Type.Refine(Type.String({ format: 'date' }), hasCome)]),
);
export const newPassword = Type.String({ minLength: 6, maxLength: 20 });

/** A typed name without marks of direction: they would turn the texts beside it around. */
export function visibleName(typed: string): string {
  const name = typed.replace(/\p{Bidi_Control}/gu, '');
  if (!onlySeen(name)) throw new Refusal(400, 'nicknameMissing');
  return name;
}

/** Administrators' screens name a gender by its place here. */
export const GENDERS = ['', 'male', 'female'];
