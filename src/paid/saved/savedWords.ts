import { paidWords } from "../paidWords";

/** What a saved task says when something is in its way. */
export function savedWords(noun: string) {
  const words = paidWords(noun);
  const { pending } = words;
  return {
    ...words,
    failed: `原${noun}结果待核对`,
    notReady: pending,
    fileRefused: pending,
    unfinished: `请先核对并保存原${noun}结果`,
  };
}

/** The same of the earlier ones. */
export const savedHistoryWords = (noun: string) => ({
  otherPage: `原${noun}记录范围不同`,
  repeated: `原${noun}记录编号重复`,
  pending: `请先完成原${noun}结果核对`,
  notHidden: `原${noun}记录移除待核对`,
  /** A row was made from something else. */
  changed: `原${noun}记录输入已变化`,
});

/** The words on their page. `tool` is how the tool itself is called. */
export const savedRecordWords = (noun: string, tool: string) => ({
  /** Of a request that the service has said nothing of. */
  unheard: `原${noun}提交结果待核对`,
  query: `核对原${noun}结果`,
  close: `关闭未提交的${noun}操作`,
  next: `继续${tool}`,
  /** Reads an earlier one again. */
  queryRecord: `核对原${noun}记录`,
  title: "生成记录",
  backLabel: `返回${tool}`,
  back: `返回${noun}记录`,
  manage: "管理生成记录",
  row: `${tool}记录 `,
  choice: `选择${tool}记录 `,
  more: `加载更多${noun}记录`,
  hide: { title: "删除选中记录", label: "删除选中记录" },
});
