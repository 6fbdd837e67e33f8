import { useState } from "react";
import { Keyboard } from "react-native";
import { useStore } from "zustand";
import { homeTools } from "@/home/tools";
import { useWaiting } from "@/paid/toolControls";
import { templateText } from "@/templates/templateTexts";
import { HeaderButton } from "@/ui/HeaderButton";
import { ConfirmDialog } from "@/ui/overlays/ConfirmDialog";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { PptChat } from "./PptChat";
import { PptComposer } from "./PptComposer";
import { PptSheet } from "./PptSheet";
import { PptWelcome } from "./PptWelcome";
import { createPptFlow, type PptOptions, type PptOutlineFlow } from "./pptFlow";
import type { PptScope } from "./pptStores";

interface PptServiceScreenProps extends PptScope {
  /** The template whose topic the talk begins with. */
  initialTemplate?: { id: number };
  onBack(): void;
}

const usePptOutline = (options: PptOptions) => useFlow(() => createPptFlow(options));

/** A conversation about a presentation: topics, their outlines, and the files. */
export function PptServiceScreen({ initialTemplate, onBack, ...scope }: PptServiceScreenProps) {
  const initialText = initialTemplate && templateText(initialTemplate.id);
  const flow = usePptOutline({ ...scope, initialText });
  return (
    <>
      <ApkPptScreen flow={flow} {...scope} onBack={onBack} />
      <PptSheet flow={flow} />
    </>
  );
}

interface ApkPptScreenProps extends PptScope {
  flow: PptOutlineFlow;
  onBack(): void;
}

function ApkPptScreen({ flow, accountId, teamId, onBack }: ApkPptScreenProps) {
  const isEmpty = useStore(flow.store, ({ chat, receipt }) => chat.length === 0 && !receipt);
  return (
    <Page
      title={homeTools[323].pageTitle}
      backLabel="返回全部"
      onBack={onBack}
      corner={<ClearButton flow={flow} />}
      foot={<PptComposer flow={flow} />}
    >
      {isEmpty ? (
        <PptWelcome flow={flow} />
      ) : (
        <PptChat flow={flow} accountId={accountId} teamId={teamId} />
      )}
    </Page>
  );
}

/** What was paid for goes only after a question. */
function ClearButton({ flow }: { flow: PptOutlineFlow }) {
  const ready = useStore(flow.store, (state) => state.ready);
  const hasChat = useStore(flow.store, ({ chat }) => chat.length > 0);
  const isWaiting = useWaiting(flow);
  const [isAsking, setAsking] = useState(false);
  function press() {
    Keyboard.dismiss();
    if (hasChat) setAsking(true);
    else flow.clear();
  }
  function clear() {
    setAsking(false);
    flow.clear();
  }
  return (
    <>
      <HeaderButton title="清除全部" disabled={isWaiting || !ready} onPress={press} />
      <ConfirmDialog
        visible={isAsking}
        title="清除全部对话？"
        note="这里的方案和文件下载入口会一并移除，不能恢复。"
        confirmLabel="确认清除"
        onConfirm={clear}
        onCancel={() => setAsking(false)}
      />
    </>
  );
}
