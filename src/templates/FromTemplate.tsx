import { type ReactNode, useState } from "react";
import { errorText } from "@/core/errorText";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import type { OrlimTemplate } from "./orlimTemplateCatalog";

interface FromTemplateProps<Start> {
  /** Of the tool. */
  title: string;
  initial?: OrlimTemplate;
  /** Gives what the tool starts with, or fails with the reason. */
  read(template: OrlimTemplate): Start;
  onBack(): void;
  children(start?: Start): ReactNode;
}

/** A tool that can start from a template. One that is no longer offered, or can't be read, leads back. */
export function FromTemplate<Start>({
  title,
  onBack,
  children,
  ...from
}: FromTemplateProps<Start>) {
  const [{ start, problem = "" }] = useState(() => startOf(from));
  if (problem === "") return children(start);
  return (
    <Page title={title} onBack={onBack}>
      <Notice text={problem} action={{ title: "返回", onPress: onBack }} />
    </Page>
  );
}

function startOf<Start>({ initial, read }: Pick<FromTemplateProps<Start>, "initial" | "read">) {
  try {
    return { start: initial && read(initial) };
  } catch (error) {
    return { problem: errorText(error) };
  }
}
