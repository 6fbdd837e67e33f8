import { apkToolPages } from "@/home/tools";
import { loadTemplateTexts } from "@/templates/templateTexts";
import { lazyScreen } from "@/ui/lazyScreen";
import { ComingScreen } from "../ComingScreen";
import { type ToolInputs, toolScreens } from "./toolScreens";

/** Shows the tool that an id names. */
export function ApkToolScreen(inputs: ToolInputs) {
  return inputs.initialTemplate ? <TemplateTool {...inputs} /> : <Tool {...inputs} />;
}

function Tool(inputs: ToolInputs) {
  const { profileId, onBack } = inputs;
  const Screen = toolScreens[profileId]?.();
  if (Screen) return <Screen {...inputs} />;
  return <ComingScreen title={apkToolPages[profileId]?.title} onBack={onBack} />;
}

/** Tools read the texts of their template while they start. */
const TemplateTool = lazyScreen(async () => {
  await loadTemplateTexts();
  return Tool;
});
