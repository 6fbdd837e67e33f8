import { loadTemplateTexts } from "@/templates/templateTexts";
import { lazyScreen } from "@/ui/lazyScreen";
import { type ToolInputs, toolScreens } from "./toolScreens";

/** Shows the tool that an id names. */
export function ApkToolScreen(inputs: ToolInputs) {
  return inputs.initialTemplate ? <TemplateTool {...inputs} /> : <Tool {...inputs} />;
}

function Tool(inputs: ToolInputs) {
  const Screen = toolScreens[inputs.profileId]?.();
  return Screen && <Screen {...inputs} />;
}

/** Tools read the texts of their template while they start. */
const TemplateTool = lazyScreen(async () => {
  await loadTemplateTexts();
  return Tool;
});
