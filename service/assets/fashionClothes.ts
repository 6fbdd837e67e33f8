import { type JobOf, patterns } from "../../studio/studio";

type Garments = JobOf<"garments">["garments"];
type Garment = Garments[number];

const { tee, shirt, knit, hoodie, jacket, blazer, trousers, skirt, dress } = patterns;

const black = "#23252b",
  ivory = "#f3efe6",
  denim = "#4a6c94";

const suit: Garment[] = [
  { ...blazer, colour: "#3a4250", second: "#9aa3b0" },
  { ...trousers, colour: "#3a4250", detail: "crease" },
];

/** What is seen for each garment of the catalog: tops "sy", bottoms "xz" and sets "tz". */
export const fashionGarments: Record<string, Garments> = {
  sy1: [{ ...tee, colour: ivory, second: "#d84b3a", print: "sun" }],
  sy2: [
    {
      ...shirt,
      colour: "#cfe0f3",
      second: "#7fa6d6",
      weave: "stripes",
      size: 2.4,
      pockets: "chest",
    },
  ],
  sy3: [{ ...tee, colour: black, second: "#e9c46a", print: "hills" }],
  sy4: [{ ...knit, colour: "#c7a98b" }],
  sy5: [{ ...hoodie, colour: "#9aa3ab" }],
  sy6: [{ ...shirt, colour: ivory, second: "#c9c2b4", pockets: "chest" }],
  sy7: [{ ...tee, colour: "#f7f4ee", second: "#2f5d8a", weave: "stripes", size: 5 }],
  sy8: [{ ...knit, neck: "high", colour: "#7a2f33" }],
  sy9: [{ ...blazer, colour: "#2c3440", second: "#8a93a0" }],
  sy11: [{ ...tee, colour: "#f2c9cf", second: "#b8465a", print: "heart" }],
  sy12: [{ ...tee, neck: "collar", length: 66, colour: "#2f6b57", second: "#e8efe9", ribs: true }],
  sy13: [{ ...shirt, colour: "#f5dfe0", second: "#c65d6b", weave: "flowers", size: 5 }],
  sy14: [{ ...knit, colour: "#e9dfc9", second: "#8a5f3c", print: "bars" }],
  sy15: [{ ...tee, neck: "straps", sleeve: 0, length: 54, colour: "#f6f1ea", second: "#b9a98f" }],
  sy16: [
    {
      ...jacket,
      neck: "collar",
      length: 60,
      colour: "#5d7fa6",
      second: "#d9b26a",
      pockets: "chest",
    },
  ],
  sy17: [{ ...hoodie, colour: "#d9a441", second: "#6b4a1e", front: "zip" }],
  sy18: [{ ...shirt, colour: "#a8443d", second: "#2b2a2f", weave: "checks", size: 7 }],
  xz1: [{ ...trousers, colour: denim, second: "#d8a04a", detail: "jeans" }],
  xz2: [{ ...skirt, colour: "#c9a27c", second: "#7b5a3a", detail: "pleats" }],
  xz3: [{ ...trousers, colour: black, detail: "crease" }],
  xz4: [
    {
      ...skirt,
      length: 74,
      hem: 36,
      colour: "#e9d8c4",
      second: "#b0683f",
      weave: "leaves",
      size: 6,
    },
  ],
  xz5: [{ ...trousers, length: 97, hem: 9, colour: "#8b9096", detail: "string" }],
  xz6: [{ ...trousers, hem: 13, colour: "#efe9dd", detail: "crease" }],
  xz7: [{ ...trousers, length: 50, hem: 13.5, colour: "#b9a27e" }],
  xz8: [{ ...skirt, length: 42, hem: 27, colour: denim, second: "#d8a04a", detail: "jeans" }],
  xz9: [
    {
      ...skirt,
      length: 48,
      hem: 33,
      colour: "#7d2f3a",
      second: "#e3d9c6",
      weave: "checks",
      size: 8,
    },
  ],
  xz11: [{ ...trousers, colour: "#5f6b52", second: "#c9c2a4" }],
  tz1: suit,
  tz2: [
    {
      ...dress,
      neck: "straps",
      sleeve: 0,
      colour: "#f4d7d2",
      second: "#c2505a",
      weave: "flowers",
      size: 6,
      belt: true,
    },
  ],
  tz3: [{ ...dress, colour: "#27415e", second: "#f0ead8", weave: "dots", size: 5, belt: true }],
  tz4: [
    { ...hoodie, colour: "#b7c4b1" },
    { ...trousers, length: 97, hem: 9, colour: "#b7c4b1", detail: "string" },
  ],
  tz5: [
    {
      ...dress,
      neck: "square",
      sleeve: 0,
      length: 108,
      hem: 42,
      colour: "#e8c872",
      second: "#9a6a1f",
    },
  ],
  "tz6-min": [
    { ...tee, colour: ivory, second: "#3f6fa0", print: "sun" },
    { ...trousers, length: 50, hem: 13.5, colour: "#3f6fa0", detail: "string" },
  ],
  tz7: [
    {
      ...dress,
      neck: "collar",
      length: 100,
      hem: 33,
      colour: "#d6e3ee",
      second: "#7f9fbd",
      weave: "stripes",
      size: 3,
      front: "buttons",
      belt: true,
    },
  ],
  tz8: [
    { ...knit, colour: "#efe6da" },
    { ...skirt, length: 70, hem: 30, colour: "#8a5f4a", second: "#5a3a2a" },
  ],
  tz9: [{ ...dress, neck: "deep", length: 112, hem: 44, colour: "#9c2f3f", second: "#5e1722" }],
  tz10: [
    { ...blazer, colour: "#e7dccb", second: "#b49a78" },
    { ...trousers, hem: 12, colour: "#e7dccb", detail: "crease" },
  ],
  tz11: [
    { ...shirt, colour: "#f7f5f0", second: "#c9c6be" },
    { ...skirt, colour: "#35425a", second: "#1f2736", detail: "pleats" },
  ],
  tz12: [
    { ...tee, colour: "#2b2d33", second: "#e4e4e4", print: "bars" },
    { ...trousers, length: 97, hem: 9, colour: "#2b2d33", second: "#e4e4e4", detail: "string" },
  ],
};
