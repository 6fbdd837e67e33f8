import { useState } from "react";
import { useStore } from "zustand";
import { CloudScreen } from "@/library/CloudScreen";
import type { CloudFile } from "@/library/cloudRecords";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import type { CloneResult } from "../records/voiceRequests";
import { LanguageRows } from "../request/LanguageRows";
import { RecordRows } from "../request/RecordRows";
import { RequestNotice } from "../request/RequestNotice";
import { CloneCard, cloneTitles } from "./CloneCard";
import type { CloneFlow } from "./cloneFlow";
import { TeamVoiceList } from "./TeamVoiceList";

const titles = {
  sample: "选择声音样本",
  language: "样本语种",
  voices: "团队音色",
  history: "音色创建记录",
};

export type CloneSheet = keyof typeof titles;

interface CloneSheetsProps {
  flow: CloneFlow;
  sheet?: CloneSheet;
  onClose(): void;
  onSpeak(voiceId: string): void;
}

/** The pages that open over the one on which a voice is cloned. */
export function CloneSheets({ flow, sheet, onClose, onSpeak }: CloneSheetsProps) {
  const isLookedAt = useStore(flow.records, ({ opened }) => opened !== undefined);
  const [last, setLast] = useState(sheet);
  if (sheet && sheet !== last) setLast(sheet);
  const back = () => (sheet === "history" && isLookedAt ? flow.leaveRecord() : onClose());

  async function choose(file: CloudFile) {
    await flow.selectSample(file);
    onClose();
  }

  return (
    <VoiceSheet
      visible={sheet !== undefined}
      title={last ? titles[last] : ""}
      isFilled={last === "sample"}
      onClose={back}
    >
      {last === "sample" ? (
        <CloudScreen
          voiceSample
          accountId={flow.accountId}
          teamId={flow.teamId}
          onSelect={choose}
        />
      ) : (
        <>
          <RequestNotice flow={flow} />
          {last === "language" && <LanguageRows flow={flow} onDone={onClose} />}
          {last === "voices" && <TeamVoiceList flow={flow} onSpeak={onSpeak} />}
          {last === "history" && <CloneRecords flow={flow} onSpeak={onSpeak} />}
        </>
      )}
    </VoiceSheet>
  );
}

const dateOf = ({ createdAt }: CloneResult) =>
  createdAt === undefined ? undefined : new Date(createdAt).toLocaleString("zh-CN");

function CloneRecords({ flow, onSpeak }: Pick<CloneSheetsProps, "flow" | "onSpeak">) {
  const opened = useStore(flow.records, (state) => state.opened);
  if (opened)
    return (
      <CloneCard flow={flow} task={opened} onQuery={() => flow.look(opened)} onSpeak={onSpeak} />
    );
  return (
    <RecordRows
      flow={flow}
      titles={cloneTitles}
      empty="还没有音色创建记录。"
      nameOf={({ name }) => name || "未提交的声音操作"}
      noteOf={dateOf}
    />
  );
}
