import { useState } from "react";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { EmptyList } from "@/ui/EmptyList";
import { Group } from "@/ui/Group";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { Row } from "@/ui/Row";
import type { SpeechResult } from "../records/voiceRequests";
import { LanguageRows } from "../request/LanguageRows";
import { RecordRows } from "../request/RecordRows";
import { RequestNotice } from "../request/RequestNotice";
import { SpeechCard, speechTitles } from "./SpeechCard";
import { chosenVoice, type SpeechFlow } from "./speechFlow";

const titles = { voice: "选择团队音色", language: "配音语种", history: "配音记录" };

export type SpeechSheet = keyof typeof titles;

interface SpeechSheetsProps {
  flow: SpeechFlow;
  sheet?: SpeechSheet;
  onClose(): void;
}

/** The pages that open over the one on which a speech is ordered. */
export function SpeechSheets({ flow, sheet, onClose }: SpeechSheetsProps) {
  const isLookedAt = useStore(flow.records, ({ opened }) => opened !== undefined);
  const [last, setLast] = useState(sheet);
  if (sheet && sheet !== last) setLast(sheet);
  const back = () => (sheet === "history" && isLookedAt ? flow.leaveRecord() : onClose());
  return (
    <VoiceSheet
      visible={sheet !== undefined}
      title={last ? titles[last] : ""}
      backLabel="返回配音配置"
      onClose={back}
    >
      <RequestNotice flow={flow} />
      {last === "voice" && <VoiceRows flow={flow} onDone={onClose} />}
      {last === "language" && <LanguageRows flow={flow} onDone={onClose} />}
      {last === "history" && <SpeechRecords flow={flow} />}
    </VoiceSheet>
  );
}

function VoiceRows({ flow, onDone }: { flow: SpeechFlow; onDone(): void }) {
  const form = useStore(flow.store, (state) => state.form);
  const options = useStore(flow.catalog, (state) => state.options);
  const disabled = useLocked(flow);
  if (!options) return null;
  if (options.items.length === 0)
    return <EmptyList text="当前团队没有可用音色，请先创建音色。" width={120} height={96} />;
  return (
    <Group accessibilityRole="radiogroup">
      {options.items.map(({ id, name, language }) => (
        <Row
          key={id}
          title={name}
          note={language}
          selected={id === chosenVoice(form, options)?.id}
          disabled={disabled}
          onPress={() => {
            flow.edit({ voiceId: id });
            onDone();
          }}
        />
      ))}
    </Group>
  );
}

const noteOf = ({ voiceName = "团队音色", createdAt }: SpeechResult) =>
  createdAt ? `${voiceName} · ${new Date(createdAt).toLocaleDateString("zh-CN")}` : voiceName;

function SpeechRecords({ flow }: { flow: SpeechFlow }) {
  const opened = useStore(flow.records, (state) => state.opened);
  if (opened) return <SpeechCard flow={flow} task={opened} onQuery={() => flow.look(opened)} />;
  return (
    <RecordRows
      flow={flow}
      titles={speechTitles}
      empty="还没有配音记录。"
      nameOf={({ text }) => text ?? "未提交的配音操作"}
      noteOf={noteOf}
    />
  );
}
