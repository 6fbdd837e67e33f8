import { useState } from "react";
import { useStore } from "zustand";
import { createCharacterFlow } from "@/avatars/photo/character/characterFlow";
import type { CloudFile } from "@/library/cloudRecords";
import { BusyLine } from "@/paid/BusyLine";
import { MainButton } from "@/paid/MainButton";
import { QuoteAgreement } from "@/paid/QuoteAgreement";
import { ToolNotice } from "@/paid/ToolNotice";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { useFlow } from "@/ui/useFlow";
import { actorOptions, describeLumoActor } from "../lumoActors";
import { Sheet } from "../sheets/Sheet";
import { ActorQuote } from "./ActorQuote";
import { ActorResult } from "./ActorResult";
import { ActorTraits } from "./ActorTraits";

interface LumoActorSheetProps {
  accountId: string;
  teamId: number;
  /** Each tool and template has an actor of its own in the making. */
  scope: string;
  onClose(): void;
  /** Takes the finished picture into the form, or fails with the reason. */
  onUse(file: CloudFile): unknown;
}

const words = {
  consent: "同意模特生成报价",
  consentText: "我已核对模特描述和本次算力",
  confirm: "确认并生成",
};

const firstOf = (trait: string) =>
  actorOptions.find(({ code }) => code === trait)?.values[0]?.val ?? 0;

const firstSelection = {
  gender: firstOf("gender"),
  age_group: firstOf("age_group"),
  race: firstOf("race"),
  body_shape: firstOf("body_shape"),
  description: "",
};

/** Makes up an actor, from a few traits to the finished picture. */
export function LumoActorSheet({ onClose, onUse, ...place }: LumoActorSheetProps) {
  const flow = useFlow(() => createCharacterFlow(place));
  const [selection, setSelection] = useState(firstSelection);
  const { ready, quote, receipt } = useStore(flow.store);
  const isWaiting = useWaiting(flow);

  function order() {
    const prompt = describeLumoActor(selection);
    if (flow.edit({ prompt, exampleId: undefined, referenceFile: undefined })) flow.getQuote();
  }

  const actions = quote ? (
    <>
      <QuoteAgreement flow={flow} words={words} notice="" />
      <Button kind="link" title="返回修改" disabled={isWaiting} onPress={flow.cancelQuote} />
    </>
  ) : (
    <MainButton flow={flow} title="AI生成" disabled={!ready} onPress={order} />
  );
  const footer = (
    <>
      <BusyLine flow={flow} />
      <ToolNotice flow={flow} />
      {!receipt && actions}
    </>
  );
  return (
    <Sheet tall={!quote} title="自定义模特" footer={footer} onClose={onClose}>
      {receipt ? (
        <ActorResult flow={flow} onUse={onUse} />
      ) : quote ? (
        <ActorQuote flow={flow} quote={quote} />
      ) : (
        <ActorTraits selection={selection} onChange={setSelection} />
      )}
    </Sheet>
  );
}
