/** How one way of selling by film differs from the others. The forms and the films are both made by it. */
export interface CommerceTool {
  id: number;
  name: string;
  /** Stands above its page, if that isn't the name. */
  title?: string;
  /** The catalog's own word for it, which several can share. */
  code: string;
  desc?: string;
  /** What the pictures of an order show. */
  shows: "product" | "shop" | "clothes";
  mostPictures: number;
  /** What a film is made after: a sample of the catalog, a film of the user, or a template with fields of its own. */
  follows?: "style" | "clothes" | "story" | "film" | "template";
  /** The styles that it offers, and the one that is chosen at first if it isn't the first. */
  styles?: readonly number[];
  usualStyle?: number;
  /** What stands above the samples. */
  samplesTitle: string;
  /** What the user has to tell beside the pictures. */
  asks: readonly ("sellingPoint" | "reference" | "script")[];
  /** Asks for one thing after the other, not for everything at once. */
  isGuided?: true;
  /** What a shared link brings into the form. */
  imports?: "pictures" | "film";
  /** Where the user says for which market a film is, and in which language. */
  asksMarket: readonly ("page" | "parameters")[];
  /** Templates that show what it can do, if those aren't its own. */
  examples?: readonly number[];
}

const usual = {
  shows: "product",
  mostPictures: 9,
  samplesTitle: "选择带货风格",
  asks: ["sellingPoint"],
  asksMarket: ["parameters"],
} as const;

/** In the order of the catalog. Stored orders name them by their ids. */
export const commerceTools: readonly CommerceTool[] = [
  {
    ...usual,
    id: 1,
    name: "带货视频",
    code: "shopping_video",
    desc: "适合商品卖点快速讲解与转化",
    mostPictures: 5,
    follows: "style",
    styles: [54, 53, 52, 51, 1, 35, 55, 56],
    usualStyle: 1,
    samplesTitle: "带货分类",
    asks: ["sellingPoint", "script"],
    isGuided: true,
    imports: "pictures",
    asksMarket: ["page", "parameters"],
  },
  {
    ...usual,
    id: 3,
    name: "短剧带货",
    title: "剧情带货",
    code: "short_drama_sales",
    follows: "story",
    samplesTitle: "选择剧情类型",
    asksMarket: [],
  },
  {
    ...usual,
    id: 2,
    name: "爆款复刻",
    code: "viral_replication",
    desc: "依据样片结构生成同类内容。",
    follows: "film",
    asks: ["reference"],
    imports: "film",
    asksMarket: ["page"],
    // Any film can be remade: these are of many kinds.
    examples: [69, 138, 271, 85, 293, 41, 141, 104],
  },
  { ...usual, id: 4, name: "产品口播", code: "product_voiceover" },
  {
    ...usual,
    id: 5,
    name: "UGC种草",
    code: "grass_planting",
    desc: "适合餐饮与本地生活门店推广。",
  },
  {
    ...usual,
    id: 6,
    name: "探店视频",
    code: "exploration_video",
    shows: "shop",
  },
  {
    ...usual,
    id: 7,
    name: "服装展示",
    title: "服装带货",
    code: "fashion_show",
    desc: "生成模特上身的服装展示内容。",
    shows: "clothes",
    follows: "clothes",
  },
  {
    ...usual,
    id: 8,
    name: "零食百货",
    code: "public",
    follows: "style",
    styles: [1, 51, 53, 54, 56],
  },
  {
    ...usual,
    id: 9,
    name: "日化用品",
    code: "public",
    follows: "style",
    styles: [1, 35, 51, 55, 54],
  },
  { ...usual, id: 10, name: "美妆个护", code: "public", follows: "style", styles: [35, 51, 53] },
  {
    ...usual,
    id: 12,
    name: "AI电商带货",
    code: "public",
    follows: "style",
    styles: [55, 54, 51, 35, 1],
  },
];

/** Makes films after templates that bring a form of their own. The catalog has no configuration for it. */
export const templateTool: CommerceTool = {
  ...usual,
  id: 11,
  name: "带货模版",
  code: "shopping_template",
  follows: "template",
  asks: [],
  asksMarket: [],
  examples: [],
};

export const allCommerceTools = [...commerceTools, templateTool];

/** The row of a tool that the catalog has. */
export function commerceTool(id: number): CommerceTool {
  const found = allCommerceTools.find((tool) => tool.id === id);
  if (!found) throw new Error("原Lumo工具编号无效");
  return found;
}
