/*
 * Lays out the page on which a reference film is put together, from the examples down to the
 * parameters, with the generate button at the foot. The parts share one flow: they get it as a
 * prop and work on the form in its store, so the page hands no values between them. Titles, hints,
 * limits and styles come from the profile that belongs to the flow's profileId.
 */
import { useStore } from "zustand";
import type { RecordsView } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ToolNotice } from "@/paid/ToolNotice";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { ExampleCases } from "../page/ExampleCases";
import { FormPart } from "../page/FormPart";
import { PromptBox, PromptStyles } from "../page/PromptBox";
import { VideoHeader } from "../page/VideoHeader";
import { ReferenceParameters } from "./ReferenceParameters";
import { ReferencePictures } from "./ReferencePictures";
import type { ReferenceFlow } from "./referenceFlow";
import { referenceProfile } from "./referenceForm";

interface ApkReferenceVideoScreenProps {
  flow: ReferenceFlow;
  /**
   * Handed in by the caller, because the same view also drives the list of records that is
   * rendered next to this page.
   */
  records: RecordsView;
  onBack(): void;
  onBilling(): void;
}

/** The examples, the user's pictures, the words and the way to a price. */
export function ApkReferenceVideoScreen(props: ApkReferenceVideoScreenProps) {
  const { flow, records, onBack, onBilling } = props;
  // The selector yields a boolean, so typing renders this page again only when the prompt turns
  // blank or stops being blank. A blank prompt disables the button, except while a record is
  // pending: then the button opens the records instead of generating.
  const isBlank = useStore(flow.store, ({ form }) => form.prompt.trim() === "");
  const profile = referenceProfile(flow.profileId);
  const { title, exampleGroups, description, hint, maxCharacters, styles } = profile;
  return (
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
  );
}
