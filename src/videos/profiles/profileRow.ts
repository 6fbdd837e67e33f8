/** An example as it is written down. Its addresses follow from its id. */
export interface CaseRow {
  id: number;
  name: string;
  prompt: string;
  /** How many pictures it was made from. */
  pictures?: number;
  /** Another example, whose pictures it was made from too. */
  picturesOf?: number;
  /** Width by height of its cover. */
  ratio: number;
  duration?: number;
  proportion?: number;
}

/** What the page of a tool says and offers. */
export interface ProfileRow {
  insId: number;
  title: string;
  name: string;
  hint: string;
  /** The longest prompt. */
  maxCharacters: number;
  descriptionTitle: string;
  description: string;
  modelLabel: string;
  /** A new form has the first that its model makes. */
  modes: { title: string; quality: number; resolution: string }[];
  /** In seconds; a new form has the first. */
  durations: number[];
  ratioLabel: string;
  /** A new form has the first. */
  ratios: { id: number; name: string; ratio: string; title?: string }[];
  styles: { id: number; title: string; prompt: string }[];
  aiScript: { title: string; description: string; loading: string };
  /** Said of a form that the tool can't make a film from. */
  refusal: string;
  /** Of goods and shops: the words can be written from the picture, and templates bring theirs along. */
  isCommerce?: true;
  /** What its picture shows, where that is something certain. */
  pictureName?: string;
  /** The film takes the shape of its picture, so there is no ratio to choose. */
  sourceAspect?: true;
  /** In place of a model that can't make the film the user is asked for another, or never hears of any. */
  unfitModel?: "asked" | "replaced";
  /** Lengths that examples and templates have besides. */
  caseDurations?: number[];
  /** Lengths that a film has only for as long as it keeps the template that brought them. */
  templateDurations?: number[];
  /** A choice of length, ratio or model counts once it is confirmed. */
  confirmsOptions?: true;
  /** All styles can be seen at once. */
  wrapsStyles?: true;
  group: { id: number; name: string };
  cases: CaseRow[];
}

const noScript = { title: "", description: "", loading: "" };

/** The ratios of the tools for goods, by the numbers under which the catalogs name them. */
export const goodsRatios = [
  { id: 1068, name: "9:16", ratio: "0.56" },
  { id: 1067, name: "16:9", ratio: "1.78" },
  { id: 1071, name: "4:3", ratio: "1.33" },
  { id: 1072, name: "3:4", ratio: "0.75" },
  { id: 1073, name: "1:1", ratio: "1" },
];

/** The same for films that only lie or stand. */
export const turnedRatios = [
  { id: 1067, name: "16:9", ratio: "1.78", title: "横屏" },
  { id: 1068, name: "9:16", ratio: "0.56", title: "竖屏" },
];

/** What these tools have in common. */
export const commonTexts = {
  name: "普通模式",
  modelLabel: "视频模型",
  modes: [{ title: "Seedance 2.0", quality: 0, resolution: "480p" }],
  ratioLabel: "视频比例",
  styles: [],
  aiScript: noScript,
};

/** What those for goods and shops have besides. */
export const commerceTexts = {
  ...commonTexts,
  ratios: goodsRatios,
  refusal: "请核对商品图、原字符上限与当前创作参数",
  isCommerce: true,
  unfitModel: "asked",
} as const;
