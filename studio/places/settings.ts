import { gardens } from "./gardens";
import { houses } from "./houses";
import { indoors } from "./indoors";
import { towns } from "./towns";
import { wilds } from "./wilds";

/** Every place that a picture can play in. */
export const settings = { ...wilds, ...gardens, ...towns, ...houses, ...indoors };

export type SettingName = keyof typeof settings;
