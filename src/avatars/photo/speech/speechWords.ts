/** The words on both panels, whoever speaks. */
export const speechWords = {
  quote: "确认照片数字人配音报价",
  confirm: "确认报价并开始配音",
  backToForm: "返回配音配置",
  use: "继续生成照片数字人",
  next: "返回文案修改",
  /** The same while there is a finished sound. */
  leave: "声音留在素材库，返回文案修改",
};

/** How a script is spoken, where that isn't the usual way. */
export const tuningOf = ({ rate, pitch }: { rate?: number; pitch?: number }) =>
  (rate ? ` · ${rate} 倍速` : "") + (pitch ? ` · 语调 ${pitch}` : "");
