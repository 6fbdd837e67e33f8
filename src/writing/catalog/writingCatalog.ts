import tools from "./writingTools.json";

interface WritingEntry {
  id: number;
  title: string;
  subtitle: string;
  /** Stands in the empty input. */
  hint: string;
  defaultContent: string;
  /** The kind of tool: 0 and 4001 write texts, the others are not open yet. */
  otherSupport: number;
  /** How much the user may write, in UTF-16 units. */
  maxToken: number;
  txtToVideo: boolean;
  isCopyLink: boolean;
}

export interface WritingProfile extends WritingEntry {
  /** The tools that are offered beside this one. */
  relatedIds: number[];
}

export const lyricsWritingProfile: WritingProfile = {
  id: 317,
  title: "歌词创作",
  subtitle: "",
  hint: "请输入您的文案创作要求",
  defaultContent: "",
  otherSupport: 4001,
  maxToken: 500,
  txtToVideo: false,
  isCopyLink: false,
  relatedIds: [],
};

const voiceCall = 231;
const storyVideos = [150, 225, 226, 235, 236, 237, 238, 253];
/** These work on a whole text of the user. */
const reworking = [147, 204];

function entryOf({ id, title, subtitle, ask, example }: (typeof tools)[number]): WritingEntry {
  const isCall = id === voiceCall;
  const isStory = storyVideos.includes(id);
  const isReworking = reworking.includes(id);
  return {
    id,
    title,
    subtitle,
    hint: isCall ? ask : `${ask}，如“${example}”`,
    defaultContent: isStory && id !== 253 ? `${example}，字数300字` : example,
    otherSupport: isCall ? 20 : Number(isStory),
    maxToken: isReworking ? 1000 : 500,
    txtToVideo: isCall || isStory,
    isCopyLink: isReworking,
  };
}

const entries = tools.map(entryOf);
/** Others lead to these two; the grid has no card for them. */
const hidden = [125, 242];

/** The cards of the grid, in their order. */
export const writingEntries = entries.filter(({ id }) => !hidden.includes(id));

/** Tools that are known under a second, older id: that id, the one in the grid, and the related tools. */
const twins: [id: number, gridId: number, ...relatedIds: number[]][] = [
  [1, 140, 9, 2],
  [2, 141, 1, 20],
  [4, 142, 14, 81],
  [6, 143, 38],
  [7, 144, 242, 125],
  [8, 145, 119, 122],
  [9, 146, 6, 1],
  [10, 147, 8, 87],
  [11, 148, 6, 4],
  [14, 151, 55],
  [15, 152, 20, 1],
  [17, 154, 18, 150],
  [18, 155, 66],
  [19, 156, 7, 150],
  [20, 157, 15, 2],
  [22, 159, 1, 24],
  [24, 161, 63, 22],
  [26, 163, 87, 31],
  [28, 165, 29, 14],
  [29, 166, 28, 14],
  [31, 168, 87, 26],
  [32, 169, 43, 34],
  [34, 171, 32, 43],
  [36, 172, 39, 6],
  [38, 174, 6],
  [39, 175, 7],
  [40, 176, 38, 6],
  [43, 179, 38, 40],
  [49, 184, 52, 117],
  [52, 186, 49],
  [54, 188, 6],
  [55, 189, 6],
  [56, 190, 17, 18],
  [58, 191, 54, 68],
  [59, 192, 49],
  [62, 195, 67, 63],
  [63, 196, 62, 59],
  [66, 199, 56, 18],
  [67, 200, 63, 62],
  [68, 201, 56, 58],
  [81, 203, 105, 4],
  [87, 204, 8, 10],
  [90, 205, 54],
  [95, 207, 7, 87],
  [105, 211, 81, 109],
  [106, 212, 4, 108],
  [107, 213, 106],
  [108, 214, 4, 107],
  [109, 215, 81, 105],
  [110, 216, 36, 95],
  [111, 217, 112],
  [112, 218, 36, 111],
  [117, 223, 49, 63],
  [119, 225, 120, 150],
  [120, 226, 119, 150],
  [121, 227, 119, 122],
  [122, 228, 120, 121],
];

/** What the older id says otherwise than the card in the grid. */
const differences: Record<number, Partial<WritingEntry>> = {
  2: { otherSupport: 12 },
  119: { title: "🎬民间故事视频" },
};

/** The id under which the grid has a tool. */
const gridIdOf = (id: number) => twins.find(([twin]) => twin === id)?.[1] ?? id;

function relatedTo(id: number): number[] {
  const [, , ...relatedIds] = twins.find(([, gridId]) => gridId === id) ?? [];
  const own = tools.find((tool) => tool.id === id)?.related ?? [];
  return [...relatedIds, ...own].map(gridIdOf);
}

const profiles: WritingProfile[] = [
  ...entries.map((entry) => ({ ...entry, relatedIds: relatedTo(entry.id) })),
  ...twins.flatMap(([id, gridId, ...relatedIds]) =>
    entries
      .filter((entry) => entry.id === gridId)
      .map((entry) => ({ ...entry, id, ...differences[id], relatedIds })),
  ),
];

export const writingProfileTable: Record<number, WritingProfile | undefined> = Object.fromEntries(
  profiles.map((profile) => [profile.id, profile]),
);
