import type { Page } from "@playwright/test";
import { button } from "./phone";

/** Has a saved face speak a sound: from the choice of a project to the work that has begun. */
export async function letSpeak(page: Page, face: string) {
  await button(page, "选择分身项目").click();
  await page.getByRole("radio", { name: "春茶口播" }).click();
  await button(page, "选择分身形象").click();
  await page.getByRole("radio", { name: face }).click();
  await button(page, "驱动配音").click();
  await page.getByRole("radio", { name: "春茶上新口播.wav" }).click();
  await page.getByRole("checkbox", { name: "我已取得本次所选形象和声音的使用授权" }).click();
  await button(page, "生成分身方案").click();

  await page.getByLabel("普通算力预算上限").fill("0");
  await page.getByLabel("AIGC算力预算上限").fill("18");
  await button(page, "核对预算与团队余额").click();
  await button(page, "确认本次预算上限").click();
  await button(page, "按已确认预算开始成片").click();
}
