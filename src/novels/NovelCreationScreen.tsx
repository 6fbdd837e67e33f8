import { homeTools } from "@/home/tools";
import { FromTemplate } from "@/templates/FromTemplate";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { StoryPage } from "./form/StoryPage";
import type { NovelRoot } from "./novelForm";
import { legacyStoryTemplate, oneClickTool } from "./storyTemplates";

interface NovelCreationScreenProps {
  accountId: string;
  teamId: number;
  root: NovelRoot;
  /** The tab to begin in, where that isn't the last one. */
  tab?: number;
  /** What was written elsewhere to be filmed here. */
  story?: string;
  /** The story in whose style another one is to be made. */
  initialTemplate?: OrlimTemplate;
  onBack(): void;
  /** Leads to plans and points. */
  onBilling(): void;
}

/** Makes a film of a story. */
export function NovelCreationScreen({ initialTemplate, ...props }: NovelCreationScreenProps) {
  const isOneClick = initialTemplate?.insId === oneClickTool;
  return (
    <FromTemplate
      title={homeTools[339].title}
      initial={initialTemplate}
      read={legacyStoryTemplate}
      onBack={props.onBack}
    >
      {(template) => <StoryPage {...props} template={template} isOneClick={isOneClick} />}
    </FromTemplate>
  );
}
