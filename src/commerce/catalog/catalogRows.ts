/** The rows of the commerce catalog, in the form in which the service knows them. */

export interface LumoModelOption<Value = string> {
  val: Value;
  name: string;
  multiple: number;
}

export interface LumoCatalogModel {
  id: number;
  name: string;
  /** Decides which of the team's models can run a template. */
  code: string;
  ability: string;
  integral: number;
  remark: string | null;
  duration: readonly LumoModelOption<number>[];
  scale: readonly LumoModelOption[];
  resolution: readonly LumoModelOption[] | null;
  enable: number;
}

interface PictureSize {
  w: number;
  h: number;
}

/** A film whose style, story or poses a new one follows. */
export interface LumoShoppingVideo {
  id: number;
  name: string;
  cover: string;
  cover_size: PictureSize;
  video: string;
  desc: string;
  prompt: string | null;
  sort: number;
  enable: number;
  /** Of clothes only. */
  category_id: number | null;
  /** 1 shows a product in a style, 2 clothes, 3 a story. */
  type: number;
}

export interface LumoFashionCategory {
  id: number;
  name: string;
  sort: number;
}

export interface LumoTool {
  id: number;
  name: string;
  code: string;
  desc: string;
  created_by: string | null;
  enable: number;
  ai_model_ids: readonly number[];
  shopping_video_ids: readonly number[] | null;
  example_video_ids: readonly number[];
  sort: number;
  is_try: number;
}

export interface LumoToolConfiguration {
  tool: LumoTool;
  models: readonly LumoCatalogModel[];
  shoppingVideos: readonly LumoShoppingVideo[];
}

export interface LumoHomeEntry {
  id: number;
  name: string;
  image: string;
  sub_image: string;
  desc: string;
  /** 1 opens a tool, 2 nothing. */
  redirect_type: number;
  /** The tool's id, or nothing. */
  redirect_to: string;
  min_version: string;
  max_version: string;
  sort: number;
  enable: number;
  /** 0 banner, 1 large card, 2 tile, 3 membership. */
  type: number;
  show_type: number;
  platform: number;
  tool_info: LumoTool | null;
}

/** What a film after a template needs from the user. */
export interface LumoTemplateField {
  name: string;
  type: "image" | "text";
  example: string;
  hint: string;
  /** Names the field in what is sent. */
  ai_key: string;
  ai_title: string;
  /** In characters; 0 means any. */
  max_length: number;
}

export interface LumoTemplate {
  id: number;
  name: string;
  desc: string;
  tool_id: number;
  cover: string;
  cover_size: PictureSize;
  cover_webp: string;
  product_images: readonly string[] | null;
  video: string;
  like_counts: number;
  enable: number;
  ai_model_id: number;
  ai_template_id: string | null;
  /** The sample of its tool that it follows, or 0. */
  shopping_video_id: number;
  scale: string;
  resolution: string | null;
  min_version: string;
  max_version: string;
  target_market: string;
  target_lang: string;
  duration: number;
  selling_point: string;
  author_id: number;
  author_name: string;
  author_avatar: string;
  created_at: string;
  updated_at: string;
  is_like: number;
  config_items: readonly LumoTemplateField[] | null;
}

export interface LumoCategory {
  id: number;
  name: string;
  index_name: string;
  platform: number;
  type: number;
  icon: string;
  min_version: string;
  max_version: string;
  sort: number;
  enable: number;
  example_video_ids: readonly number[];
  created_at: string;
  updated_at: string;
}

export interface LumoHomeSection {
  /** The category that it leads to. */
  code: number;
  name: string;
  videos: readonly LumoTemplate[];
}
