import type { Family } from "./family";

export type Words = ReturnType<typeof usualWords>;

/** What users are told. Where a phone can't close a request, it isn't asked to. */
const usualWords = (noun: string, again: string) => ({
  unknown: "尚未查到原提交",
  taken: "该请求编号已用于另一项操作，请重新获取报价",
  expired: `报价已到期，${again}`,
  used: `此报价已经使用，${again}`,
  unfinished: `${noun}尚未生成完成，请稍后再保存`,
  removed: `${noun}已从团队素材中删除`,
  fileGone: "所选素材已被删除，请重新选择后生成。",
  unavailable: `${noun}生成服务暂时不可用，请稍后重试。`,
  broken: `生成失败：${noun}未能完成，算力已退回，请稍后重试。`,
  unsaved: `${noun}暂时无法保存到团队素材，请稍后重试。`,
});

export const wordsOf = ({
  noun,
  failsUnpaid,
  words,
}: Pick<Family, "noun" | "failsUnpaid" | "words">): Words => ({
  ...usualWords(noun, failsUnpaid ? "请重新报价" : "请关闭此操作后重新报价"),
  ...words,
});
