/** What a field for numbers takes of a typed or pasted text. */
export const digits = (text: string, most: number) => text.replace(/\D/g, "").slice(0, most);
