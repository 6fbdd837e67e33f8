import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { RecordsView } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ModelNotice } from "@/paid/ToolNotice";
import { HeaderButton } from "@/ui/HeaderButton";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { whileScrolling } from "@/ui/whileScrolling";
import { catalogItem, fashionRegistry } from "../catalog/fashionRegistry";
import { fashionTool, type MaterialKind } from "../catalog/fashionTool";
import { PictureTile } from "../catalog/PictureTile";
import { FashionBackdrop } from "../FashionBackdrop";
import { FashionLibrary } from "../materials/FashionLibrary";
import { type LibraryChoice, MaterialPreview } from "../materials/MaterialPreview";
import { FashionChoice } from "./FashionChoice";
import type { FashionFlow } from "./fashionFlow";
import { ProtectionChoice } from "./ProtectionChoice";

interface ApkFashionScreenProps {
  flow: FashionFlow;
  records: RecordsView;
  onBack(): void;
  onBilling(): void;
  onCreateModel(): void;
}

const rules = {
  text: "换装所需算力以生成前的当前团队、所选模型、完整素材及模特保护选择报价为准，确认后提交处理并预占本次算力。",
  closeLabel: "关闭换装消耗规则",
};

/** Who is dressed, and in what; each is chosen in a library of its own. */
export function ApkFashionScreen(props: ApkFashionScreenProps) {
  const { flow, records, onBack, onBilling, onCreateModel } = props;
  const [library, setLibrary] = useOpenLibrary(flow);

  function open(kind: MaterialKind, slot: 0 | 1 = 0) {
    setLibrary({ kind, slot });
    flow.openLibrary(kind);
  }

  if (library) {
    return (
      <FashionLibrary
        key={library.kind}
        {...library}
        flow={flow}
        onBack={() => setLibrary()}
        onCreateModel={onCreateModel}
      />
    );
  }
  return (
    <Page
      title={fashionTool.title}
      backLabel="返回全部"
      onBack={onBack}
      backdrop={<FashionBackdrop />}
      corner={<HeaderButton title="生成记录" onPress={records.open} />}
      foot={
        <ToolFoot
          flow={flow}
          notice={<ModelNotice flow={flow} noun={fashionTool.noun} />}
          title="立即换装"
          rules={rules}
          onGenerate={records.isPending ? records.open : () => flow.getQuote()}
          onBilling={onBilling}
        />
      }
    >
      <FashionChoice flow={flow} onOpen={open} />
      <ProtectionChoice flow={flow} />
      <DefaultModels flow={flow} onOpenAll={() => open("model")} />
    </Page>
  );
}

/** Once something was chosen, the library has done its work. */
function useOpenLibrary(flow: FashionFlow) {
  const subject = useStore(flow.store, ({ form }) => form.subject);
  const clothes = useStore(flow.store, ({ form }) => form.clothes);
  const [opened, setOpened] = useState<{
    library?: { kind: MaterialKind; slot: 0 | 1 };
    chosen: unknown[];
  }>({ chosen: [] });
  const chosen = [subject, ...clothes];
  const isOpen = opened.chosen.every((one, index) => one === chosen[index]);
  const open = (library?: typeof opened.library) => setOpened({ library, chosen });
  return [isOpen ? opened.library : undefined, open] as const;
}

function DefaultModels({ flow, onOpenAll }: { flow: FashionFlow; onOpenAll(): void }) {
  const [preview, setPreview] = useState<LibraryChoice>();
  const models = fashionRegistry.defaults.flatMap((id) => catalogItem("model", id) ?? []);
  return (
    <View style={styles.models}>
      <View style={styles.heading}>
        <Text kind="section">数字模特</Text>
        <Touch label="全部数字模特" style={styles.all} onPress={onOpenAll}>
          <Text kind="small">全部 ›</Text>
        </Touch>
      </View>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.scroller}
        contentContainerStyle={styles.strip}
        {...whileScrolling(mediaViewport.notify)}
      >
        {models.map((item) => (
          <PictureTile
            key={item.id}
            label={`预览模特${item.name}`}
            size={{ width: 100, height: 140 }}
            isGenerated
            onPress={() => setPreview({ kind: "system", item })}
          >
            <OrlimCover url={item.url} height={140} />
          </PictureTile>
        ))}
      </ScrollView>
      <MaterialPreview
        flow={flow}
        kind="model"
        slot={0}
        choice={preview}
        onClose={() => setPreview(undefined)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  models: { gap: 4 },
  heading: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: 12,
  },
  all: { minHeight: 44, justifyContent: "center" },
  scroller: { flexGrow: 0 },
  strip: { gap: 8, paddingHorizontal: 12 },
});
