/** The field of a user's record that holds the address of each channel. */
export const ADDRESS_FIELDS = { phone: 'tel', email: 'email' } as const;

/** Attributes of an address field, for the right keyboard and the phone's own suggestions. */
export const ADDRESS_INPUTS = {
  phone: { type: 'tel', inputmode: 'numeric', autocomplete: 'tel-national', maxlength: 11 },
  email: { type: 'email', inputmode: 'email', autocomplete: 'email', maxlength: 254 },
} as const;
