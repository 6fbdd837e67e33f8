import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import { templateScene } from "./templates";

test("a template's scene holds for another name, not for another story", () => {
  const template = { id: 95001 };
  const prompt = orlimTemplatePrompts[template.id]?.prompt ?? "";
  expect(templateScene(template, prompt.replace("“林”", "“周”"))).toBe("竹");
  expect(templateScene(template, `${prompt}旁边坐着一只猫`)).toBeUndefined();
});
