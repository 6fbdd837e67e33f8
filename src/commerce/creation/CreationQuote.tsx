import { View } from "react-native";
import { useStore } from "zustand";
import { Proof } from "@/paid/Proof";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import type { CreationPage } from "./creationPage";

interface CreationQuoteProps {
  page: CreationPage;
  onBilling(): void;
}

/** What the film will be, and what it costs. */
export function CreationQuote({ page, onBilling }: CreationQuoteProps) {
  const quote = useStore(page.store, (state) => state.quote);
  const models = useStore(page.models, ({ items }) => items);
  const isWaiting = useWaiting(page);
  if (!quote) return null;
  const { binding, points, available, bucket } = quote;
  const isShort = available < points;

  /** The button itself says what is agreed to. */
  function confirm() {
    page.setConsent(true);
    page.confirm();
  }

  return (
    <View style={{ gap: 14 }}>
      <Text kind="heading">确认生成</Text>
      <Text tone="ink">
        {models?.find(({ id }) => id === binding.model)?.name ?? binding.model}
      </Text>
      <Text kind="note">
        {binding.duration} 秒 · {binding.resolution} · {binding.aspect_ratio}
      </Text>
      <Text selectable>{binding.prompt}</Text>
      <Proof key={quote.quoteToken} quoteToken={quote.quoteToken} kind="picture" />
      <Text kind="section">
        {bucket === "aigc" ? "AIGC" : "普通"}算力 {points} 点 · 可用 {available} 点
      </Text>
      <Button
        kind="main"
        title="确认报价并生成"
        disabled={isWaiting || isShort}
        isAtWork={isWaiting}
        onPress={confirm}
      />
      {isShort && <Button title="算力不足，去购买" disabled={isWaiting} onPress={onBilling} />}
      <Button title="返回编辑" disabled={isWaiting} onPress={page.cancelQuote} />
    </View>
  );
}
