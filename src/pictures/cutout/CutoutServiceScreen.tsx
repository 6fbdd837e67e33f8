import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useRecords } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ToolNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { Choice } from "@/ui/Choices";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { useFlow } from "@/ui/useFlow";
import { PhotoLanding } from "../edits/PhotoLanding";
import { usePhotoOnShow } from "../edits/usePhotoOnShow";
import { CutoutPhoto } from "./CutoutPhoto";
import { CutoutQuote } from "./CutoutQuote";
import { CutoutRecords } from "./CutoutRecords";
import { type CutoutFlow, createCutoutFlow } from "./cutoutFlow";
import { cutoutModes, cutoutTool } from "./cutoutTool";

const film = require("../../../assets/orlim-apk/guides/koutu.mp4");

interface CutoutServiceScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
  onBilling(): void;
}

const { profileId, title } = cutoutTool;

const useCutout = (scope: Parameters<typeof createCutoutFlow>[0]) =>
  useFlow(() => createCutoutFlow(scope));

/** One photo, without its background. */
export function CutoutServiceScreen({ accountId, teamId, ...page }: CutoutServiceScreenProps) {
  const flow = useCutout({ accountId, teamId });
  const records = useRecords(flow);
  return (
    <>
      <ApkMattingScreen {...page} flow={flow} onRecords={records.open} />
      <PhotoUpload flow={flow} profileId={profileId} title="添加图片" backLabel="返回抠图编辑" />
      <CutoutQuote flow={flow} />
      <CutoutRecords flow={flow} view={records} />
    </>
  );
}

interface ApkMattingScreenProps {
  flow: CutoutFlow;
  onBack(): void;
  onBilling(): void;
  onRecords(): void;
}

function ApkMattingScreen({ flow, onBack, onBilling, onRecords }: ApkMattingScreenProps) {
  const { file, mode } = useStore(flow.store, ({ form }) => form);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const photo = usePhotoOnShow(flow, file);
  const copy = useStore(flow.photo.store, (state) => state.copy);
  const disabled = useLocked(flow);
  const { link, muted } = useTheme();
  if (photo.isMissing)
    return (
      <PhotoLanding flow={flow} title={title} film={film} onBack={onBack} onRecords={onRecords} />
    );
  return (
    <Page
      title={title}
      backLabel="返回全部"
      onBack={onBack}
      corner={<HeaderButton title="生成记录" onPress={onRecords} />}
      foot={
        <ToolFoot
          flow={flow}
          notice={<ToolNotice flow={flow} />}
          title="开始抠图"
          rules={{ title: "♨ 消耗规则", closeLabel: "关闭抠图规则" }}
          onGenerate={isPending ? onRecords : () => flow.getQuote()}
          onBilling={onBilling}
        />
      }
    >
      <CutoutPhoto
        {...photo}
        copy={copy?.fileId === file?.id ? copy?.address : undefined}
        disabled={disabled}
        onReplace={flow.addPhoto}
      />
      <View accessibilityRole="radiogroup" style={styles.modes}>
        {cutoutModes.map((choice) => (
          <Choice
            key={choice.mode}
            title={choice.name}
            isChosen={choice.mode === mode}
            disabled={disabled}
            style={styles.mode}
            onPress={() => flow.editMode(choice.mode)}
          >
            <UIIcon name={choice.icon} size={22} color={choice.mode === mode ? link : muted} />
          </Choice>
        ))}
      </View>
    </Page>
  );
}

const styles = StyleSheet.create({
  modes: { flexDirection: "row", gap: 8, paddingHorizontal: 12 },
  mode: { flex: 1, paddingHorizontal: 4 },
});
