/** The field of a user's record that holds the address of each channel. */
export const ADDRESS_FIELDS = { phone: 'tel', email: 'email' } as const;

/** What lets the phone help to type an address. */
export const ADDRESS_INPUTS = {
  phone: { type: 'tel', inputmode: 'numeric', autocomplete: 'tel-national', maxlength: 11 },
  email: { type: 'email', inputmode: 'email', autocomplete: 'email', maxlength: 254 },
} as const;
