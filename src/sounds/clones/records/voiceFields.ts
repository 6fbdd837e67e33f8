import * as v from "valibot";
import { wholeNumber } from "@/core/records";

/** As people count: a face is one character. */
export const lengthOf = (text: string) => [...text].length;

// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
const plain = v.pipe(v.string(), v.regex(/^[^\u0000-\u001f\u007f]*$/));

/** A name on one line, or an empty one. */
export const nameDraft = (most: number) =>
  v.pipe(
    plain,
    v.check((name) => lengthOf(name) <= most),
  );

export const voiceLabel = (most = 160) =>
  v.pipe(
    nameDraft(most),
    v.check((name) => name.trim() !== ""),
  );

/** What is to be spoken may have lines and tabs, and no other signs that can't be seen. */
export const script = (most: number) =>
  v.pipe(
    v.string(),
    // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
    v.regex(/^[^\u0000-\u0008\u000b\u000c\u000e-\u001f\u007f]*$/),
    v.check((text) => lengthOf(text) <= most),
  );

const cut = (text: string, most: number) => [...text].slice(0, most).join("");

/** What a user typed or pasted as a name: on one line, and no longer than it may be. */
export const typedName = (text: string, most: number) =>
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it replaces
  cut(text.replace(/[\u0000-\u001f\u007f]+/g, " "), most);

/** The same for a script. Office programs paste line breaks of their own. */
export const typedScript = (text: string, most = Number.POSITIVE_INFINITY) =>
  cut(
    text
      .replace(/[\v\f]/g, "\n")
      // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it removes
      .replace(/[\u0000-\u0008\u000e-\u001f\u007f]/g, ""),
    most,
  );

export const positive = wholeNumber(1);
