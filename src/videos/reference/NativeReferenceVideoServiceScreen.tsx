import { useStore } from "zustand";
import { useRecords } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ToolNotice } from "@/paid/ToolNotice";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { ExampleCases } from "../page/ExampleCases";
import { FormPart } from "../page/FormPart";
import { PromptBox, PromptStyles } from "../page/PromptBox";
import { VideoHeader } from "../page/VideoHeader";
import { ReferenceParameters } from "./ReferenceParameters";
import { ReferencePictures } from "./ReferencePictures";
import { ReferenceQuote } from "./ReferenceQuote";
import { ReferenceRecords } from "./ReferenceRecords";
import { createReferenceFlow } from "./referenceFlow";
import { referenceProfile } from "./referenceForm";

interface NativeReferenceVideoServiceScreenProps {
  accountId: string;
  teamId: number;
  profileId: number;
  initialTemplate?: OrlimTemplate;
  onBack(): void;
  onBilling(): void;
}

/** A shown film with the user in it: the examples, the pictures, the words and the price. */
export function NativeReferenceVideoServiceScreen({
  onBack,
  onBilling,
  ...scope
}: NativeReferenceVideoServiceScreenProps) {
  const flow = useFlow(() => createReferenceFlow(scope));
  const records = useRecords(flow);
  const isBlank = useStore(flow.store, ({ form }) => form.prompt.trim() === "");
  const profile = referenceProfile(scope.profileId);
  const { title, exampleGroups, description, hint, maxCharacters, styles } = profile;
  return (
    <>
      <Page
        header={
          <VideoHeader title={title} backLabel="返回首页" onBack={onBack}>
            <HeaderButton title="创作记录" onPress={records.open} />
          </VideoHeader>
        }
        foot={
          <ToolFoot
            flow={flow}
            notice={<ToolNotice flow={flow} />}
            title="生成视频"
            disabled={isBlank && !records.isPending}
            onGenerate={records.isPending ? records.open : flow.generate}
            onBilling={onBilling}
          />
        }
      >
        <ExampleCases flow={flow} groups={exampleGroups} />
        <ReferencePictures flow={flow} />
        <FormPart icon="book" title="创意描述" note={description}>
          <PromptBox
            flow={flow}
            label="创意描述"
            placeholder={hint}
            maxLength={maxCharacters}
            clearLabel="清空创意描述"
          />
          {styles && <PromptStyles flow={flow} rows={styles} />}
        </FormPart>
        <ReferenceParameters flow={flow} />
      </Page>
      <ReferenceQuote flow={flow} />
      <ReferenceRecords flow={flow} view={records} />
    </>
  );
}
