/*
 * Puts one repair tool on the screen, from its example picture to the upload, the price and the
 * history. A single flow, made for the account, team and profile number, is handed to these parts,
 * and the photo is read out of its form. The main button depends on where things stand: with no
 * photo it has one chosen, with a photo it asks for the price, and while a record is pending it
 * opens the history instead. Upload, quote and history are rendered beside the page and follow the
 * same flow.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { CloudFile } from "@/library/cloudRecords";
import { MainButton } from "@/paid/MainButton";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useRecords } from "@/paid/records/useRecords";
import { ModelNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { pendingTitle, recordWords } from "@/paid/toolWords";
import { useDeleted } from "@/paid/useDeleted";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { BeforeAfter } from "../edits/BeforeAfter";
import { RemakeHistory } from "../remake/RemakeHistory";
import { RemakeQuote } from "../remake/RemakeQuote";
import { createRepairFlow, type RepairFlow } from "./repairFlow";
import { repairPictures } from "./repairPictures";
import { noun } from "./repairTask";
import { photoOperation } from "./repairTool";

interface ApkRepairScreenProps {
  profileId: number;
  accountId: string;
  teamId: number;
  onBack(): void;
}

const common = recordWords(noun);
/**
 * The spread is shallow, so question has to take in the common question again. With the note
 * alone, its other fields would be lost.
 */
const words = {
  ...common,
  title: "生成记录",
  backLabel: "返回创作页面",
  manage: "管理生成记录",
  choice: `${noun}记录 `,
  hide: { title: "删除", label: "删除选中记录" },
  question: { ...common.question, note: "已保存的图片仍可在素材中查看。" },
};

/**
 * The scope's type isn't exported by the flow's file, so it is taken from the factory's first
 * parameter and follows any change there.
 */
const usePhotoProcess = (scope: Parameters<typeof createRepairFlow>[0]) =>
  useFlow(() => createRepairFlow(scope));

/** One photo, repaired or made sharper: an example, and one button that does it all. */
export function ApkRepairScreen({ profileId, accountId, teamId, onBack }: ApkRepairScreenProps) {
  const flow = usePhotoProcess({ accountId, teamId, profileId });
  const records = useRecords(flow);
  // Throws for a number other than 309 or 310, so an unknown tool never gets as far as showing an
  // example.
  const { title } = photoOperation(profileId);
  const source = useStore(flow.store, ({ form }) => form.source);
  const isDeleted = useDeleted(flow, accountId, source);
  // A photo that has been deleted counts as none, although the form still holds it. The thumbnail
  // row goes away and the button starts a new choice.
  const photo = isDeleted ? undefined : source;
  // Both ways lead to a price, because replacePhoto hands the flow's own getQuote to the upload.
  const begin = photo ? () => flow.getQuote() : flow.replacePhoto;
  return (
    <>
      <Page
        title={title}
        backLabel="返回全部"
        onBack={onBack}
        corner={<HeaderButton title="生成记录" onPress={records.open} />}
        foot={
          <View style={styles.foot}>
            <ModelNotice flow={flow} noun={noun} />
            {photo && <RepairPhoto flow={flow} photo={photo} />}
            <MainButton
              flow={flow}
              title={records.isPending ? pendingTitle : "立即体验"}
              onPress={records.isPending ? records.open : begin}
            />
          </View>
        }
      >
        <Example profileId={profileId} />
      </Page>
      <PhotoUpload flow={flow} profileId={profileId} title="上传图片" backLabel="返回修复介绍" />
      <RemakeQuote
        flow={flow}
        noun={noun}
        title={title}
        notice="确认后提交生成并预占对应钱包。原图片将交给修复服务处理。"
        onReplace={flow.replacePhoto}
      />
      <RemakeHistory flow={flow} noun={noun} words={words} view={records} nameOf={() => title} />
    </>
  );
}

/** What comes of the tool. */
function Example({ profileId }: { profileId: number }) {
  // The frame takes nine tenths of the page and keeps the shape 1352 by 1604: a page 400 wide
  // gives a frame 360 wide and about 427 high.
  const width = 0.9 * usePageWidth();
  // The comparison narrows a plain number to a key of the table. Any number but 310 would get the
  // pictures of 309.
  const { before, after, ground, note } = repairPictures[profileId === 310 ? 310 : 309];
  const whole = { width: "100%", height: "100%" } as const;
  return (
    <View style={styles.example}>
      <ShippedPicture picture={ground} fit="stretch" style={[StyleSheet.absoluteFill, whole]} />
      <Text>{note}</Text>
      <View style={styles.frame}>
        <BeforeAfter
          label="修复图片对比区域"
          width={width}
          height={(width * 1604) / 1352}
          left={<ShippedPicture picture={before} fit="stretch" style={whole} />}
          right={<ShippedPicture picture={after} fit="stretch" style={whole} />}
        />
      </View>
    </View>
  );
}

/** The photo that the button would take, and the way to another one. */
function RepairPhoto({ flow, photo }: { flow: RepairFlow; photo: CloudFile }) {
  // While the flow is locked the link is dead, so the photo can't be exchanged under a running
  // step.
  const disabled = useLocked(flow);
  return (
    <View style={styles.photo}>
      <View style={styles.thumb}>
        <CloudImagePreview
          accountId={flow.accountId}
          teamId={flow.teamId}
          fileId={photo.id}
          file={photo}
          label="待修复的原图"
          fit="cover"
          whenGone={null}
        />
      </View>
      <Text kind="small" numberOfLines={1} style={styles.name}>
        {photo.name}
      </Text>
      <Button
        kind="link"
        title="更换原图"
        label={`更换${noun}原图`}
        disabled={disabled}
        onPress={flow.replacePhoto}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 12, paddingHorizontal: 20, paddingBottom: 16 },
  example: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16 },
  frame: { borderRadius: radii.card, overflow: "hidden" },
  photo: { flexDirection: "row", alignItems: "center", gap: 12 },
  thumb: { width: 44, height: 44, borderRadius: radii.control, overflow: "hidden" },
  name: { flex: 1 },
});
