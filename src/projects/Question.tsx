/*
 * Has the user confirm a step before it runs, either in place or on a separate page. AskingButton
 * swaps itself for a Question and returns to being a button on cancel or once the confirmed work
 * has resolved. QuestionSheet puts the same kind of words into a ProjectSheet, where closing the
 * page counts as cancelling.
 */
import { useState } from "react";
import { View } from "react-native";
import type { Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { ProjectSheet } from "./ProjectSheet";

export interface QuestionWords {
  title: string;
  note: string;
  confirm: string;
  /**
   * Question has a default text for when this is left out.
   */
  cancel?: string;
}

interface QuestionProps extends QuestionWords {
  disabled: boolean;
  onConfirm(): void;
  onCancel(): void;
}

/** Asks once more, where the button stood that led here. */
export function Question({ title, note, confirm, cancel = "暂不操作", ...props }: QuestionProps) {
  const { disabled, onConfirm, onCancel } = props;
  return (
    <Group style={{ gap: 10, padding: 16 }}>
      <Text kind="section">{title}</Text>
      <Text kind="small">{note}</Text>
      <Button kind="main" title={confirm} disabled={disabled} onPress={onConfirm} />
      <Button kind="link" title={cancel} disabled={disabled} onPress={onCancel} />
    </Group>
  );
}

interface AskingButtonProps {
  kind?: "main" | "plain";
  title: string;
  question: QuestionWords;
  disabled: boolean;
  /**
   * Must return a promise, because the question stays in place until it resolves.
   */
  onConfirm(): Promise<unknown>;
}

/** A button that asks in its own place before anything happens. */
export function AskingButton({ kind = "main", title, question, ...props }: AskingButtonProps) {
  const { disabled, onConfirm } = props;
  const [isAsking, setAsking] = useState(false);
  const close = () => setAsking(false);
  // Closes only on success: after a rejection the question is still there and can be confirmed
  // again.
  const confirm = () => onConfirm().then(close);
  if (isAsking)
    return <Question {...question} disabled={disabled} onConfirm={confirm} onCancel={close} />;
  return <Button kind={kind} title={title} disabled={disabled} onPress={() => setAsking(true)} />;
}

/**
 * Has no cancel text, as the page has no cancel button. Going back calls onCancel instead, and
 * does nothing while disabled is set.
 */
interface QuestionSheetProps extends Omit<QuestionProps, "cancel"> {
  backLabel: string;
  steps: Steps;
}

/** The same on a page of its own. */
export const QuestionSheet = ({ note, confirm, ...props }: QuestionSheetProps) => (
  <ProjectSheet
    title={props.title}
    backLabel={props.backLabel}
    steps={props.steps}
    onClose={() => !props.disabled && props.onCancel()}
  >
    <View style={{ gap: 20 }}>
      <Text>{note}</Text>
      <Button kind="main" title={confirm} disabled={props.disabled} onPress={props.onConfirm} />
    </View>
  </ProjectSheet>
);
