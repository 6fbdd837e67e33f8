import { useState } from "react";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useRecords } from "@/paid/records/useRecords";
import { timeOf } from "@/paid/TaskCard";
import { recordWords } from "@/paid/toolWords";
import { ChannelSheet } from "@/templates/ChannelSheet";
import { useFlow } from "@/ui/useFlow";
import { RemakeHistory } from "../remake/RemakeHistory";
import { RemakeQuote } from "../remake/RemakeQuote";
import { TemplateOrders, TemplatePages } from "../TemplateOrders";
import { PhotoNotice } from "./PhotoNotice";
import { PortraitDetail } from "./PortraitDetail";
import { PortraitHome } from "./PortraitHome";
import { PortraitLibrary } from "./PortraitLibrary";
import { type PortraitTemplate, portrait } from "./portrait";
import { createPortraitFlow } from "./portraitFlow";
import { createPortraitPage, type PortraitViewProps } from "./portraitPage";
import type { PortraitTask } from "./portraitTask";
import { portraitOperation, portraitTool } from "./portraitTool";

interface PortraitServiceScreenProps {
  accountId: string;
  teamId: number;
  /** The template that the tool was opened with. */
  initialTemplate?: PortraitTemplate;
  onBack(): void;
  onBilling(): void;
}

const { profileId, noun, title } = portraitTool;
const words = { ...recordWords(noun), question: undefined };
const nameOf = (operation?: { originalTitle: string }) => operation?.originalTitle ?? title;

/** One photo, made anew in a chosen style. */
export const PortraitServiceScreen = ({
  initialTemplate,
  ...props
}: PortraitServiceScreenProps) => (
  <TemplatePages initial={initialTemplate} onBack={props.onBack}>
    {({ template, ...page }) => (
      <PortraitTool key={template?.id} {...props} {...page} initialTemplate={template} />
    )}
  </TemplatePages>
);

interface PortraitToolProps extends PortraitServiceScreenProps {
  open(template: PortraitTemplate): void;
}

function PortraitTool(props: PortraitToolProps) {
  const { accountId, teamId, initialTemplate, open, onBack, onBilling } = props;
  const { flow, page } = usePortraitProcess({ accountId, teamId }, initialTemplate);
  const records = useRecords(flow);
  const leave = () => {
    if (!page.back()) onBack();
  };
  const templateOrders = <TemplateOrders noun={noun} find={flow.templateOrders} onOpen={open} />;
  const view = { flow, page, records, templateOrders, onBack: leave, onBilling };
  return (
    <>
      <ApkPortraitScreen {...view} />
      <PhotoUpload
        flow={flow}
        profileId={profileId}
        title="添加写真照片"
        backLabel="返回写真页面"
      />
      <PortraitGenerationPanel flow={flow} page={page} />
      <RemakeHistory
        flow={flow}
        noun={noun}
        words={words}
        view={records}
        ratio="3:4"
        nameOf={nameOf}
        describe={(task: PortraitTask) => ({
          title: `${nameOf(task.input?.operation)} · ${task.status === "completed" ? "已完成" : "待核对"}`,
          note: timeOf(task),
        })}
      />
    </>
  );
}

function usePortraitProcess(
  scope: { accountId: string; teamId: number },
  initialTemplate?: PortraitTemplate,
) {
  const flow = useFlow(() =>
    createPortraitFlow({ ...scope, initialTemplateId: initialTemplate?.id }),
  );
  const [page] = useState(() => createPortraitPage(flow, initialTemplate));
  return { flow, page };
}

const notice =
  "确认后提交生成并预占对应钱包。使用本人照片与所选原效果示例重建写真；未取得原厂私有提示词，不创建或冒充已训练人脸档案。";

function PortraitGenerationPanel({ flow, page }: Pick<PortraitViewProps, "flow" | "page">) {
  const templateId = useStore(flow.store, ({ form }) => form.templateId);
  return (
    <RemakeQuote
      flow={flow}
      noun={noun}
      title={templateId ? portraitOperation(templateId).originalTitle : title}
      notice={notice}
      onReplace={() => page.showSheet("notice")}
    />
  );
}

const views = { home: PortraitHome, library: PortraitLibrary, detail: PortraitDetail };
const sheetLabels = {
  shade: "关闭写真频道",
  close: "收起全部频道",
  channel: (name: string) => `${name}频道`,
};

/** The gallery of styles, and the form of the chosen one. */
function ApkPortraitScreen(props: PortraitViewProps) {
  const { flow, page } = props;
  const { view, sheet, channelId, openings } = useStore(page.store);
  const CurrentView = views[view];
  return (
    <>
      <CurrentView key={view === "library" ? openings : view} {...props} />
      <ChannelSheet
        channels={portrait.detailList}
        labels={sheetLabels}
        isOpen={sheet === "channels"}
        chosen={channelId}
        onChoose={page.openChannel}
        onClose={() => page.showSheet()}
      />
      <PhotoNotice flow={flow} page={page} />
    </>
  );
}
