import { picture } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { interiorCatalog } from "@/pictures/interior/interiorCatalog";
import { defaultInteriorOptions } from "@/pictures/interior/interiorOptions";
import { createService } from "../../service";
import { addFile } from "../../testing/addFile";
import { caller, openSession } from "../../testing/signIn";
import { interiorWish } from "./interiorWish";

const house = defaultInteriorOptions();
const intoJapanese = { sourceLanguageId: 1018309, targetLanguageId: 1018312 };

test.each([
  [338, house, "还不会改造房屋外观和庭院"],
  [336, intoJapanese, "翻译成日语"],
])(
  "what tool %i can't do is told in place of a price",
  async (profileId, nativeOptions, reason) => {
    const service = createService({ now: Date.now, painter: quickPainter });
    const token = await openSession(service, "13800000001");
    const call = caller(service, token);
    const { teamId } = (await call("commerce/workspace")).value;
    const photo = await addFile(service, token, teamId, { name: "房子.png", content: picture() });
    const { items } = (await call(`mobile/image/models?teamId=${teamId}`)).value;
    const order = { teamId, profileId, model: items[0].id, sourceId: photo.id, nativeOptions };
    const { status, value } = await call("mobile/image/quote", order);
    expect([status, value.error]).toEqual([400, expect.stringContaining(reason)]);
  },
);

test("whoever begins with the description of a style wants it, and what they add", () => {
  const brief = interiorCatalog.scenes[0]?.styles[0]?.prompt;
  const wishOf = (prompt: string) => interiorWish({ ...house, custom: true, prompt }).wish;
  expect(wishOf(`${brief}`)).toBe("新中式");
  expect(wishOf(`${brief}\n墙刷成浅绿色`)).toBe("新中式，墙刷成浅绿色");
  expect(wishOf("工业风，光影自然")).toBe("工业风，光影自然");
});
