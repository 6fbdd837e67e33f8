import { gardens } from "./gardens";
import { indoors } from "./indoors";
import { towns } from "./towns";
import { wilds } from "./wilds";

/** Every place that a picture can play in. */
export const settings = { ...wilds, ...gardens, ...towns, ...indoors };

export type SettingName = keyof typeof settings;
