import type { QuoteWords } from "@/paid/QuoteSheet";
import type { TaskWords } from "@/paid/TaskCard";

/** The price of a photo that is made anew, in the words of its tool. */
export const remakeQuoteWords = (noun: string): QuoteWords => ({
  title: `核对${noun}报价`,
  consent: `同意${noun}生成报价`,
  consentText: "我已核对原图与本次算力消耗",
  confirm: `确认报价并${noun}图片`,
  changeModel: `更换${noun}模型`,
  chooseModel: `选择${noun}模型`,
  model: `${noun}模型 `,
  backToQuote: `返回${noun}报价`,
  backToPage: `返回${noun}页面`,
});

export const remakeTaskWords = (noun: string): TaskWords => ({
  titles: {
    preparing: `正在准备${noun}`,
    processing: `图片${noun}中`,
    completed: `${noun}已完成`,
    failed: `${noun}未完成`,
    unconfirmed: `${noun}结果待核对`,
    cancelled: "未提交操作已关闭",
  },
  picture: `${noun}生成结果`,
  query: `核对原${noun}结果`,
  retryArchive: `重试保存原${noun}图片`,
  retrySubmit: `按原编号提交${noun}`,
  close: `关闭未登记的${noun}操作`,
  unregistered: "查询原提交结果后，可按同一编号核对，或关闭尚未登记的操作。",
  next: `继续${noun}图片`,
});
