import { useStore } from "zustand";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import type { SpeechReceipt, SpeechResult } from "../records/voiceRequests";
import { ListenButton } from "../request/ListenButton";
import { RequestState } from "../request/RequestState";
import type { SpeechFlow } from "./speechFlow";

export const speechTitles: Record<SpeechResult["status"], string> = {
  ready: "配音已生成",
  save_pending: "配音保存待核对",
  failed: "配音生成失败",
  unconfirmed: "配音结果待核对",
  not_submitted: "配音尚未提交",
  cancelled: "配音操作已关闭",
  removed: "配音素材已移除",
};

const words = {
  titles: speechTitles,
  unknown: speechTitles.unconfirmed,
  query: "查询原配音结果",
  submit: "核对原报价并提交配音",
  close: "关闭未提交配音",
  next: "生成另一段配音",
  note: "查询和保存沿用原结果，不会自动发起新的付费合成。",
};
const savingWords = { ...words, query: "核对并保存原音频" };

const notes: Partial<Record<SpeechResult["status"], string>> = {
  ready: "已保存到当前团队素材，可试听、下载或导出。",
  failed: "配音失败，预占普通算力已退回原钱包。",
  removed: "原音频素材已移除，请在素材库核对，未重新合成。",
};

interface SpeechCardProps {
  flow: SpeechFlow;
  task?: SpeechResult;
  /** Of the pending request. */
  receipt?: SpeechReceipt;
  isPending?: boolean;
  onQuery(): void;
}

export function SpeechCard({ flow, task, receipt, isPending = false, onQuery }: SpeechCardProps) {
  const isTrial = useStore(flow.catalog, ({ environment }) => environment === "isolated-fixture");
  const { status, voiceName = receipt?.voiceName, duration, file } = task ?? {};
  const text = task?.text ?? receipt?.form?.text;
  const note = status && notes[status];
  return (
    <Group style={{ padding: 16 }}>
      <RequestState
        isNextPlain={file !== undefined}
        flow={flow}
        task={task}
        words={status === "save_pending" ? savingWords : words}
        isPending={isPending}
        onQuery={onQuery}
      >
        <Text kind="entry">{voiceName ?? "团队音色"}</Text>
        {text && <Text>{text}</Text>}
        {duration && <Text kind="note">实际时长 {duration.toFixed(1)} 秒</Text>}
        {note && <Text kind="small">{note}</Text>}
        {file && (
          <>
            {isTrial && <Text kind="note">当前预览为合成测试音频，不代表克隆相似度。</Text>}
            <ListenButton
              flow={flow}
              file={file}
              kind="main"
              title="播放生成音频"
              page={{ title: "配音试听", backLabel: "返回配音结果" }}
            />
          </>
        )}
      </RequestState>
    </Group>
  );
}
