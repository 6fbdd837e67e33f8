/*
 * Shows how a picture work was ordered and offers the ways on from there. The flow from
 * createPictureRecord holds whether the record is open, the record once it is read, and the busy
 * and error state; the component only draws these and passes taps back. Reading and editing again
 * run through the same steps, so they share one busy flag and one error text.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { type WorkRecord, workState } from "../workRecords";
import type { WorkOrigin } from "../worksPage";
import type { ImageWorkRequest } from "./imageWorkRequest";
import { createPictureRecord } from "./pictureRecordFlow";

interface ImageWorkRecordProps {
  accountId: string;
  work: WorkRecord;
  /** Shows the record at once. */
  open?: boolean;
  /**
   * Without this handler the button for editing again is not drawn.
   */
  onEdit?(restore: DrawingRestore): void;
  /** Leads to the page on which the picture was ordered. */
  onOpenWork?(work: WorkOrigin): void;
}

/** What a picture was made from. */
export function ImageWorkRecord(props: ImageWorkRecordProps) {
  const { accountId, work, open = false, onEdit, onOpenWork } = props;
  // The flow is made from these values. WorkDetail keys this component by id, status and fileId,
  // so a work whose result changes starts over with a new flow and no old record.
  const flow = useFlow(() => createPictureRecord(accountId, work, open));
  const { isOpen, record } = useStore(flow.store);
  // An error without a record gets a button to read again. Once a record is there, an error can
  // come from editing again, and the notice then stands without that button.
  const { busy, error } = useStore(flow.steps.state);
  // Holds the input itself or something falsy, and serves only as a condition. Posters never
  // qualify, nor does a drawing that succeeded or one whose input is missing.
  const canEdit = onEdit && record?.drawing?.status === "failed" && record.drawing.input;
  return (
    <View style={styles.column}>
      {!open && (
        <Button
          title={isOpen ? "收起原创作记录" : "查看原创作记录"}
          isAtWork={busy && !record}
          onPress={flow.toggle}
        />
      )}
      {isOpen && record && <Record accountId={accountId} work={work} record={record} />}
      {canEdit && (
        <Button
          kind="main"
          title="用原参数重新编辑"
          disabled={busy}
          onPress={() => flow.editAgain(onEdit)}
        />
      )}
      {isOpen && record && onOpenWork && (
        <Button title="打开创作页面" onPress={() => onOpenWork(record.origin)} />
      )}
      {open && busy && !record && (
        <Button title="正在读取…" disabled isAtWork onPress={flow.read} />
      )}
      <Notice
        text={error}
        action={record ? undefined : { title: "重新读取原记录", onPress: flow.read }}
      />
    </View>
  );
}

interface RecordProps {
  accountId: string;
  work: WorkRecord;
  record: ImageWorkRequest;
}

function Record({ accountId, work, record }: RecordProps) {
  const { reason, requestId, drawing, poster } = record;
  // A record of another tool has neither drawing nor poster. Input and template are then
  // undefined, and just the reason and the request number remain to be shown.
  const { input } = drawing ?? poster ?? {};
  const template = drawing?.template ?? poster?.posterTemplate;
  // WorkDetail already prints workState under the title, so a reason with the same words is left
  // out here.
  return (
    <Group style={styles.record}>
      {reason !== "" && reason !== workState(work) && <Text>{reason}</Text>}
      {template && <Text kind="section">{template.title}</Text>}
      {input && (
        <>
          <Text selectable>{input.prompt}</Text>
          <Text kind="note">
            {[input.model, input.style.name, input.proportion.name].join(" · ")}
          </Text>
          {input.references?.map(({ fileId }) => (
            <CloudImagePreview
              key={fileId}
              accountId={accountId}
              teamId={work.teamId}
              fileId={fileId}
              label="原绘图参考图片"
              showsWaiting
              style={styles.reference}
            />
          ))}
        </>
      )}
      <Text kind="note" selectable>
        请求编号 {requestId}
      </Text>
    </Group>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  record: { gap: 8, padding: 16 },
  reference: { width: 112, height: 112, borderRadius: radii.control, overflow: "hidden" },
});
