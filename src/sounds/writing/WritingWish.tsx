import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/ui/Button";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { voiceWritingLimits } from "./voiceWritingInput";

const firstWish = { requirement: "", limit: voiceWritingLimits[0] as number };

/** What a script is to be about. It stays while the page is there. */
export const useWritingWish = () => useState(firstWish);

interface WritingWishProps {
  /** Of the field. */
  label: string;
  wish: ReturnType<typeof useWritingWish>;
  disabled?: boolean;
  message: string;
  onStart(): void;
}

const example =
  "请输入文案主题和要求\n\n例如：我是卖龙井茶的，请从产地、颜色、口感、营养价值等角度帮我创作一份产品介绍的口播文案，我要发在抖音账号上。";

/** Asks what a script is to be about, and how long it may be. */
export function WritingWish({ label, wish, disabled, message, onStart }: WritingWishProps) {
  const [{ requirement, limit }, setWish] = wish;
  return (
    <>
      <Text kind="section">1.　文案主题和要求</Text>
      <Field
        label={label}
        placeholder={example}
        value={requirement}
        multiline
        style={styles.field}
        onChangeText={(written) => setWish({ requirement: written, limit })}
      />
      <Text kind="section">2.　字数要求</Text>
      <View accessibilityRole="radiogroup" style={styles.wide}>
        <ChoiceRow>
          {voiceWritingLimits.map((count) => (
            <Choice
              key={count}
              title={`< ${count}字`}
              label={`小于${count}字`}
              isChosen={count === limit}
              onPress={() => setWish({ requirement, limit: count })}
            />
          ))}
        </ChoiceRow>
      </View>
      <Notice text={message} />
      <Button kind="main" title="开始创作" disabled={disabled} onPress={onStart} />
    </>
  );
}

const styles = StyleSheet.create({
  field: { minHeight: 150 },
  wide: { marginLeft: -12, marginRight: -16 },
});
