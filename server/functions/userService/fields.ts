import { Type } from 'typebox';

/** The fields of an account that both its user and an administrator fill in. */
export const optionalText = (maxLength: number) => Type.Optional(Type.String({ maxLength }));
export const optionalDate = Type.Optional(Type.String({ pattern: '^(\\d{4}-\\d{2}-\\d{2})?$' }));
export const newPassword = Type.String({ minLength: 6, maxLength: 20 });

/** Administrators' screens name a gender by its place here. */
export const GENDERS = ['', 'male', 'female'];
