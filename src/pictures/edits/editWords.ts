import {
  type QuoteWords,
  quoteWords,
  type RecordWords,
  recordWords,
  type TaskWords,
  taskWords,
} from "@/paid/toolWords";

export const editQuoteWords = (noun: string): QuoteWords => ({
  ...quoteWords(noun),
  consentText: "我已核对原图、指令与本次算力消耗",
  confirm: `确认报价并开始${noun}`,
});

export const editTaskWords = (noun: string): TaskWords => ({
  ...taskWords(noun),
  titles: {
    preparing: `正在准备${noun}`,
    processing: "图片处理中",
    completed: `${noun}已完成`,
    failed: `${noun}未完成`,
    unconfirmed: `${noun}结果待核对`,
    cancelled: "未提交操作已关闭",
  },
  unverified: "已提交，等待模型结果",
  query: `核对原${noun}结果`,
  queryRecord: "核对原改图记录",
  next: `继续${noun}`,
});

/** `page` is what the way back leads to. Without a question the chosen ones are hidden at once. */
export function editRecordWords(noun: string, page: string): RecordWords {
  const { question, ...words } = recordWords(noun);
  const back = `返回${page}`;
  return {
    ...words,
    title: "生成记录",
    backLabel: back,
    back,
    manage: "管理生成记录",
    hide: { title: "删除", label: "删除选中记录" },
  };
}
