import type { Brief } from "../../picture/brief";
import { inParts, type Take } from "../take";
import type { Timed } from "./dialogue";

/** "天慢慢黑了", "雨停了": how it is before, and then. */
const turns: readonly (readonly [RegExp, Sky, Sky])[] = [
  [/雨[^，。；]{0,4}停|雨过天晴/, ["rain", "rain"], ["day", "clear"]],
  [/雪[^，。；]{0,4}停/, ["snow", "snow"], ["day", "clear"]],
  [/天[^，。；]{0,4}[黑暗]|[太夕]阳[^，。；]{0,4}(?:落|下山)|日落|华灯初上/, ["golden"], ["night"]],
  [
    /天[^，。；没不]{0,4}亮|[太朝]阳[^，。；]{0,5}升|[慢渐][^，。；]{0,3}照|日出/,
    ["dawn"],
    ["day"],
  ],
];
type Sky = readonly [mood: Brief["mood"], weather?: Take["weather"]];

/** Hour and weather may change while one looks. */
export function underSkies(takes: Take[], { text, line }: Timed): Take[] {
  const [first] = takes;
  const isSlow = first?.brief.subject.kind === "view" || /[慢渐停晴]|越来越|一点点/.test(text);
  const turn = isSlow && !line && turns.find(([words]) => words.test(text));
  if (!first || !turn) return takes;
  const half = takes.reduce((sum, { seconds }) => sum + seconds, 0) / 2;
  const [from, to] = first.near;
  const middle = (from + to) / 2;
  const under = ([mood, weather = first.weather]: Sky) => ({
    brief: { ...first.brief, mood },
    weather,
  });
  return inParts(
    first,
    [half, { ...under(turn[1]), near: [from, middle], way: [0, 0.5] }],
    [half, { ...under(turn[2]), near: [middle, to], way: [0.5, 1], enters: "melt" }],
  );
}
