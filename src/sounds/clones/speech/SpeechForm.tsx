import { View } from "react-native";
import { useStore } from "zustand";
import { useLasting, useLocked } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { lengthOf } from "../records/voiceFields";
import type { SpeechSheet } from "./SpeechSheets";
import { chosenVoice, longestSpeech, type SpeechFlow } from "./speechFlow";

interface SpeechFormProps {
  flow: SpeechFlow;
  onOpen(sheet: SpeechSheet): void;
}

export function SpeechForm({ flow, onOpen }: SpeechFormProps) {
  const form = useStore(flow.store, (state) => state.form);
  const options = useStore(flow.catalog, (state) => state.options);
  const disabled = useLocked(flow);
  const voice = options && chosenVoice(form, options);
  const isReading = useStore(flow.catalog, (state) => state.isReading);
  const areVoicesLate = useLasting(!options && isReading, 500);
  const noVoice = form.voiceId ? "原音色不可用，请重新选择" : "请选择音色";
  // What couldn't be read at first is read again before there is a price.
  const isServed = options?.ready !== false;
  const isWhole = isServed && (voice || !options) && form.text.trim() !== "";
  return (
    <View style={{ gap: 20 }}>
      <Group>
        <Row
          title="团队音色"
          label="选择配音音色"
          value={voice?.name}
          note={options && !voice ? noVoice : areVoicesLate ? "正在读取音色…" : undefined}
          disabled={disabled}
          onPress={() => onOpen("voice")}
        />
        <Row
          title="目标语种"
          label="选择配音语种"
          value={form.language}
          disabled={disabled}
          onPress={() => onOpen("language")}
        />
      </Group>
      <View style={{ gap: 8 }}>
        <Field
          isTitled
          multiline
          label="配音文案"
          placeholder="输入试听或配音文案，最多600字"
          value={form.text}
          maxLength={2 * longestSpeech}
          editable={!disabled}
          onChangeText={flow.write}
        />
        <Text kind="note" style={{ textAlign: "right" }}>
          {lengthOf(form.text)} / {longestSpeech} 字
        </Text>
      </View>
      <Text kind="note">试听同样会生成一段配音，请先核对本次普通算力报价。</Text>
      <Button
        kind="main"
        title="获取配音算力报价"
        disabled={disabled || !isWhole}
        onPress={() => flow.getQuote()}
      />
      <Notice
        kind="info"
        text={isServed ? "" : "配音或素材保存服务暂时不可用，请稍后更新音色目录。"}
      />
    </View>
  );
}
