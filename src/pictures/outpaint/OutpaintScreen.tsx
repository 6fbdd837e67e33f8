/*
 * Shows the outpaint tool around one flow, which the editor, the upload and the records panels
 * share. The outer component makes the flow and the view of its records; the inner one reads the
 * form and the receipt from the flow's store. While the photo is missing it shows the landing,
 * otherwise the stage and the choices, whose changes go back through flow.setOptions. The button
 * at the foot asks for a price, or opens the records while there is a receipt.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useRecords } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ModelNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { editRecordWords } from "../edits/editWords";
import { NativeImageServicePanels } from "../edits/NativeImageServicePanels";
import { PhotoLanding } from "../edits/PhotoLanding";
import { usePhotoOnShow } from "../edits/usePhotoOnShow";
import { OutpaintChoices } from "./OutpaintChoices";
import { OutpaintStage } from "./OutpaintStage";
import { createOutpaintFlow, type OutpaintFlow } from "./outpaintFlow";
import { readOutpaintOptions } from "./outpaintOptions";
import { outpaintTool } from "./outpaintTool";

/**
 * The path must be written out as a literal, since the bundler resolves it when the app is built.
 */
const film = require("../../../assets/orlim-apk/guides/kuotu.mp4");

interface OutpaintServiceScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
  onBilling(): void;
}

/**
 * The order counts: hide comes after the spread, so it wins over a hide among the shared words.
 */
const words = {
  ...editRecordWords("扩图", "扩图编辑"),
  hide: { title: "♜ 删除", label: "删除选中记录" },
};

/**
 * Takes the type of the scope from createOutpaintFlow, so a change there is checked here too.
 */
const useImageEdit = (scope: Parameters<typeof createOutpaintFlow>[0]) =>
  useFlow(() => createOutpaintFlow(scope));

/** One photo, with more around it. */
export function OutpaintServiceScreen({ accountId, teamId, ...page }: OutpaintServiceScreenProps) {
  const flow = useImageEdit({ accountId, teamId });
  const records = useRecords(flow);
  // Upload and panels stand beside the editor, so they stay mounted when it changes between
  // landing and page.
  return (
    <>
      <ApkExpansionScreen {...page} flow={flow} onRecords={records.open} />
      <PhotoUpload
        flow={flow}
        profileId={flow.tool.profileId}
        title="添加图片"
        backLabel={words.backLabel}
      />
      <NativeImageServicePanels flow={flow} view={records} words={words} result="扩图结果" />
    </>
  );
}

interface ApkExpansionScreenProps {
  flow: OutpaintFlow;
  onBack(): void;
  onBilling(): void;
  onRecords(): void;
}

function ApkExpansionScreen({ flow, onBack, onBilling, onRecords }: ApkExpansionScreenProps) {
  // The selector returns the stored form itself and the fields are taken out afterwards. A
  // selector that built a new object would look changed at every reading of the store.
  const { source, nativeOptions } = useStore(flow.store, ({ form }) => form);
  // Reduced to a boolean, so a receipt that only changes its content doesn't draw the screen again
  // for this line.
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const photo = usePhotoOnShow(flow, source);
  const disabled = useLocked(flow);
  const options = readOutpaintOptions(nativeOptions);
  // This return must stay below the hooks, because React needs the same hooks in the same order at
  // each render.
  if (photo.isMissing)
    return (
      <PhotoLanding
        flow={flow}
        title={outpaintTool.title}
        film={film}
        onBack={onBack}
        onRecords={onRecords}
      />
    );
  // The stage reports only the two offsets, so they are laid over the current options, which keeps
  // mode, scale and ratio. The choices report complete options and can call setOptions directly.
  return (
    <Page
      title={outpaintTool.title}
      backLabel="返回全部"
      onBack={onBack}
      corner={<HeaderButton title="生成记录" onPress={onRecords} />}
      foot={
        <ToolFoot
          flow={flow}
          notice={<ModelNotice flow={flow} noun="扩图" />}
          title="开始扩图"
          rules={{ title: "♨ 消耗规则", closeLabel: "关闭扩图规则" }}
          onGenerate={isPending ? onRecords : () => flow.getQuote()}
          onBilling={onBilling}
        />
      }
    >
      <View style={styles.stage}>
        {photo.isUnreadable ? (
          <View style={styles.trouble}>
            <Button kind="link" title="重新读取原图" onPress={photo.readAgain} />
          </View>
        ) : (
          <OutpaintStage
            url={photo.url}
            options={options}
            onLost={photo.onLost}
            onMove={(offset) => flow.setOptions({ ...options, ...offset })}
          />
        )}
        <Button kind="link" title="更换图片" disabled={disabled} onPress={flow.addPhoto} />
      </View>
      <OutpaintChoices options={options} disabled={disabled} onChange={flow.setOptions} />
    </Page>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, paddingHorizontal: 12 },
  trouble: { flex: 1, justifyContent: "center" },
});
