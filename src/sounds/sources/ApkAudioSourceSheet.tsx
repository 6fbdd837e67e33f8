import { useState } from "react";
import { View } from "react-native";
import { Sheet } from "@/ui/overlays/Sheet";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { AudioLinkSheet } from "./AudioLinkSheet";
import type { SoundSourceFlows } from "./useSoundSources";

interface ApkAudioSourceSheetProps {
  visible: boolean;
  sources: SoundSourceFlows;
  /** Ways that only some pages have; they stand first. */
  ways?: { title: string; icon: string; onPress(): void }[];
  onClose(): void;
}

/** Comes up with the ways to a new sound. */
export function ApkAudioSourceSheet(props: ApkAudioSourceSheetProps) {
  const { visible, sources, ways = [], onClose } = props;
  const [isLinking, setLinking] = useState(false);

  function close() {
    setLinking(false);
    onClose();
  }

  /** A link that is still being read comes first. */
  function askForLink() {
    if (sources.link.showPending()) close();
    else setLinking(true);
  }

  const after = (begin: () => unknown) => () => {
    close();
    begin();
  };
  const all = [
    ...ways.map((way) => ({ ...way, onPress: after(way.onPress) })),
    { title: "通过链接提取", icon: "globe", onPress: askForLink },
    { title: "通过录音添加", icon: "microphone", onPress: after(() => sources.recorded.begin()) },
    { title: "选择视频文件", icon: "film", onPress: after(sources.film.begin) },
  ];
  return (
    <>
      <Sheet
        name={visible && !isLinking ? "ways" : undefined}
        closeLabel="关闭音频来源"
        onClose={close}
      >
        <View style={{ paddingVertical: 16 }}>
          <Text kind="title" style={{ paddingHorizontal: 16, paddingBottom: 8 }}>
            添加配音
          </Text>
          {all.map((way) => (
            <Row key={way.title} {...way} />
          ))}
        </View>
      </Sheet>
      <AudioLinkSheet
        visible={visible && isLinking}
        onClose={close}
        onExtract={async (link) => {
          await sources.link.begin(link);
          close();
        }}
      />
    </>
  );
}
