import { useStore } from "zustand";
import { homeTools } from "@/home/tools";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useRecords } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ModelNotice } from "@/paid/ToolNotice";
import { recordWords } from "@/paid/toolWords";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { RemakeHistory } from "../remake/RemakeHistory";
import { RemakeQuote } from "../remake/RemakeQuote";
import { MusclePhoto } from "./MusclePhoto";
import { createMuscleFlow, type MuscleFlow } from "./muscleFlow";
import { muscleOperation, muscleTool } from "./muscleTool";
import { StrengthChoice } from "./StrengthChoice";

interface ApkMuscleScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
  onBilling(): void;
}

const { profileId, noun, title } = muscleTool;
const words = {
  ...recordWords(noun),
  title: "生成记录",
  backLabel: "返回创作页面",
  manage: "管理生成记录",
  choice: `${noun}记录 `,
  hide: { title: "删除", label: "删除选中记录" },
  question: { ...recordWords(noun).question, note: "已保存的图片仍可在素材中查看。" },
};

const useMuscleGeneration = (scope: Parameters<typeof createMuscleFlow>[0]) =>
  useFlow(() => createMuscleFlow(scope));

/** One photo, with a body that has trained. */
export function ApkMuscleScreen({ accountId, teamId, onBack, onBilling }: ApkMuscleScreenProps) {
  const flow = useMuscleGeneration({ accountId, teamId });
  const records = useRecords(flow);
  return (
    <>
      <Page
        title={homeTools[308].pageTitle}
        backLabel="返回全部"
        onBack={onBack}
        corner={<HeaderButton title="创作记录" onPress={records.open} />}
        foot={
          <ToolFoot
            flow={flow}
            notice={<ModelNotice flow={flow} noun={noun} />}
            title="立即生成"
            onGenerate={records.isPending ? records.open : flow.generate}
            onBilling={onBilling}
          />
        }
      >
        <MusclePhoto flow={flow} />
        <StrengthChoice flow={flow} />
      </Page>
      <PhotoUpload flow={flow} profileId={profileId} title="上传图片" backLabel="返回增肌页面" />
      <MuscleGenerationPanel flow={flow} />
      <RemakeHistory
        flow={flow}
        noun={noun}
        words={words}
        view={records}
        nameOf={(operation) => operation?.strengthName ?? title}
      />
    </>
  );
}

function MuscleGenerationPanel({ flow }: { flow: MuscleFlow }) {
  const { sex, strengthId } = useStore(flow.store, ({ form }) => form);
  return (
    <RemakeQuote
      flow={flow}
      noun={noun}
      title={muscleOperation(sex, strengthId).strengthName}
      notice="确认后提交生成并预占对应钱包。原图片将交给增肌服务处理。"
      onReplace={flow.photo.choose}
    />
  );
}
