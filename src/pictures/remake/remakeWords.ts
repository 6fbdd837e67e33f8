import { type QuoteWords, quoteWords, type TaskWords, taskWords } from "@/paid/toolWords";

/** The price of a photo that is made anew, in the words of its tool. */
export const remakeQuoteWords = (noun: string): QuoteWords => ({
  ...quoteWords(noun),
  consentText: "我已核对原图与本次算力消耗",
  confirm: `确认报价并${noun}图片`,
});

export const remakeTaskWords = (noun: string): TaskWords => ({
  ...taskWords(noun),
  titles: {
    preparing: `正在准备${noun}`,
    processing: `图片${noun}中`,
    completed: `${noun}已完成`,
    failed: `${noun}未完成`,
    unconfirmed: `${noun}结果待核对`,
    cancelled: "未提交操作已关闭",
  },
  query: `核对原${noun}结果`,
  retryArchive: `重试保存原${noun}图片`,
  unregistered: "查询原提交结果后，可按同一编号核对，或关闭尚未登记的操作。",
  next: `继续${noun}图片`,
});
