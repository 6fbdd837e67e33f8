import { hex } from "../renderer/colour";
import type { Person } from "./person";

/** Where people come from can be seen: their skin and their hair. */
// biome-ignore format: a short table
const origins: [sign: RegExp, skin: string, hair?: string][] = [
  [/金发碧眼|北欧人/, "#f6d6c4", "#d8b06a"], [/白人|欧美|外国/, "#f2cdb8", "#a5774a"], [/拉丁/, "#d49c74", "#2e1c14"],
  [/中东/, "#cf9b76", "#1d1412"], [/南亚/, "#a8744f", "#17110f"], [/混血/, "#e3b08c", "#5a3a26"],
  [/黑人|非裔|非洲|黑皮肤/, "#6f4731", "#17110f"],
];

/** What a description tells of someone's origin. */
export function lookOf(text: string): Partial<Person> {
  const [, skin, hair] = origins.find(([sign]) => sign.test(text)) ?? [];
  return {
    ...(skin && { skin: hex(skin) }),
    ...(hair && { dye: hex(hair) }),
  };
}
