import type { Rules } from "@/paid/CostRules";
import { quoteWords, recordWords } from "@/paid/toolWords";
import type { EffectProfile } from "./effectTools";
import type { PreviewWords, SamplePlayer } from "./SamplePreview";

/** Around the price of what is made after a template. */
export const sampleQuoteWords = (noun = "") => ({
  ...quoteWords(noun),
  title: "核对生成报价",
  consentText: "我已核对模版、照片和算力消耗",
  /** Leads back to the form. */
  edit: `返回${noun}修改`,
});

interface EffectWords {
  /** Over the templates, and below that if it isn't the chosen one. */
  heading: string;
  note?: string;
  /** Of the link to all of them, and over them there. */
  all: string;
  library: string;
  /** Of the ways back to the form. */
  back: string;
  /** In the empty place of the photo. */
  photo: string;
  photoNote?: string;
  /** Of a photo that comes too late. */
  photoLate: string;
  rules?: Rules;
  /** Of the button that asks for a price. */
  generate: string;
  preview: PreviewWords;
  player?: SamplePlayer;
  quote: ReturnType<typeof sampleQuoteWords>;
  /** Of the button that sends an order again. */
  resend?: string;
  records: ReturnType<typeof recordWords> & { retry: string };
}

const pageClosed = "原页面已关闭，已上传图片保留在素材中";
const consentText = "我已核对模板、照片和算力消耗";

const effectRecords = {
  ...recordWords("特效"),
  backLabel: "返回创作页面",
  manage: "",
  retry: "重试读取特效记录",
};

const song: EffectWords = {
  heading: "歌曲模版",
  all: "全部 ›",
  library: "全部模版",
  back: "返回创作页面",
  photo: "上传图片",
  photoNote: "请根据上传的图片类型\n选择对应的人物或宠物模板",
  photoLate: "原页面或模版已变化，已上传照片保留在素材中",
  rules: { title: "✦ 消耗规则" },
  generate: "制作同款",
  preview: { take: "创作同款", shade: "关闭模板预览", cross: "关闭唱歌预览" },
  player: { loop: true, controls: false, failure: "视频暂时无法播放，请检查网络后重新打开" },
  quote: sampleQuoteWords(),
  records: {
    ...recordWords("生成"),
    title: "生成记录",
    backLabel: "返回唱歌创作",
    retry: "重试读取生成记录",
  },
};

/** What the pages of these tools say. */
export const effectWords: Record<EffectProfile, EffectWords> = {
  304: {
    heading: "跳舞模板",
    all: "全部 ›",
    library: "选择模版",
    back: "返回照片跳舞",
    photo: "选择图片",
    photoNote: "仅支持人物照片跳舞\n按要求上传图片将获得更好的效果",
    photoLate: pageClosed,
    generate: "制作同款",
    preview: { take: "制作同款", shade: "关闭预览", cross: "关闭舞蹈预览" },
    quote: {
      ...sampleQuoteWords("跳舞视频"),
      consent: "同意跳舞生成报价",
      consentText,
      edit: "返回照片跳舞修改",
    },
    resend: "按原编号提交跳舞视频",
    records: effectRecords,
  },
  305: {
    heading: "特效模版",
    note: "选择特效模版，生成同款视频",
    all: "全部模版 ›",
    library: "选择特效模版",
    back: "返回特效创作",
    photo: "上传图片",
    photoLate: pageClosed,
    generate: "生成视频",
    preview: { take: "创作同款", shade: "关闭预览", cross: "关闭特效预览" },
    quote: { ...sampleQuoteWords("特效"), consentText },
    resend: "按原编号提交特效",
    records: effectRecords,
  },
  329: song,
  330: song,
  331: { ...song, heading: "表情模版" },
};
