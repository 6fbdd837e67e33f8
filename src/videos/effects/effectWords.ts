import type { EffectProfile } from "./effectTools";

interface EffectWords {
  /** What it makes, around its price. */
  noun?: string;
  /** Over the templates. */
  heading: string;
  /** Over all of them. */
  library: string;
  /** In the empty place of the photo. */
  photo: string;
  photoNote: string;
  /** Of the button that asks for a price, and of the one that takes a template. */
  generate: string;
  take: string;
  closePreview: string;
}

const song: EffectWords = {
  heading: "歌曲模版",
  library: "全部模版",
  photo: "上传图片",
  photoNote: "请根据上传的图片类型\n选择对应的人物或宠物模板",
  generate: "制作同款",
  take: "创作同款",
  closePreview: "关闭唱歌预览",
};

/** What the pages of these tools say. */
export const effectWords: Record<EffectProfile, EffectWords> = {
  304: {
    noun: "跳舞视频",
    heading: "跳舞模板",
    library: "选择模版",
    photo: "选择图片",
    photoNote: "仅支持人物照片跳舞\n按要求上传图片将获得更好的效果",
    generate: "制作同款",
    take: "制作同款",
    closePreview: "关闭舞蹈预览",
  },
  305: {
    noun: "特效",
    heading: "特效模版",
    library: "选择特效模版",
    photo: "上传图片",
    photoNote: "选择特效模版，生成同款视频",
    generate: "生成视频",
    take: "创作同款",
    closePreview: "关闭特效预览",
  },
  329: song,
  330: song,
  331: { ...song, heading: "表情模版" },
};
