import type { TaskState } from "./taskStates";

/** What a request is called that the service never took up. */
export const unsentTitle = "本次未能提交";

/** The main button of a page whose order is still open: it leads there. */
export const pendingTitle = "查看当前任务";

/** The words around a price. */
export const quoteWords = (noun: string) => ({
  title: `核对${noun}报价`,
  consent: `同意${noun}生成报价`,
  consentText: `我已核对本次${noun}与算力消耗`,
  confirm: `确认报价并生成${noun}`,
  changeModel: `更换${noun}模型`,
  chooseModel: `选择${noun}模型`,
  /** Stands before the name of a model. */
  model: `${noun}模型 `,
  backToQuote: `返回${noun}报价`,
  backToPage: `返回${noun}页面`,
});

export type QuoteWords = ReturnType<typeof quoteWords>;

const titles = (noun: string): Record<TaskState["status"], string> => ({
  preparing: `正在准备${noun}`,
  processing: `${noun}生成中`,
  completed: `${noun}已生成`,
  failed: `${noun}生成未完成`,
  unconfirmed: `${noun}结果待核对`,
  cancelled: "未提交操作已关闭",
});

/** The words around what was ordered. */
export const taskWords = (noun: string) => ({
  titles: titles(noun),
  /** While the service has yet to say anything. */
  asking: "正在核对，请稍候",
  /** For a task that may have ended since it was last heard of. */
  unverified: "已提交，最新状态待核对",
  unsent: unsentTitle,
  query: `核对${noun}结果`,
  retryArchive: `重试保存原${noun}`,
  retrySubmit: `按原编号提交${noun}`,
  /** The same for a request that the service has, but has not begun with. */
  resume: "按原编号继续准备",
  close: `关闭未登记的${noun}操作`,
  /** What these two are for. */
  unregistered: "查询原提交的结果后，可按原编号核对，或关闭尚未登记的操作。",
  next: `继续创作${noun}`,
});

/** `queryRecord` reads an earlier one again, where that has words of its own. */
export type TaskWords = ReturnType<typeof taskWords> & { queryRecord?: string };

/** The words around the earlier tasks. */
export const recordWords = (noun: string) => ({
  title: "创作记录",
  backLabel: `返回${noun}页面`,
  /** Leads from one record back to all. */
  back: `返回${noun}记录`,
  manage: `管理${noun}记录`,
  /** Stands before the request's id in the label of a row; the same while rows are chosen. */
  row: `${noun}记录 `,
  choice: `选择${noun}记录 `,
  more: `更多${noun}记录`,
  hide: { title: "删除选中记录", label: `删除选中${noun}记录` },
  question: {
    title: "删除所选生成记录？",
    note: "已保存的作品仍可在素材中查看。",
    cancelLabel: `取消删除${noun}记录`,
    confirmLabel: `确认删除${noun}记录`,
  },
});

type Words = ReturnType<typeof recordWords>;

/**
 * Without a question the chosen ones go at once, without `manage` none can be chosen, and without `refresh` the list
 * is read at each opening only.
 */
export type RecordWords = Omit<Words, "question"> &
  Partial<Pick<Words, "question">> & { stopManaging?: string; refresh?: string };
