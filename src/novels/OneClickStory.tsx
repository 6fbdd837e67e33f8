import type { ComponentProps } from "react";
import { NovelCreationScreen } from "./NovelCreationScreen";

/** Makes a film of a template's own story, or of any where it was opened without one. */
export const OneClickStory = (props: Omit<ComponentProps<typeof NovelCreationScreen>, "root">) => (
  <NovelCreationScreen {...props} root={339} />
);
