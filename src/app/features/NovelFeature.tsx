import type { ComponentProps } from "react";
import { NovelCreationScreen } from "@/novels/NovelCreationScreen";
import { loadTemplateTexts } from "@/templates/templateTexts";
import { lazyScreen } from "@/ui/lazyScreen";

type Inputs = Omit<ComponentProps<typeof NovelCreationScreen>, "root"> & { root: number };

/** The entries of the home page that make films of stories. */
export const NovelFeature = (inputs: Inputs) =>
  inputs.initialTemplate ? <TemplateStory {...inputs} /> : <Story {...inputs} />;

const Story = ({ root, ...inputs }: Inputs) => (
  <NovelCreationScreen {...inputs} root={root === 404 ? 404 : 339} />
);

/** Stories read the text of their template while they start. */
const TemplateStory = lazyScreen(async () => {
  await loadTemplateTexts();
  return Story;
});
