import { useState } from "react";
import { errorText } from "@/core/errorText";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import { StoryPage } from "./form/StoryPage";
import type { NovelRoot } from "./novelForm";
import { legacyStoryTemplate, oneClickTool } from "./storyTemplates";

interface NovelCreationScreenProps {
  accountId: string;
  teamId: number;
  root: NovelRoot;
  /** The story in whose style another one is to be made. */
  initialTemplate?: OrlimTemplate;
  onBack(): void;
  /** Leads to plans and points. */
  onBilling(): void;
}

/** Makes a film of a story. A template that is no longer offered only leads back. */
export function NovelCreationScreen({ initialTemplate, ...props }: NovelCreationScreenProps) {
  const [{ template, problem = "" }] = useState(() => seedOf(initialTemplate));
  if (problem) {
    return (
      <Page title="小说推文视频" onBack={props.onBack}>
        <Notice text={problem} action={{ title: "返回", onPress: props.onBack }} />
      </Page>
    );
  }
  const isOneClick = initialTemplate?.insId === oneClickTool;
  return <StoryPage {...props} template={template} isOneClick={isOneClick} />;
}

function seedOf(initial?: OrlimTemplate) {
  try {
    return { template: initial && legacyStoryTemplate(initial) };
  } catch (error) {
    return { problem: errorText(error) };
  }
}
