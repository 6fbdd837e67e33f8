import type { ReactNode } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/overlays/Sheet";
import { type Model, ModelList, ModelRow } from "./ModelChoice";
import { Price, type PriceProps, useLeave } from "./PriceSheet";
import type { QuotedPrice } from "./QuoteAgreement";
import { type Readable, useWaiting } from "./toolControls";

interface PricedFlow<Form, Listed extends Model> extends Omit<PriceProps["flow"], "store"> {
  store: Readable<{ form: Form; quote?: QuotedPrice; consent: boolean }>;
  models: Readable<{ list: Listed[] }>;
  modelsFor(models: Listed[], form: Form): Model[];
  choice: Readable<{ needsModelChoice: boolean }>;
  chooseModel(modelId: string): unknown;
  showModels(): void;
  dismissModelChoice(): void;
}

interface QuoteSheetProps<Form, Listed extends Model> extends Omit<PriceProps, "flow"> {
  flow: PricedFlow<Form, Listed>;
  /** Stands above the model. */
  heading?: ReactNode;
}

/** For tools with a choice of models: the price of an order gives way to the list of them. */
export function QuoteSheet<Form extends { modelId: string }, Listed extends Model>({
  flow,
  heading,
  children,
  ...props
}: QuoteSheetProps<Form, Listed>) {
  const { words } = props;
  const isQuoted = useStore(flow.store, ({ quote }) => quote !== undefined);
  const isChoosing = useStore(flow.choice, ({ needsModelChoice }) => needsModelChoice);
  const form = useStore(flow.store, (state) => state.form);
  const list = useStore(flow.models, (state) => state.list);
  const isWaiting = useWaiting(flow);
  const leave = useLeave(flow);
  const choice = { models: flow.modelsFor(list, form), modelId: form.modelId };
  return (
    <Sheet
      name={isChoosing ? "models" : isQuoted ? "quote" : undefined}
      closeLabel={isChoosing ? "收起模型列表" : "收起报价"}
      onClose={isChoosing ? flow.dismissModelChoice : leave}
    >
      {isChoosing ? (
        <>
          <ModelList
            {...choice}
            flow={flow}
            title={words.chooseModel}
            kind={words.model}
            onChoose={flow.chooseModel}
          />
          <View style={{ padding: 16, paddingTop: 4 }}>
            <Button
              title={isQuoted ? words.backToQuote : words.backToPage}
              onPress={flow.dismissModelChoice}
            />
          </View>
        </>
      ) : (
        <Price proof="picture" {...props} flow={flow}>
          {heading}
          <ModelRow
            {...choice}
            label={words.changeModel}
            disabled={isWaiting}
            onPress={flow.showModels}
          />
          {children}
        </Price>
      )}
    </Sheet>
  );
}
