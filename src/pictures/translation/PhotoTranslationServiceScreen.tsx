import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import type { RecordsView } from "@/paid/records/useRecords";
import { useLocked } from "@/paid/toolControls";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { BackButton } from "@/ui/BackButton";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import { pageWide } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { createEditFlow, type EditFlow } from "../edits/editFlow";
import { editRecordWords } from "../edits/editWords";
import { NativeImageServicePanels } from "../edits/NativeImageServicePanels";
import { ApkTranslateLanding } from "./ApkTranslateLanding";
import { FaceToFace } from "./FaceToFace";
import { Interpreting } from "./Interpreting";
import { LanguageBar } from "./LanguageBar";
import { LanguageSheet } from "./LanguageSheet";
import { languagePair, type Side, useSpokenPairs } from "./languagePair";
import { PhotoMode } from "./PhotoMode";
import type { TranslationMode } from "./translationLanguages";
import { readPhotoTranslationOptions } from "./translationOptions";
import { translationTool as tool } from "./translationTool";

const nothing = require("../../../assets/orlim-apk/video/ic_empty.png");

const words = { ...editRecordWords(tool.noun, tool.title), title: "翻译记录", manage: "" };
const modes = [335, 336, 337] as const;
const recordTitles = { 335: "对话记录", 336: "翻译记录", 337: "同传记录" };
const unavailable = "翻译服务暂未接通，当前页面和选择已保留。";

interface PhotoTranslationServiceScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
}

/** Photos are translated for a price. Speech is not yet, but its pages are there. */
export function PhotoTranslationServiceScreen(props: PhotoTranslationServiceScreenProps) {
  const { accountId, teamId, onBack } = props;
  const flow = useFlow(() => createEditFlow(tool, { accountId, teamId }));
  const records = useTranslations(flow);
  return (
    <>
      <ApkTranslateScreen flow={flow} onBack={onBack} onRecords={records.open} />
      <PhotoUpload
        flow={flow}
        profileId={tool.profileId}
        title="选择翻译图片"
        backLabel={words.backLabel}
      />
      <NativeImageServicePanels flow={flow} view={records} words={words} result="拍照翻译结果" />
    </>
  );
}

/** The page itself shows what comes of an order, so the records come up only when they are asked for. */
function useTranslations(flow: EditFlow): RecordsView {
  const [isShown, setShown] = useState(false);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  return {
    isPending,
    isShown,
    open() {
      flow.cancelQuote();
      setShown(true);
    },
    close: () => setShown(false),
  };
}

interface ApkTranslateScreenProps {
  flow: EditFlow;
  onBack(): void;
  onRecords(): void;
}

function ApkTranslateScreen({ flow, onBack, onRecords }: ApkTranslateScreenProps) {
  const [mode, setMode] = useState<TranslationMode>();
  const [side, setSide] = useState<Side>();
  const [isSplit, setSplit] = useState(false);
  const [showsRecords, showRecords] = useState(false);
  const [notice, setNotice] = useState("");
  const spoken = useSpokenPairs(() => setNotice(""));
  const options = useStore(flow.store, ({ form }) => form.nativeOptions);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isLocked = useLocked(flow);
  const { page } = useTheme();

  function enter(index: number) {
    setNotice("");
    showRecords(false);
    setSplit(false);
    setMode(modes[index]);
  }
  if (!mode) return <ApkTranslateLanding onBack={onBack} onChoose={enter} />;
  if (showsRecords) return <NoRecords onBack={() => showRecords(false)} />;

  const { sourceLanguageId, targetLanguageId } = readPhotoTranslationOptions(options);
  const photoPair = () =>
    languagePair(336, { from: sourceLanguageId, to: targetLanguageId }, ({ from, to }) =>
      flow.edit({ nativeOptions: { sourceLanguageId: from, targetLanguageId: to } }),
    );
  const pair = mode === 336 ? { ...photoPair(), isLocked } : spoken(mode);
  const say = () => setNotice(unavailable);
  return (
    <View style={[styles.page, { backgroundColor: page }]}>
      <View style={styles.header}>
        <View style={styles.end}>
          <BackButton label="返回翻译首页" onPress={() => setMode(undefined)} />
        </View>
        <View style={styles.bar}>{!isSplit && <LanguageBar pair={pair} onPress={setSide} />}</View>
        <View style={[styles.end, styles.right]}>
          <HeaderButton
            title={recordTitles[mode]}
            onPress={() => {
              setNotice("");
              if (mode === 336) onRecords();
              else showRecords(true);
            }}
          />
        </View>
      </View>
      {mode === 335 && (
        <FaceToFace
          pair={pair}
          isSplit={isSplit}
          onSplit={() => {
            setNotice("");
            setSplit(!isSplit);
          }}
          onLanguage={setSide}
          onSpeak={say}
        />
      )}
      {mode === 336 && <PhotoMode flow={flow} onRecords={onRecords} />}
      {mode === 337 && <Interpreting onStart={say} />}
      <View style={styles.notice}>
        <Notice kind="info" text={notice} />
      </View>
      <LanguageSheet pair={pair} side={side} error={mode === 336 ? error : ""} onSide={setSide} />
    </View>
  );
}

const NoRecords = ({ onBack }: { onBack(): void }) => (
  <Page title="历史记录" backLabel="返回翻译页面" onBack={onBack}>
    <View style={styles.empty}>
      <ShippedPicture picture={nothing} style={styles.picture} />
      <Text accessibilityRole="alert" tone="muted">
        记录服务暂未接通
      </Text>
    </View>
  </Page>
);

const styles = StyleSheet.create({
  page: { flex: 1, ...pageWide },
  header: { height: 56, flexDirection: "row", alignItems: "center", paddingHorizontal: 12 },
  end: { width: "22%", flexDirection: "row" },
  right: { justifyContent: "flex-end" },
  bar: { flex: 1 },
  notice: { paddingHorizontal: 12, paddingBottom: 12 },
  empty: { flex: 1, alignItems: "center", justifyContent: "center", gap: 10 },
  picture: { width: 90, height: 80 },
});
