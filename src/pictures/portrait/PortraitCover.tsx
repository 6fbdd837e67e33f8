import { OrlimCover } from "@/ui/OrlimCover";
import { Touch } from "@/ui/Touch";
import type { PortraitTemplate } from "./portrait";
import type { PortraitViewProps } from "./portraitPage";

interface PortraitCoverProps extends Pick<PortraitViewProps, "page" | "records"> {
  template: PortraitTemplate;
  /** Without one it is as wide as its place. */
  width?: number;
  height: number;
}

/** A style to choose. While a portrait is pending, that one is shown instead. */
export const PortraitCover = ({ page, records, template, width, height }: PortraitCoverProps) => (
  <Touch
    // Titles repeat, so the label tells the style's id too.
    label={`${template.title}（${template.id}）`}
    style={{ width }}
    onPress={() => (records.isPending ? records.open() : page.openTemplate(template))}
  >
    <OrlimCover url={template.imageUrl} height={height} />
  </Touch>
);
