/*
 * Breaks one analysis twice, then has two phones edit its script. `step_failed` is set before the
 * analysis begins and `result_lost` before it is continued, because each mishap has to be in place
 * when its stage runs. The second phone signs in with the same number and saves first, which makes
 * the script on the first phone outdated.
 */
import type { Page } from "@playwright/test";
import { button, expect, type Phone, test } from "./phone";
import { changeDesktop, ticketFor } from "./service";

const number = "13655550327";

async function openAnalysis(phone: Phone, page: Page) {
  // The button back to the home page shows that the full list is open. Without that wait, `last()`
  // could settle on the entry of the same name on the home page.
  await button(page, "全部").first().click();
  await button(page, "返回首页").waitFor();
  await button(page, "智能解析").last().click();
  await phone.signIn(page, number);
}

/** Has the first film of a project taken apart. */
async function analyse(page: Page) {
  await button(page, "所属解析项目").click();
  await page.getByRole("radio", { name: "热门短片拆解" }).click();
  await button(page, "从电脑项目选择视频").click();
  await page.getByRole("radio", { name: /mp4/ }).first().click();
  await button(page, "智能解析").click();
  await page.getByLabel("普通算力预算上限").fill("10");
  await page.getByLabel("AIGC算力预算上限").fill("0");
  await button(page, "核对预算与团队余额").click();
  await button(page, "确认本次预算上限").click();
  await button(page, "按已确认预算开始解析").click();
}

async function openScript(page: Page) {
  // While the analysis still runs, this click waits for it to finish, hence the two minutes.
  await button(page, "查看分镜与口播").click({ timeout: 120_000 });
  await button(page, "编辑脚本").click();
}

async function say(page: Page, words: string) {
  await button(page, "编辑分镜 1").click();
  await page.getByLabel("分镜口播文案").fill(words);
  await button(page, "保存修改").click();
}

test("a broken analysis goes on, a lost one is found, and two phones correct its script", async ({
  phone,
  service,
}) => {
  const fail = (mishap: string) => changeDesktop(service, { mishap });
  const page = await phone.start();
  await openAnalysis(phone, page);
  await page.getByLabel("解析电脑连接链接").fill(await ticketFor(service, number));
  await button(page, "连接本人电脑").click();

  await fail("step_failed");
  await analyse(page);
  await button(page, "继续原解析").click({ timeout: 120_000 });
  await button(page, "核对原检查点").click();
  // The continuation has its own budget, so both limits are entered again.
  await page.getByLabel("继续解析普通算力上限").fill("5");
  await page.getByLabel("继续解析AIGC算力上限").fill("0");
  await button(page, "核对继续解析预算").click();
  await fail("result_lost");
  await button(page, "确认新预算并继续原解析").click();
  await expect(page.getByText("原电脑已受理本次继续，仍使用原解析任务")).toBeVisible();
  await button(page, "返回解析任务").click();
  await button(page, "核对原解析结果").click({ timeout: 120_000 });
  await openScript(page);
  // The first phone must have loaded its script before the other one saves. Loading later would
  // give it the new version, and no conflict would arise.
  await expect(button(page, "编辑分镜 1")).toBeEnabled();

  const other = await phone.startOther();
  await openAnalysis(phone, other);
  await button(other, "解析记录").click();
  await other.getByRole("button", { name: /解析/ }).last().click();
  await openScript(other);
  await say(other, "另一部手机的口播");
  await expect(other.getByText("修改已保存到原解析工程")).toBeVisible();

  // This save starts from the older script, so it has to be refused and must not overwrite the
  // other phone's words.
  await say(page, "这部手机的口播");
  await expect(page.getByText(/脚本已在其他页面修改/)).toBeVisible();
  await button(page, "读取最新").click();
  await button(page, "确认读取最新").click();
  await expect(page.getByText("另一部手机的口播").last()).toBeVisible();
  // Reading the latest script must not lose the words that were refused.
  await expect(page.getByText(/这部手机的口播/)).toBeVisible();
  await say(page, "两部手机的口播");
  await expect(page.getByText("修改已保存到原解析工程")).toBeVisible();
  await expect(page.getByText("两部手机的口播").last()).toBeVisible();
});
