import { createProgram } from "../program";

/** The side of the square that it sees. */
export const side = 1024;

const see = createProgram("foreground");

/** How much of each dot belongs to what stands in front, from 0 to 255. */
export const coverFront = async (photo: Uint8Array): Promise<Uint8Array> =>
  (await see({}, photo)).content;
