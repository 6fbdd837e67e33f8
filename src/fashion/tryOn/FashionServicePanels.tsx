/*
 * Shows a price for consent and, beside it, the try-on's task records with their pictures. Both
 * parts work on the same flow: the quote sheet reads `quote` from its store, the records read
 * `receipt`, and cancelling is handed back to the flow. The word tables spread the shared wording
 * first and then replace single entries, so an entry that isn't named here keeps its shared text.
 */
import { useStore } from "zustand";
import { QuoteSheet } from "@/paid/QuoteSheet";
import { TaskRecords } from "@/paid/records/TaskRecords";
import type { RecordsView } from "@/paid/records/useRecords";
import { TaskPicture } from "@/paid/TaskPicture";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords, recordWords, taskWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import { fashionTool, protection } from "../catalog/fashionTool";
import type { FashionFlow } from "./fashionFlow";
import type { FashionTask } from "./fashionTask";

const { noun, title } = fashionTool;

const priceWords = {
  ...quoteWords(noun),
  title: "确认换装报价",
  consentText: "我已核对模特、全部服装、保护区域与本次算力消耗",
  confirm: "确认报价并开始换装",
  chooseModel: "选择Tarvo图片模型",
};

/**
 * One text for both `retrySubmit` and `resume`, so the two actions read alike.
 */
const submit = "按原换装回执重试登记";
const pendingWords = {
  ...taskWords(noun),
  titles: {
    preparing: "正在准备换装",
    processing: "换装处理中",
    completed: "换装已完成",
    failed: "换装未完成",
    unconfirmed: "换装结果待核对",
    cancelled: "未提交操作已关闭",
  },
  query: "核对原换装结果",
  retryArchive: "重试保存原换装图片",
  retrySubmit: submit,
  resume: submit,
  next: "继续换装",
};

const listWords = {
  ...recordWords(noun),
  title: "生成记录",
  backLabel: "返回服装商拍",
  // Its records can't be hidden.
  manage: "",
};

/**
 * With no task, or a task without input, the count is undefined and the plain title is left. A
 * count of 2 adds " · 2件服装" to it.
 */
const nameOf = (task?: FashionTask) => {
  const count = task?.input?.operation.garmentCount;
  return count ? `${title} · ${count}件服装` : title;
};

/** The price of a try-on, and what became of this one and the earlier ones. */
export function FashionServicePanels({
  flow,
  records,
}: {
  flow: FashionFlow;
  records: RecordsView;
}) {
  // Stands in for a task that has no input: the receipt's binding lists its `sources` in the same
  // way.
  const pending = useStore(flow.store, ({ receipt }) => receipt?.binding);
  return (
    <>
      <FashionQuote flow={flow} />
      <TaskRecords<FashionTask>
        flow={flow}
        words={listWords}
        taskWords={pendingWords}
        view={records}
        nameOf={nameOf}
        show={(task) => {
          // The first source is the model's picture, so its measures shape the frame of the
          // result: 768 by 1024 gives "768:1024". With neither input nor binding the frame is 3:4.
          const { width = 3, height = 4 } = (task?.input ?? pending)?.sources[0] ?? {};
          return (
            <TaskPicture
              flow={flow}
              accountId={flow.accountId}
              task={task}
              ratio={`${width}:${height}`}
              label="换装生成结果"
            />
          );
        }}
      />
    </>
  );
}

function FashionQuote({ flow }: { flow: FashionFlow }) {
  const operation = useLastKnown(useStore(flow.store, ({ quote }) => quote?.operation));
  // Titles follow the order in which the ids were chosen. Without an operation `kept` is undefined
  // and with no ids it is empty; the note reads 未选择 in both cases.
  const kept = operation?.modeList.map((id) => protection.find((area) => area.id === id)?.title);
  return (
    <QuoteSheet
      flow={flow}
      words={priceWords}
      notice="确认后提交并预占本次算力。"
      links={[{ title: priceWords.backToPage, onPress: flow.cancelQuote }]}
    >
      <Text>所选模特与{operation?.garmentCount}件服装 · 保持模特原画幅</Text>
      <Text kind="note">模特保护：{kept?.join("、") || "未选择"}</Text>
    </QuoteSheet>
  );
}
