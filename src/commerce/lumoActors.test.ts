/*
 * Tests the wording and checks of a made-up actor, and which performers the templates offer.
 */
import { lumoCatalog } from "./catalog/lumoCatalog";
import { actorFields, actorOptions, describeLumoActor, lumoTemplateActors } from "./lumoActors";

const first = Object.fromEntries(actorOptions.map(({ code, values }) => [code, values[0]?.val]));

test("an actor is described by what was chosen", () => {
  expect(actorOptions.map(({ code }) => code)).toEqual(actorFields);
  expect(describeLumoActor({ ...first, description: "短发" })).toMatch(
    /拼贴。性别：男，年龄段：青少年，人种：欧洲白人，体形：纤细。补充外观描述：短发$/,
  );
});

// The message tells which check refused. A missing description or an extra field fails the strict
// reader, while gender 2 is a valid number and falls only at the lookup of its option. The last
// description is one character over the limit.
test.each([
  [{ ...first }, "请完善模特信息"],
  [{ ...first, description: "", height: 3 }, "请完善模特信息"],
  [{ ...first, gender: 2, description: "" }, "请完善模特信息"],
  [{ ...first, description: "长".repeat(2001) }, "自定义模特描述无效或过长"],
])("the choice %# is refused", (selection, message) => {
  expect(() => describeLumoActor(selection)).toThrow(message);
});

test("an actor is offered once, by a template that can be used", () => {
  const template = lumoCatalog.templates.find(({ id }) => id === 212);
  if (!template) throw new Error("the template is gone");
  const [man] = template.config_items ?? [];
  if (!man) throw new Error("it has no fields");
  const insecure = { ...man, example: man.example.replace("https:", "http:") };
  // The disabled template must drop out, and the plain http address must be offered, but as https.
  const offered = lumoTemplateActors([
    { ...template, id: 1, enable: 0 },
    { ...template, id: 2, config_items: [insecure] },
    template,
  ]);
  expect(offered.map(({ templateId, url }) => [templateId, url.startsWith("https:")])).toEqual([
    [2, true],
    [212, true],
  ]);
});
