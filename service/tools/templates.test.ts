import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import { templateScene } from "./templates";

test("a template's scene holds for another name, and takes in what is added", () => {
  const template = { id: 95001 };
  const prompt = orlimTemplatePrompts[template.id]?.prompt ?? "";
  expect(templateScene(template, prompt.replace("“林”", "“周”"))).toBe("竹");
  expect(templateScene(template, `${prompt}旁边坐着一只猫`)).toBe("竹，旁边坐着一只猫");
  expect(templateScene(template, "一只猫坐在窗边")).toBeUndefined();
  expect(() => templateScene(template, `${prompt}旁边有一台粒子对撞机`)).toThrow("还画不了");
});
