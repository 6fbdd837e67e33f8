/**
 * What a field for numbers takes of a typed or pasted text. The field itself must not cut the text: it
 * would count the spaces.
 */
export const digits = (text: string, most: number) => text.replace(/\D/g, "").slice(0, most);

/** A mainland number, also from an address book that writes it with the country's code. */
export const phoneDigits = (text: string) =>
  digits(text.replace(/\D/g, "").replace(/^(?:00)?86(?=1)/, ""), 11);
