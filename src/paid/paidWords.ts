/** What a paid task says when something is in its way. */
export const paidWords = (noun: string) => ({
  /** A step failed without a message of its own. */
  failed: `${noun}结果待核对`,
  draftUnsaved: `${noun}草稿保存待核对`,
  /** A quote is asked for before the stored records were read, or beside a pending request. */
  notReady: `原${noun}配置尚未读取`,
  pending: `请先核对原${noun}任务`,
  notAgreed: `请核对并同意当前${noun}报价`,
  noReceipt: `原${noun}回执尚未读取`,
  receiptChanged: `原${noun}回执已变化，请重新进入核对`,
  /** An uploaded file comes while the form is locked, or after the page was closed. */
  fileRefused: `请先核对当前${noun}操作`,
  fileLate: `原${noun}页面已变化，上传回执继续保留`,
  /** Of a task that is to be left behind. */
  unfinished: `请先核对原${noun}结果`,
  unsaved: `原${noun}结果尚未保存`,
});

export type PaidWords = ReturnType<typeof paidWords>;
